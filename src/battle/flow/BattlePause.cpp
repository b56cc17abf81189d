/*
 * Stops a running battle, then resumes it or ends it. A pause holds GameTime and sets the engine's
 * scale to 0; NotGiveUp undoes both. Retiring takes a question and then a request to the server,
 * with giveUpClick set while the answer is awaited. Consent, or a code that says the battle has
 * ended, clears the saved records and changes the scene. Another error takes the mark back and
 * pauses the battle again.
 */
#include "app/text/TextIds.h"
#include "battle/flow/BattleMainSceneController.h"
#include "battle/flow/GameControllerOnWaveState.h"
#include "battle/flow/IStageDetail.h"
#include "battle/session/BattleContinueController.h"
#include "data/api/APICallBack.h"
#include "data/api/Quests.h"
#include "data/master/MasterDataStore.h"
#include "data/player/DataStore.h"
#include "data/player/SortieRecord.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/controls/Button.h"
#include "screens/BackKeyManager.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"
#include "ui/bars/HeaderManager.h"
#include "ui/dialogs/ModalController.h"
#include "ui/dialogs/ModalCreatorTemplatesName.h"
#include "ui/tutorial/TutorialRootController.h"

using namespace N7::Entities;
using N7::Data::DataStore;
using N7::Scene::ScenePathList;
using N7::Tutorial::TutorialRootController;
using N7::Utils::BackKeyManager;
using Texts = N7::Utils::TextData::IDs;

