#include "app/device/AdSdkManager.h"
#include "app/text/Format.h"
#include "app/text/TextData.h"
#include "assets/GameResourceVersion.h"
#include "data/api/APICallBack.h"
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
#include "ui/dialogs/ModalCreatorTemplatesName.h"
#include "ui/tutorial/TutorialRootController.h"

// From an open session into the game: the terms, a new player's name, the files, and the first screen.

using N7::Scene::ScenePathList;
using N7::Scene::SceneTransfer;
using N7::Tutorial::TutorialRootController;
using N7::Tutorial::TutorialState;
using N7::Utils::APICallBack;
using N7::Utils::TextData;
using namespace N7::Entities;

void StartSceneController::ProgressTutorialProgressEntity() {
    TutorialRootController::Instance()->ProcessGetState(
        Then([this](const TutorialProgressEntity& reply) {
            ProgressRegulationEntity();
            if (reply.tutee) {
                UserManager::Cache().TutorialCompleteAndIntoHome = false;
                UserManager::SaveCache();
            }
        }),
        OnError(), OnTimeout());
}

void StartSceneController::ProgressRegulationEntity() {
    RegulationEntity::Get(Then([this](const RegulationEntity& reply) { RegulationInfoSuccess(reply); }),
                          OnError(), OnTimeout());
}

void StartSceneController::RegulationInfoSuccess(const RegulationEntity& reply) {
    HideLoding();
    const auto& version = reply.regulation_version;
    currentRegulationVersion = version.current_version;
    const bool isTutee = TutorialRootController::Tutee();
    const TutorialState state = TutorialRootController::CurrentState();
    if (version.checked_version < version.current_version)
        ShowAgreePopup();
    else if (isTutee && state == TutorialState::RegulationAgree)
        ShowInputNamePopup();
    else if (isTutee && state == TutorialState::None)
        ShowAgreePopup();
    else
        GotoLogin();
}

// --- The terms

void StartSceneController::ShowAgreePopup() {
    CreateDialog("Layouts/Prefabs/Tutorial/RegulationAgreePopup")
        ->OnInit([this](ModalComponents& parts, const auto&, const auto&) {
            parts["term"]->FetchComponent<engine::Button>()->Clicked().Subscribe(this,
                                                                                 [this] { OpenTermOfUse(); });
        })
        ->OnSuccess(engine::WhenAlive(this, [this](const auto&) { Try([this] { OnAgreed(); }); }))
        ->SetDontDissmissOnTap(true)
        ->ShowPopup();
    N7::Utils::BackKeyManager::Instance()->BlockBackKey = false;
}

void StartSceneController::OnAgreed() {
    ShowLoading();
    const bool isTutee = TutorialRootController::Tutee();
    const TutorialState state = TutorialRootController::CurrentState();
    const bool isNew = isTutee && state == TutorialState::None;
    if (isNew)
        TutorialRootController::Instance()->ProcessUpdateState(TutorialState::RegulationAgree);
    const bool needsName = isNew || (isTutee && state == TutorialState::RegulationAgree);
    RegulationEntity::Put(
        RegulationEntity::ReglationAgreeRequest{currentRegulationVersion},
        Then([this, needsName](const RegulationEntity&) { needsName ? ShowInputNamePopup() : GotoLogin(); }),
        OnError(), OnTimeout());
}

// --- The name

void StartSceneController::ShowInputNamePopup() {
    HideLoding();
    const Modal dialog = CreateDialog("Layouts/Prefabs/Tutorial/InputNamePopup");
    dialog
        ->OnInit([this, own = std::weak_ptr(dialog)](ModalComponents& parts, const auto&, const auto&) {
            const auto input = parts["input"]->FetchComponent<engine::InputField>();
            const auto ok = parts["ok"]->FetchComponent<engine::Button>();
            parts["ok"]->SetText(TextData::IDs::Ok);
            parts["ok"]->componentDismiss = ModalComponent::ComponentDissmissEnum::None;
            input->Changed().Subscribe(ok.get(),
                                       [ok](const std::string& name) { ok->interactable = !name.empty(); });
            ok->Clicked().Subscribe(this, [=, this] { CheckName(input->GetText(), own.lock()); });
        })
        ->SetDontDissmissOnTap(true)
        ->ShowPopup();
}

