#pragma once

#include "engine/draw/Image.h"
#include "engine/motion/Animator.h"
#include "engine/scene/Node.h"
#include "ui/figures/AnimationEvents.h"

namespace N7::Familiarity {

// A piece that stands in the room from a step of familiarity on.
class Furniture : public engine::Component {
public:
    int step = 0;
    MEMBERS(Furniture, Component, step)
};

// The room of a pair: the closer they are, the more stands in it, and the more they do together.
class FamiliarityRoomAnim : public Animation::AnimationController {
public:
    engine::Ref<engine::Animator> rootCtrl;
    engine::Ref<engine::Image> leftImg, rightImg;
    engine::Ref<Animation::AnimationEventNotifier> eventNotifier;
    MEMBERS(FamiliarityRoomAnim, AnimationController, required(rootCtrl, leftImg, rightImg, eventNotifier))

    int64_t leftCharaId = 0, rightCharaId = 0;
    int visibleLevel = 0;  // the step

    void StartAnimation() override;
    // They do what they did at an earlier step; at the first two steps, the same again.
    void ChangeRandomAnimation();
    void OnCreate() override;

private:
    void Play(int level);
};

// The dish that a character cooks.
class NodleView : public engine::Component {
public:
    engine::Ref<engine::Image> nodle;
    engine::Ref<engine::Node> effect;  // steam
    MEMBERS(NodleView, Component, required(nodle, effect))

    // Hides itself for one who cooks nothing.
    void SetData(int64_t mainCharaId, bool useSpecial);
    bool EffectVisible() const { return effect->IsActive(); }
    // Cold dishes never steam.
    void SetEffectVisible(bool visible) { effect->SetActive(visible && !forceEffectOff); }

private:
    bool forceEffectOff = false;
};

}  // namespace N7::Familiarity
