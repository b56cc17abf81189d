/*
 * Swaps a cell's mark by the kind of unit on it; the renderer is fetched on creation, before
 * SetType() first uses it.
 */
#include "battle/field/GridPosController.h"

#include "engine/scene/Node.h"

namespace Battle {

COMPONENT(GridPosController)

void GridPosController::OnCreate() {
    render = node->Get<engine::SpriteRenderer>();
    SetType(GridViewType::NONE);
}

void GridPosController::SetType(GridViewType type) {
    if (type == GridViewType::NONE)
        render->sprite = {};
    else
        render->sprite = type == GridViewType::PAIR ? PairGridSprite : EnemyGridSprite;
}

}  // namespace Battle
