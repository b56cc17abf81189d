#include "battle/views/plain/PlainPlayerPairView.h"

#include "battle/flow/BattleMainSceneController.h"
#include "engine/scene/World.h"

namespace Battle {

COMPONENT(PlainPlayerPairView)
COMPONENT(PlainMoveTargetView)
COMPONENT(PlainCharaFocusView)

void PlainPlayerPairView::ViewDropExpPoint(float, std::function<void()> arrived) {
    const auto& controller = BattleMainSceneController::GameController();
    const engine::Vec2 way = controller->battleUI->GetCurrentSAPosition() - node->WorldPosition().XY();
    engine::After(way.Length() * SecondsPerUnit, controller.get(), std::move(arrived));
}

}  // namespace Battle
