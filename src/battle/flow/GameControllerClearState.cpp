/*
 * Winds up a won battle. Entering locks the back key, ends the pinch warnings and brings enemies
 * and pairs to rest; Execute then adds up frame times until the wait is over. A battle with a deck
 * goes on to the result state, one without cards straight to another scene.
 */
#include "battle/flow/GameControllerClearState.h"

#include "battle/enemies/Enemy.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/flow/BattleMainSceneController.h"
#include "battle/flow/GameControllerResultState.h"
#include "battle/pairs/PlayerChara.h"
#include "battle/pairs/PlayerManager.h"
#include "battle/pairs/PlayerPair.h"
#include "battle/pairs/PlayerPairStates.h"
#include "battle/session/BattlePrepareController.h"
#include "battle/views/IPlayerCharaView.h"
#include "engine/base/Time.h"
#include "screens/SceneTransfer.h"

namespace Battle {
namespace {

constexpr float ClearTime = 4;

}  // namespace

void GameControllerClearState::Enter(BattleMainSceneController& controller) {
    controller.backKeyLock.emplace();
    controller.battleUI->StopPinchBlink();
    for (const auto& chara : controller.playerManager->AllCharas()) {
        chara->view->HidePinchFukidashi();
        chara->view->StopPinchBlink();
    }
    // Empty entries and dead enemies are skipped, so that nobody dies twice.
    for (const auto& enemy : controller.enemyManager->All())
        if (enemy && !enemy->IsDead())
            enemy->Die();
    for (const auto& pair : controller.playerManager->AllPairs())
        if (pair)
            pair->Fsm.ChangeState(std::make_shared<PlayerPairNoActionState>(), true);
}

void GameControllerClearState::Execute(BattleMainSceneController& controller) {
    // With frames of 0.5 seconds, eight of them reach 4 and the ninth moves on.
    if (clearWaitTime < ClearTime) {
        clearWaitTime += engine::Time::delta;
        return;
    }
    // Execute may run again before the new scene takes over; isLeaving lets the load start just
    // once.
    if (!BattlePrepareController::quest()->deck.cards.empty())
        controller.Fsm.ChangeState(std::make_shared<GameControllerResultState>());
    else if (!std::exchange(isLeaving, true))
        N7::Scene::SceneTransfer::LoadSceneSingle("BattleResultWinDummyScene");
}

}  // namespace Battle