void StartSceneController::CheckName(const std::string& inputText, Modal dialog) {
    ModalObject::Popup(
        ModalCreatorTemplatesName::GenericMsgBoxOkCancel, "入力確認",
        Format("{0}{1}", inputText, "でよろしいですか"), "", "",
        engine::WhenAlive(
            this, [this, inputText, dialog] { Try([&] { ProcessProfileEntity(inputText, dialog); }); }))
        ->SetPlainLabel();
}

// The dialog stays until the server has taken the name: a refusal shows over it, and the player tries
// another.
void StartSceneController::ProcessProfileEntity(const std::string& nicname, Modal dialog) {
    using IDs = TextData::IDs;
    constexpr IDs comments[] = {IDs::Menu_Profile_Default_Msg1, IDs::Menu_Profile_Default_Msg2,
                                IDs::Menu_Profile_Default_Msg3, IDs::Menu_Profile_Default_Msg4,
                                IDs::Menu_Profile_Default_Msg5};
    const IDs comment = comments[engine::Random::Range(0, static_cast<int>(std::size(comments)))];
    ShowLoading();
    ModalObject::ModalEnableHelper(dialog->Components, false);
    ProfileEntity::Put(ProfileEntity::Request{{nicname, TextData::Get(comment).text}},
                       Then([this, dialog](const ProfileEntity&) {
                           dialog->DismissPopup(true);
                           UserManager::ClearCache();
                           ProfileUpdateSuccess();
                       }),
                       engine::WhenAlive(this,
                                         [this, dialog](const ErrorInfo& error) {
                                             if (error.errorCode == "A0120")
                                                 ModalObject::ModalEnableHelper(dialog->Components, true);
                                             else
                                                 dialog->DismissPopup(false);
                                             ApiErrorCallback(error);
                                         }),
                       engine::WhenAlive(this, [this, dialog](const std::function<void()>& retry) {
                           dialog->DismissPopup(false);
                           ApiTimeoutCallback(retry);
                       }));
}

// With this step the server decides whether there is a tutorial to go through. If it can't be told, the
// player goes on all the same.
void StartSceneController::ProfileUpdateSuccess() {
    N7::AdSdkManager::SendStartup();
    if (!TutorialRootController::Tutee())
        return GotoLogin();
    const auto goOn = engine::WhenAlive(this, [this](const auto&) { Try([this] { GotoLogin(); }); });
    TutorialRootController::Instance()->ProcessUpdateState(TutorialState::InputName, goOn, goOn, goOn);
}

// --- Into the game

void StartSceneController::GotoLogin() {
    ShowLoading();
    const auto check = [this](ResourceType type, std::function<void(bool)> next) {
        GameResourceVersion::Check(
            type, engine::WhenAlive(this, [this, next](bool old) { Try([&] { next(old); }); }), OnError());
    };
    check(ResourceType::Game, [this, check](bool isGameOld) {
        check(ResourceType::ScenarioCommon, [this, isGameOld](bool isScenarioOld) {
            if (!isGameOld && !isScenarioOld)
                return EnterGame();
            SceneTransfer::LoadSceneSingle(
                ScenePathList::FirstDownload, {},
                DownloadSetting{.NextScene = ScenePathList::Home, .PrevScene = ScenePathList::Start}, false);
        });
    });
}

void StartSceneController::EnterGame() {
    try {
        N7::Data::MasterDataStore::Init(true);
    } catch (const std::exception& error) {
        engine::LogDebug(std::string("!!! ") + error.what());
        HideLoding();
        APICallBack::MasterDataError();
        return;
    }
    LoginBonusEntity::Progress([] { SceneTransfer::LoadSceneSingle(ScenePathList::Home); },
                               engine::WhenAlive(this, [this] { HideLoding(); }));
}
