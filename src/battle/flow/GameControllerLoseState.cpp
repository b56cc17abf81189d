/*
 * Settles a lost battle with the server. Entering renews the continue data and sends a check. An
 * open battle gets the lose screen, a closed one loses its data and shows a dialog. If the check
 * fails, certain codes cause the defeat to be sent, while other errors offer a retry that runs the
 * same check again.
 */
#include "battle/flow/GameControllerLoseState.h"

#include <algorithm>

#include "battle/flow/BattleErrorDialogs.h"
#include "battle/flow/BattleMainSceneController.h"
#include "battle/kernel/BattleUtil.h"
#include "battle/pairs/PlayerChara.h"
#include "battle/pairs/PlayerManager.h"
#include "battle/pairs/PlayerPair.h"
#include "battle/session/BattleContinueController.h"
#include "data/api/APICallBack.h"
#include "data/api/Quests.h"
#include "data/player/DataStore.h"
#include "data/player/SortieRecord.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"

using namespace N7::Entities;

namespace Battle {
namespace {

// These codes make ErrorSendLose send the defeat; a retry is not offered for them.
constexpr std::array<std::string_view, 4> EndedCodes{"A2801", "A2802", "A2803", "A2804"};

// A refusal leads on as well. The record stays until the server has agreed: the battle may yet go on.
void SendLose(const engine::Component* owner, const std::function<void()>& callback) {
    const auto& battle = N7::Data::DataStore::TheBattleData();
    const QuestTransactionRequest request{battle.quest.master_id, battle.transactionId};
    // The callback is captured by value, because SendLose has returned long before the answer
    // arrives.
    const auto answered = [callback](const auto&) {
        BattleContinueController::RemoveContinueData();
        callback();
    };
    const auto refused = engine::WhenAlive(owner, [callback](const APIClient::ErrorInfo&) { callback(); });
    N7::Data::SortieRecord::WithCalls([&]<class Calls>(Calls) {
        Calls::Defeat::ProcessAPIRx(request, APIType::PUT, refused).Subscribe(owner, answered);
    });
}

}  // namespace

void GameControllerLoseState::Enter(BattleMainSceneController& controller) {
    // The battle may have run at another speed, and the scale is global.
    engine::Time::scale = 1;
    BattleContinueController::RemoveContinueSaveData();
    BattleContinueController::CreateContinueData();
    controller.backKeyLock.emplace();
    // Must be set before ProcessTransaction, which uses it as the owner of its callbacks. They
    // arrive after Enter has returned.
    ctrl = &controller;
    controller.ShowLoading();
    // There may be no leader pair, and then no voice is played.
    if (const PlayerPair* leader = controller.playerManager->GetLeaderPair())
        BattleUtil::PlayVoice(leader->charaFront->Voice("gameover"));
    ProcessTransaction();
}

// Also the entry for a retry, so what must happen once belongs in Enter.
void GameControllerLoseState::ProcessTransaction() {
    BattleContinueController::BattleContinueCheck(
        WhenAlive(ctrl.get(), [this](const ErrorInfo& error) { ErrorSendLose(error); }),
        N7::Utils::APICallBack::Timeout, WhenAlive(ctrl.get(), [this](bool isOpen) { OnValidated(isOpen); }));
}

void GameControllerLoseState::OnValidated(bool isOpen) {
    ctrl->HideLoading();
    if (!isOpen) {
        engine::LogWarning("BattleContinueCheck:Ng");
        BattleContinueController::RemoveContinueData();
        return BattleErrorDialogs::AlreadyEnded();
    }
    // Loaded on top of the battle, which stays in memory beneath and can still be continued.
    N7::Scene::SceneTransfer::LoadSceneAdditive(N7::Scene::ScenePathList::BattleResultLose,
                                                engine::Scenes::SetActive, {}, false);
}

// Any other error leaves the battle open: he may yet continue it.
void GameControllerLoseState::ErrorSendLose(const ErrorInfo& error) {
    if (std::ranges::find(EndedCodes, error.errorCode) != EndedCodes.end())
        SendLose(ctrl.get(), BattleErrorDialogs::AlreadyEnded);
    else
        BattleErrorDialogs::ConfirmRetryNetwork(error,
                                                WhenAlive(ctrl.get(), [this] { ProcessTransaction(); }));
}

}  // namespace Battle
