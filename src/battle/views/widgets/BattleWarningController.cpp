/*
 * Blinks a warning by fading its canvas group up and down without end, in real time, until Hide
 * fades it out and switches the node off.
 */
#include "battle/views/widgets/BattleWarningController.h"

#include "engine/draw/CanvasGroup.h"
#include "engine/scene/Node.h"

namespace Battle {

COMPONENT(BattleWarningController)

void BattleWarningController::OnEnable() {
    node->Get<engine::CanvasGroup>()->alpha = 0;
    FadeTo(1).Looped(-1, engine::Loop::PingPong);
}

void BattleWarningController::Show() {
    // Off and on again makes OnEnable run even if the warning is already showing, so the blinking
    // restarts from clear.
    node->SetActive(false);
    node->SetActive(true);
}

void BattleWarningController::Hide() {
    FadeTo(0).OnComplete([this] { node->SetActive(false); });
}

engine::Tween BattleWarningController::FadeTo(float alpha) {
    // The endless blinking must end first, or it would fight the new fade.
    fading.Kill();
    return fading = engine::FadeTo(engine::Ref<engine::CanvasGroup>(node->Get<engine::CanvasGroup>()), alpha, 0.5f)
                        .With(engine::Ease::Linear)
                        .InRealTime();
}

}  // namespace Battle