namespace Battle {
namespace {

// ButtonEsc asks for the board by the same name that ShowPauseDialog opens it with.
constexpr const char* PauseBoard = ModalCreatorTemplatesName::StageDetailDialog;

// Not from the map's tree: a battle that was taken up again may not have that chapter there.
N7::Data::Row<N7::Data::MasterChapterData> ChapterOf(const BattleMainSceneController& battle) {
    // The row may be empty. ButtonPause tests for that first and then leaves the board out.
    return N7::Data::MasterDataStore::GetChapterData(battle.masterQuestData->chapter_id,
                                                     battle.questData().clientEventFlag);
}

// A rematch was chosen before the map has told of the stars that the victory brought.
N7::Data::StageData WithLatestStars(const N7::Data::StageData& stage) {
    // The result may be absent or belong to another stage, so the ids must match before its stars
    // are taken.
    const auto victory = DataStore::StoryResultData();
    const bool isRematch = victory && victory->stage && victory->stage->master_id == stage.master_id;
    return isRematch ? *victory->stage : stage;
}

void ShowStage(const ModalComponents& parts, const BattleMainSceneController& battle) {
    // Without a Base component, or without an IStageDetail on it, the board opens with its buttons
    // and title but no stage details.
    IStageDetail* const detail = parts.contains(ModalConstant::Base)
                                     ? parts.at(ModalConstant::Base)->node->Get<IStageDetail>()
                                     : nullptr;
    if (!detail)
        return;
    detail->SetupDialog(WithLatestStars(battle.questData()), battle.masterQuestData->number,
                        ChapterOf(battle));
    detail->SetStaminaUsage(DataStore::TheBattleData().stamina_usage, battle.chapterData(),
                            battle.questData());
}

void SetHeaderToBattle(bool isBattle) {
    if (auto* header = HeaderManager::Instance())
        header->ChangeToBattle(isBattle);
}

}  // namespace

// --- Pause

void BattleMainSceneController::BackKeySet() {
    // During the tutorial no back action is registered, and OnPause does nothing either.
    if (TutorialRootController::Tutee())
        return;
    // The first lambda limits the key to the wave state, the second is what the key does there.
    BackKeyManager::Instance()->AddBackProcess(
        node, [this] { return Fsm.IsIn<GameControllerOnWaveState>(); }, [this] { ButtonEsc(); });
}

// Coming back to the app does not resume the battle: the board stays until the player closes it.
void BattleMainSceneController::OnPause(bool paused) {
    if (paused && !TutorialRootController::Tutee())
        ButtonPause();
}

void BattleMainSceneController::ButtonEsc() {
    // If the question stands alone, PauseModal is null too. ButtonPause then returns at once,
    // because the clock is already stopped.
    if (!PauseModal)
        ButtonPause();
    else if (ModalController::Instance()->Contains(PauseBoard))  // a question on top of it takes the key
        Modal(PauseModal)->DismissPopup(false);
}

void BattleMainSceneController::ButtonPause() {
    // IsStopped also keeps a second pause from being laid over the first, or over a cut-in that
    // holds the clock.
    if (IsWaitStartEffect || GameTime::IsStopped() || IsCleared() || IsGiveUp())
        return;
    // The clock stays stopped as long as pauseStop holds it. The engine's scale is separate and
    // has to be set and restored by itself.
    pauseStop = GameTime::Stop();
    engine::Time::scale = 0;
    if (ChapterOf(*this)) {
        ShowPauseDialog();
    } else {  // the question alone leads on and out as well
        engine::LogWarning("Not DataStore chapter_id:" + std::to_string(masterQuestData->chapter_id));
        GiveUpConfirm();
    }
    // Other states hold this lock to keep the back key out. Here the key is needed, since it
    // closes the board.
    backKeyLock.reset();
}

void BattleMainSceneController::ShowPauseDialog() {
    const auto fill = [this](ModalComponents& parts, const auto&, const auto&) {
        parts[ModalConstant::Ok]->SetText(Texts::Restart);
        ModalComponent& retire = *parts[ModalConstant::Cancel];
        retire.SetText(Texts::Retire);
        retire.componentName = "confilm";
        // The board stays open under the question. If the player declines, he is back at a battle
        // that is still paused.
        retire.componentDismiss = ModalComponent::ComponentDissmissEnum::None;
        // Quick repeated taps are dropped, so they do not stack several questions.
        retire.FetchComponent<engine::Button>()->Clicked().ThrottleFirst(1).Subscribe(
            this, [this] { GiveUpConfirm(); });
        ShowStage(parts, *this);
        parts[ModalConstant::Title]->SetText("一時停止");
    };
    const Modal dialog = ModalObject::CreateModal(PauseBoard);
    dialog->playOpenSE = false;  // the button has clicked
    // Both ways of closing the board resume the battle. Retiring passes through here as well,
    // since it dismisses the board before it calls GiveUp.
    PauseModal = dialog->OnInit(WhenAlive(this, fill))
                     ->OnSuccess(WhenAlive(this, [this](const auto&) { NotGiveUp(); }))
                     ->OnCancel(WhenAlive(this, [this] { NotGiveUp(); }))
                     ->SetDontDissmissOnTap(true)
                     ->ShowPopup();
}

// Undoes ButtonPause. The scale returns to CurrentTimeSpeed and not to 1, so a faster battle stays
// fast. PauseModal must become null, or the next back key would look for a board instead of
// pausing.
void BattleMainSceneController::NotGiveUp() {
    pauseStop.Release();
    engine::Time::scale = CurrentTimeSpeed;
    ModalController::Instance()->IsCompleteBlockBackKeyNoChange = false;
    PauseModal = nullptr;
}

// --- Retiring

void BattleMainSceneController::GiveUpConfirm() {
    const auto retire = [this] {
        // The local copy keeps the dialog in hand, because NotGiveUp may clear the member during
        // the dismissal. Without a board there is nothing to dismiss, so the pause is lifted
        // directly.
        if (const Modal pause = PauseModal) {
            pause->DismissPopup(false);
        } else {
            engine::LogWarning("PauseModal is Null");
            NotGiveUp();
        }
        GiveUp();
    };
    // With the board still beneath, the battle stays paused. Without it the question was the whole
    // pause, and declining it resumes the battle.
    const auto stay = [this] {
        if (!PauseModal)
            NotGiveUp();
    };
    ModalObject::Popup(ModalCreatorTemplatesName::GenericMsgBoxOkCancel, "リタイア確認",
                       "リタイアするとバトル中に取得した\nアイテムは獲得できません。\n\n"
                       "本当にリタイアしてもよろしいですか？",
                       "", "", WhenAlive(this, retire), WhenAlive(this, stay), false)
        ->SetPreferedSize({840, 480})
        ->PushPopup();
}

void BattleMainSceneController::GiveUp() {
    // A battle that is already won is not given up; the pause is just lifted.
    if (IsCleared())
        return NotGiveUp();
    if (IsGiveUp())
        return;
    // Set before the request goes out and taken back by OnRetireFailed.
    giveUpClick.emplace();
    // The clock is released before the server answers, which is why a refusal has to pause anew.
    pauseStop.Release();
    SetHeaderToBattle(false);

    const auto& battle = DataStore::TheBattleData();
    const QuestTransactionRequest request{battle.quest.master_id, battle.transactionId};
    const auto retired = [this](const auto&) { OnRetired(); };
    // An ended battle counts as retired, since there is nothing left to go back to. For other
    // errors the battle is restored first and the error shown afterwards.
    const auto failed = WhenAlive(this, [this](const APIClient::ErrorInfo& error) {
        if (IsAlreadyEnded(error.errorCode))
            return OnRetired();
        OnRetireFailed();
        N7::Utils::APICallBack::Error(error);
    });
    // WithCalls supplies the type whose Retire call is used; the request and both handlers are the
    // same for whichever it is.
    N7::Data::SortieRecord::WithCalls([&]<class Calls>(Calls) {
        Calls::Retire::ProcessAPIRx(request, APIType::PUT, failed).Subscribe(this, retired);
    });
}

// Not before the server has agreed: a battle that goes on keeps its paid continue.
void BattleMainSceneController::OnRetired() {
    BattleContinueController::RemoveContinueData();
    N7::Data::SortieRecord::End();
    FinalizeBattleScene();
}

void BattleMainSceneController::OnRetireFailed() {
    // Must come before PauseAgain, because ButtonPause refuses while the battle counts as given
    // up.
    giveUpClick.reset();
    SetHeaderToBattle(true);
    Start(PauseAgain());
}

// Nobody fights on behind the error. While a cut-in plays, the clock stands anyway.
engine::Routine BattleMainSceneController::PauseAgain() {
    // ButtonPause returns without effect while the clock is stopped, so the pause has to wait
    // until the cut-in lets go.
    if (GameTime::IsStopped())
        co_await engine::Until([] { return !GameTime::IsStopped(); });
    ButtonPause();
}

bool BattleMainSceneController::IsAlreadyEnded(const std::string& errorCode) {
    return errorCode == "A1224" || errorCode == "A1324";
}

void BattleMainSceneController::FinalizeBattleScene() {
    ModalController::Instance()->SortingLayerMode = ModalController::SortingLayerModeType::Normal;
    // The scale is global and would otherwise carry the battle's speed into the next scene.
    engine::Time::scale = 1;
    N7::Scene::SceneTransfer::LoadSceneSingle(ScenePathList::BattleTerminator, {},
                                              std::string(ScenePathList::Story_Sub));
}

}  // namespace Battle
