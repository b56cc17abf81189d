#pragma once

#include <deque>
#include <vector>

#include "engine/scene/Component.h"
#include "engine/scene/Node.h"

namespace Battle {

// One entry of a playlist: a node that is shown for a time.
struct Effect {
    engine::Ref<engine::Node> root;
    bool forceInactive = false;  // vanishes at once afterwards; else its particles fade out
    RECORD(Effect, root, forceInactive)
};

struct StartEffect : Effect {
    float duration = 1;
    MEMBERS(StartEffect, Effect, duration)
};

struct LoopEffect : Effect {
    float durationRate = 1;  // its share of the time between start and stop
    MEMBERS(LoopEffect, Effect, durationRate)
};

struct StopEffect : StartEffect {
    float exitTime = 1;  // it begins so long before the total duration is over
    MEMBERS(StopEffect, StartEffect, exitTime)
};

// An effect of any length: plays its start, its loops and its stop one after the other, then ends its node.
class EffectTransitionManager : public engine::Component {
public:
    float totalDuration = 3;  // set it before the first frame
    StartEffect startEffect;
    std::vector<LoopEffect> loopEffects;
    StopEffect stopEffect;
    MEMBERS(EffectTransitionManager, Component, totalDuration, startEffect, loopEffects, stopEffect)

    void OnStart() override;
    void OnUpdate() override;

private:
    struct Turn {
        Effect effect;
        float duration = 0, time = 0;
    };

    void Enqueue(const Effect& effect, float duration);
    void Play();
    static bool Quiet(const Effect& effect);  // true once it is hidden

    std::deque<Turn> playlistQueue;
    std::vector<Effect> inactiveListSet;
};

}  // namespace Battle
