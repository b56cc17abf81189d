#pragma once

#include "battle/views/effects/EffectLifetime.h"
#include "engine/base/OrderedMap.h"
#include "engine/draw/Particles.h"
#include "engine/draw/SpriteRenderer.h"
#include "scenario/stage/Callback.h"

// Components for the templates that stories play.

namespace pemmit::Scenario::Effect {

// Gives a transformation its waykeeper's picture and colour.
class CharacterTransformController : public engine::Component {
public:
    engine::Ref<engine::SpriteRenderer> characterImage;
    engine::Ref<engine::SpriteRenderer> colorChangeBg;
    engine::Ref<engine::Particles> colorChangeParticle;
    engine::OrderedMap<int, engine::Color> effectColors;  // by character; others are white
    MEMBERS(CharacterTransformController, Component, characterImage, colorChangeBg, colorChangeParticle,
            effectColors)

    int CharacterID = 0;

    void Setup(int id);
    void ChangeColor();
    void ChangeCharacter();
};

// Ends its node after a time, on the stage as in a battle.
using Battle::EffectDestroyer;

// What the clips of an effect call.
class TimelineCallbacker : public engine::Component {
public:
    bool debugFlag = false;  // to look at: does not end itself
    MEMBERS(TimelineCallbacker, Component, debugFlag)
    ACTIONS(TimeLineCallbacker, TimelineCallDestroyer)

    Callback callback;

    void TimeLineCallbacker();
    void TimelineCallDestroyer();
};

}  // namespace pemmit::Scenario::Effect
