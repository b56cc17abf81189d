/*
 * Sets the dialogs' layer for the time of a result screen and, before the battle is entered again,
 * puts that layer and the time scale back to normal.
 */
#include "features/quests/result/BattleResultController.h"

#include "engine/base/Time.h"
#include "features/quests/sortie/Departure.h"
#include "ui/dialogs/ModalController.h"

namespace Battle::BattleResult {

COMPONENT(BattleResultController)

void BattleResultController::ShowDialogsAboveBattle() {
    ModalController::Instance()->SortingLayerMode = ModalController::SortingLayerModeType::Battle;
}

void BattleResultController::FinalizeBattleScene() {
    ModalController::Instance()->SortingLayerMode = ModalController::SortingLayerModeType::Normal;
    engine::Time::scale = 1;
}

void BattleResultController::OnRetryBattle() {
    // Comes before the change of scene, since both settings are shared by the whole program.
    FinalizeBattleScene();
    N7::Sortie::Departure::ChangeToBattle();
}

}  // namespace Battle::BattleResult
