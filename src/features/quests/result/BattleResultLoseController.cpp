/*
 * Runs the screen of a lost battle, from the opening to one of two ways out. A continue checks the
 * points, starts the payment and, once that succeeds, enters the battle again. Giving up first
 * asks whether a payment went through: if so the battle goes on, and if not BattleLose reports the
 * defeat and leaves for the chosen screen. ContinueChecking and busy mark the calls under way, and
 * the callbacks are wrapped in WhenAlive because the screen may be gone when the reply comes.
 */
#include "features/quests/result/BattleResultLoseController.h"

#include "app/text/Format.h"
#include "assets/SEList.h"
#include "battle/flow/BattleMainSceneController.h"
#include "battle/kernel/BattleUtil.h"
#include "battle/session/BattleContinueController.h"
#include "data/api/Ask.h"
#include "data/api/Quests.h"
#include "data/player/DataStore.h"
#include "data/player/SortieRecord.h"
#include "data/player/UserManager.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"
#include "ui/dialogs/Dialog.h"
#include "ui/dialogs/ModalController.h"

using namespace N7::Data;
using namespace N7::Entities;
using namespace N7::Scene;

namespace Battle::BattleResult {

COMPONENT(BattleResultLoseController)

namespace {

int64_t PointsAtHand() {
    return UserManager::IData().GetDisplayBillingPoint();
}

// Try hands a failure back as a value, so the caller finds it in error; on success error stays
// empty. The pointer must stay valid until the routine ends.
template <class Calls>
engine::Routine Report(QuestTransactionRequest battle, std::optional<APIClient::ErrorInfo>* error) {
    if (const auto reply = co_await AskPut<typename Calls::Defeat>(battle).Try(); !reply)
        *error = reply.error;
}

}  // namespace

void BattleResultLoseController::OnStart() {
    engine::Time::scale = 1;
    hintText->text = tips[static_cast<size_t>(engine::Random::Range(0, static_cast<int>(tips.size())))];
    BattleUtil::StopBgm(0);
    resultAnimator->node->SetActive(true);
    // The buttons appear after the length of the opening, through OnAnimationFinish.
    engine::Timer(resultAnimator->Seconds()).Subscribe(this, [this] { OnAnimationFinish(); });
    Start(StartBGM());
    ShowDialogsAboveBattle();
    // GiveUp reads this state, so a new defeat begins with no continue under way.
    BattleContinueController::SaveContinueData(BattleContinueController::CONTINUE_STATE::NONE);
}

void BattleResultLoseController::OnDestroy() {
    BattleResultController::OnDestroy();
    // The dialogs may be gone before this screen when everything is torn down.
    if (const auto dialogs = ModalController::Instance())
        dialogs->SortingLayerMode = ModalController::SortingLayerModeType::Normal;
}

engine::Routine BattleResultLoseController::StartBGM() {
    co_await engine::Seconds{2};
    BattleUtil::PlayBgm(N7::Sound::SEList::battle_bgm_lose, 500);
}

void BattleResultLoseController::OnAnimationFinish() {
    BattleResultController::OnAnimationFinish();
    buttons->SetActive(true);
    canvasAnime->SetBool("ShowCanvas", true);
}

// --- Going on

void BattleResultLoseController::OnContinueBtn() {
    needMegumiCountText->text = Format("{0:N0}", needMegumiCount);
    megumi->text = Format("{0:N0}", PointsAtHand());
    if (const auto battle = BattleMainSceneController::GameController()) {
        // Counted first, since the two numbers are read right after.
        battle->RecountBoxes();
        tresure1Count->text = Format("{0:D}", battle->GetSilverBoxCount);
        tresure2Count->text = Format("{0:D}", battle->GetGoldBoxCount);
    }
    continueCanvas->SetActive(true);
}

void BattleResultLoseController::OnContinueCloseBtn() {
    if (!ContinueChecking)
        continueCanvas->SetActive(false);
}

void BattleResultLoseController::OnContinueConfirm() {
    // A second tap while the payment is under way must not start another.
    if (ContinueChecking)
        return;
    // With 50 needed, 49 points bring the notice and 50 go on to the payment.
    if (PointsAtHand() < needMegumiCount) {
        Notice("Confirm", "Gh_Alert_Title");
        return;
    }
    engine::LogDebug("Point Check Ok");
    ContinueChecking = true;
    const auto failed = [this](const ErrorInfo& error) {
        // Opens the way for another try and for closing the canvas.
        ContinueChecking = false;
        ApiErrorCallback(error);
    };
    BattleContinueController::ContinueTransactionStart(
        WhenAlive(this, failed),
        WhenAlive(this, [this](const std::function<void()>& retry) { ApiTimeoutCallback(retry); }),
        WhenAlive(this, [this] { BattleReStart(); }));
}

void BattleResultLoseController::BattleReStart() {
    buttons->SetActive(false);
    continueCanvas->SetActive(false);
    resultAnimator->node->SetActive(false);
    // Started before the battle is loaded again, since the cover has to come up during that
    // loading.
    Start(CloseWhiteBattle());
    OnRetryBattle();
}

// The lost field must not show again while a slow device is still loading.
engine::Routine BattleResultLoseController::CloseWhiteBattle() {
    co_await engine::Seconds{1.8f};
    whiteCover->SetActive(true);
}

// --- Giving up

void BattleResultLoseController::OnGotoStory() {
    GiveUp(ScenePathList::Story_Sub);
}

void BattleResultLoseController::OnGotoClub() {
    GiveUp(ScenePathList::Card);
}

// An error may have hidden that the continue was paid: then the battle goes on, and can be left from there.
// What was not paid is called off first, or home would finish it after a failed call.
void BattleResultLoseController::GiveUp(const std::string& destination) {
    using State = BattleContinueController::CONTINUE_STATE;
    const State state = BattleContinueController::GetState();
    if (state == State::TRANSACTION_SEND || state == State::TRANSACTION_OK)
        BattleContinueController::SaveContinueData(State::NONE);
    // Held until the answer or an error comes; a timeout doesn't release it, as its retry may
    // still bring the answer.
    busy.emplace();
    const auto failed = [this](const ErrorInfo& error) {
        busy.reset();
        ApiErrorCallback(error);
    };
    const auto known = [this, destination](bool isPaid) {
        busy.reset();
        if (isPaid)
            return BattleReStart();
        // BattleLose takes the destination by value, since it runs on after this callback has
        // returned.
        Start(BattleLose(destination));
    };
    BattleContinueController::PaymentCheck(
        WhenAlive(this, failed),
        WhenAlive(this, [this](const std::function<void()>& retry) { ApiTimeoutCallback(retry); }),
        WhenAlive(this, known));
}

// The saved battle stays until the server knows, so that a failed report still allows a continue.
engine::Routine BattleResultLoseController::BattleLose(std::string destination) {
    const BattleData& battle = DataStore::TheBattleData();
    const QuestTransactionRequest request{battle.quest.master_id, battle.transactionId};
    // Lives in the frame of this routine, which is suspended while Report writes to it.
    std::optional<ErrorInfo> error;
    co_await SortieRecord::WithCalls([&]<class Calls>(Calls) { return Report<Calls>(request, &error); });
    // When the server says that the battle has already ended, there is nothing left to report, and
    // leaving goes on as after a success.
    if (error && !BattleMainSceneController::IsAlreadyEnded(error->errorCode)) {
        ApiErrorCallback(*error);
        co_return;
    }
    buttons->SetActive(false);
    BattleContinueController::RemoveContinueData();
    SortieRecord::End();
    FinalizeBattleScene();
    SceneTransfer::LoadSceneSingle(ScenePathList::BattleTerminator, {}, destination);
}

}  // namespace Battle::BattleResult
