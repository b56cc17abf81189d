/*
 * Shows a pair's effects at its own place: the level-up stays without a parent, while the gain of
 * experience is attached to the pair's node.
 */
#include "battle/views/units/PlayerPairView.h"

#include "battle/kernel/BattleResource.h"
#include "battle/views/effects/Effects.h"
#include "battle/views/units/CharaFigure.h"

namespace Battle {

COMPONENT(PlayerPairView)

void PlayerPairView::LevelUp() {
    Effects::Show(BattleResource::TEMPLATE_EFFECT_LEVELUP, node->WorldPosition().XY());
}

void PlayerPairView::ExpGet() {
    // Half a unit above the pair's origin, and drawn half as large again.
    const engine::Vec2 place = node->WorldPosition().XY() + engine::Vec2{0, 0.5f};
    Effects::Show(BattleResource::TEMPLATE_EFFECT_EXP_GET, place, node).SetScale({1.5f, 1.5f, 1});
}

void PlayerPairView::KnockbackEffect(bool isLeft) {
    Effects::ShowKnockback(node->WorldPosition().XY() + CharaFigure::Chest, isLeft);
}

}  // namespace Battle
