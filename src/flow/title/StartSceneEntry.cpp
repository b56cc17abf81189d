/*
 * Takes a player from an open session into the game as one chain of coroutines, each awaiting the
 * next. The tutorial state is fetched first, because the later steps branch on it: whether the
 * terms are shown, whether a name is asked for, and where the game starts. The agreed terms and
 * the name go to the server before the chain moves on. At its end the local files are checked,
 * which leads either to the download scene or to the master data and then the tutorial or Home.
 */
#include "app/device/AdSdkManager.h"
#include "app/text/Format.h"
#include "app/text/TextIds.h"
#include "assets/ArrivedBanks.h"
#include "assets/DownloadManager.h"
#include "data/api/APICallBack.h"
#include "data/api/Account.h"
#include "data/api/Ask.h"
#include "data/api/Title.h"
#include "data/master/MasterDataStore.h"
#include "data/player/UserManager.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/controls/Button.h"
#include "engine/controls/InputField.h"
#include "flow/title/LoginBonusEntity.h"
#include "flow/title/StartSceneController.h"
#include "screens/BackKeyManager.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"
#include "ui/dialogs/Dialog.h"
#include "ui/tutorial/TutorialConst.h"
#include "ui/tutorial/TutorialRootController.h"

// From an open session into the game: the terms, a new player's name, the files, and the first screen.

using N7::Scene::ScenePathList;
using N7::Scene::SceneTransfer;
using N7::Tutorial::TutorialConst;
using N7::Tutorial::TutorialRootController;
using N7::Tutorial::TutorialState;
using N7::Utils::APICallBack;
using N7::Utils::TextData;
using namespace N7::Entities;

namespace {

// The state counts only while the player is a tutee; for anybody else this is false whatever
// CurrentState holds.
bool IsTuteeAt(TutorialState state) {
    return TutorialRootController::Tutee() && TutorialRootController::CurrentState() == state;
}

// Picks one of five ready texts at random, to be sent with the new name in ProcessProfileEntity.
std::string FirstComment() {
    using IDs = TextData::IDs;
    constexpr IDs comments[] = {IDs::Menu_Profile_Default_Msg1, IDs::Menu_Profile_Default_Msg2,
                                IDs::Menu_Profile_Default_Msg3, IDs::Menu_Profile_Default_Msg4,
                                IDs::Menu_Profile_Default_Msg5};
    return TextData::Get(comments[engine::Random::Range(0, static_cast<int>(std::size(comments)))]).text;
}

}  // namespace

engine::Routine StartSceneController::ProgressTutorialProgressEntity() {
    // Only the success callback resumes the routine. An error goes to OnError() and a timeout to
    // ApiTimeoutCallback with the means to retry, so the terms are not reached before the state is
    // known.
    co_await engine::Callback([this](engine::Resumer resume) {
        TutorialRootController::Instance()->ProcessGetState(
            [resume](const auto&) { resume(); }, OnError(),
            engine::WhenAlive(this, [this](const auto& retry) { ApiTimeoutCallback(retry); }));
    });
    if (TutorialRootController::Tutee()) {
        UserManager::Cache().TutorialCompleteAndIntoHome = false;
        UserManager::SaveCache();
    }
    co_await ProgressRegulationEntity();
}

// Chooses the next step by the version of the terms. With 2 agreed and 3 current the terms are
// shown; with 3 and 3 they are skipped, unless a tutee is still at None. A tutee who has agreed
// but stopped before giving a name resumes at the name.
engine::Routine StartSceneController::ProgressRegulationEntity() {
    const auto version = (co_await Ask<RegulationEntity>().Quietly()).regulation_version;
    if (version.checked_version < version.current_version || IsTuteeAt(TutorialState::None))
        co_await ShowAgreePopup(version.current_version);
    else if (IsTuteeAt(TutorialState::RegulationAgree))
        co_await ShowInputNamePopup();
    else
        co_await GotoLogin();
}

// --- The terms

engine::Routine StartSceneController::ShowAgreePopup(int32_t version) {
    // The loading display and the block on the back key would stand in the way of a dialog that
    // waits for the player.
    HideLoding();
    N7::Utils::BackKeyManager::Instance()->BlockBackKey = false;
    const auto linkTerms = [this](ModalComponent&, ModalComponents& parts) {
        parts["term"]->FetchComponent<engine::Button>()->Clicked().Subscribe(this,
                                                                             [this] { OpenTermOfUse(); });
    };
    // Without agreement the chain ends here: nothing is sent, and neither the name nor the login
    // follows.
    if (!co_await DialogInTurn<ModalComponent>(TutorialConst::RegulationAgreePopup, linkTerms)
             ->SetDontDissmissOnTap(true))
        co_return;
    ShowLoading();
    if (IsTuteeAt(TutorialState::None))
        TutorialRootController::Instance()->ProcessUpdateState(TutorialState::RegulationAgree);
    // Settled before the request is awaited. Somebody past the tutorial who only agrees to newer
    // terms goes straight to GotoLogin.
    const bool needsName = IsTuteeAt(TutorialState::RegulationAgree);
    co_await AskPut<RegulationEntity>(RegulationEntity::ReglationAgreeRequest{version}).Quietly();
    co_await (needsName ? ShowInputNamePopup() : GotoLogin());
}

// --- The name

