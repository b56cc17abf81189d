/*
 * Places an actor by its node's world position and keeps no copy of it.
 */
#include "battle/kernel/BattleObject.h"

#include "engine/scene/Node.h"

namespace Battle {

engine::Vec2 BattleObject::Position() const {
    return node->WorldPosition().XY();
}

void BattleObject::SetPosition(engine::Vec2 position) {
    node->SetWorldPosition(position);
}

}  // namespace Battle
