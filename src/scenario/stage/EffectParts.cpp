/*
 * Fits an effect with a character's picture and colour, and lets its clips call back or end its
 * node. Setup stores the id first, since both changes read it.
 */
#include "scenario/stage/EffectParts.h"

#include "engine/scene/World.h"
#include "scenario/files/DataLoader.h"
#include "scenario/files/Names.h"

namespace pemmit::Scenario::Effect {

COMPONENT(CharacterTransformController)
COMPONENT(TimelineCallbacker)

void CharacterTransformController::Setup(int id) {
    CharacterID = id;
    ChangeColor();
    ChangeCharacter();
}

void CharacterTransformController::ChangeColor() {
    engine::Color color;
    // An id without an entry keeps the default colour.
    for (const auto& [id, own] : effectColors)
        if (id == CharacterID)
            color = own;
    colorChangeBg->color = colorChangeParticle->color = color;
}

void CharacterTransformController::ChangeCharacter() {
    // Zero stands for no character and leaves the sprite as it is.
    if (CharacterID == 0)
        return;
    characterImage->sprite =
        Common::DataLoader::LoadTransCharacterImage(Common::TwoDigits(std::to_string(CharacterID)), false);
}

void TimelineCallbacker::TimeLineCallbacker() {
    Call(Callback(callback));  // a copy: it may replace itself
}

void TimelineCallbacker::TimelineCallDestroyer() {
    if (!debugFlag)
        engine::Destroy(node);
}

}  // namespace pemmit::Scenario::Effect