// The dialog stays until the server has taken the name: a refusal shows over it, and the player tries
// another.
engine::Routine StartSceneController::ShowInputNamePopup() {
    HideLoding();
    Modal dialog;
    // The captures by reference hold because `dialog` lives in this coroutine, which stays
    // suspended on it until it is dismissed. `dialog` is assigned only after `wire` is handed
    // over, so it has to be captured by reference.
    const auto wire = [&](engine::InputField& input, ModalComponents& parts) {
        const auto ok = parts["ok"]->FetchComponent<engine::Button>();
        parts["ok"]->SetText(TextData::IDs::Ok);
        // A tap on ok must not close the dialog by itself; ProcessProfileEntity dismisses it once
        // the outcome is known.
        parts["ok"]->componentDismiss = ModalComponent::ComponentDissmissEnum::None;
        engine::AfterReal(0, &input, [&input] { input.Open(); });
        input.Changed().Subscribe(ok, [ok](const std::string& name) { ok->interactable = !name.empty(); });
        ok->Clicked().Subscribe(this, [&] { Start(CheckName(input.GetText(), dialog)); });
    };
    dialog =
        DialogInTurn<engine::InputField>(TutorialConst::InputNamePopup, wire)->SetDontDissmissOnTap(true);
    // True only after DismissPopup(true), that is, once the name has been taken.
    if (co_await dialog)
        co_await ProfileUpdateSuccess();
}

// Both parameters are taken by value, as the coroutine outlives the click handler that started it
// and the text read there.
engine::Routine StartSceneController::CheckName(std::string inputText, Modal dialog) {
    if (co_await Confirm("入力確認", Format("{0}{1}", inputText, "でよろしいですか"))
            ->SetPlainLabel()
            ->SetSpends(false))
        co_await ProcessProfileEntity(inputText, dialog);
}

engine::Routine StartSceneController::ProcessProfileEntity(std::string nicname, Modal dialog) {
    ShowLoading();
    // Switched off while the request runs, so that the same name is not sent twice.
    ModalObject::ModalEnableHelper(dialog->Components, false);
    const auto refused = [&](const ErrorInfo& error) {
        // This one code leaves the dialog open and usable for another name. Other errors dismiss
        // it with false, which ends ShowInputNamePopup without going on.
        if (error.errorCode == "A0120")
            ModalObject::ModalEnableHelper(dialog->Components, true);
        else
            dialog->DismissPopup(false);
        ApiErrorCallback(error);
    };
    co_await AskPut<ProfileEntity>(ProfileEntity::Request{{nicname, FirstComment()}})
        .Quietly()
        .OnError(refused);
    dialog->DismissPopup(true);
}

// With this step the server decides whether there is a tutorial to go through. If it can't be told, the
// player goes on all the same.
engine::Routine StartSceneController::ProfileUpdateSuccess() {
    UserManager::ClearCache();
    N7::AdSdkManager::SendStartup();
    if (TutorialRootController::Tutee())
        co_await engine::Callback([](engine::Resumer resume) {
            // One continuation serves as all three callbacks, so whichever outcome comes resumes
            // the routine.
            const auto goOn = [resume](const auto&) { resume(); };
            TutorialRootController::Instance()->ProcessUpdateState(TutorialState::InputName, goOn, goOn,
                                                                   goOn);
        });
    co_await GotoLogin();
}

// --- Into the game

engine::Routine StartSceneController::GotoLogin() {
    UserManager::IData().UpdateTimeStamp = DateTime::Now();  // he need not be told of it
    // Gathers the reasons to download and is never set back to false: a missing bank, an old set
    // or an unreadable manifest is enough. If Game is current and ScenarioCommon is old, it ends
    // up true. The two checks run one after the other, each awaited.
    bool isAnyOld = !N7::Download::ArrivedBanks::AreAllThere();
    for (const ResourceType type : {ResourceType::Game, ResourceType::ScenarioCommon})
        co_await engine::Callback([&](engine::Resumer resume) {
            const auto checked = [&, resume](bool isOld) {
                // With its list of bundles or one of them lost, a set is not whole at any version.
                isAnyOld |= isOld || !N7::Download::DownloadManager::Shared(type).IsLoadLocalManifest();
                resume();
            };
            GameResourceVersion::Check(type, engine::WhenAlive(this, checked), OnError());
        });
    if (!isAnyOld)
        co_return EnterGame();
    // The whole download is left to its own scene, which is told to go on to Home and that it was
    // entered from Start.
    SceneTransfer::LoadSceneSingle(
        ScenePathList::FirstDownload, {},
        DownloadSetting{.NextScene = ScenePathList::Home, .PrevScene = ScenePathList::Start}, false);
}

// The master data has to be loaded before the tutorial or Home is entered. If Init throws, the
// error is shown and the title stays.
void StartSceneController::EnterGame() {
    try {
        N7::Data::MasterDataStore::Init(true);
    } catch (const std::exception& error) {
        engine::LogDebug(std::string("!!! ") + error.what());
        HideLoding();
        APICallBack::MasterDataError();
        return;
    }
    // A tutee is taken to the place the tutorial has reached, without the login bonus.
    if (TutorialRootController::Tutee())
        return TutorialRootController::Instance()->MoveTo();
    // The first callback leaves for Home; the second only removes the loading display and stays on
    // the title. Both do nothing once this scene is gone.
    LoginBonusEntity::Progress(
        engine::WhenAlive(this, [] { SceneTransfer::LoadSceneSingle(ScenePathList::Home); }),
        engine::WhenAlive(this, [this] { HideLoding(); }));
}
