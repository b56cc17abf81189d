/*
 * Looks up the character's number in the colour map and tints the sprite, with a default Color for
 * missing entries.
 */
#include "battle/views/effects/GuardEffectController.h"

namespace Battle {

COMPONENT(GuardEffectController)

void GuardEffectController::Initialize(PlayerCharaType charaType) {
    const int id = static_cast<int>(charaType);
    guardSpriteRenderer->color = guardEffectColor.contains(id) ? guardEffectColor.at(id) : engine::Color{};
}

}  // namespace Battle
