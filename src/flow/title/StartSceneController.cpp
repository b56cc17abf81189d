#include "flow/title/StartSceneController.h"

#include "app/device/AdSdkManager.h"
#include "app/device/Device.h"
#include "app/device/Platform.h"
#include "app/device/PushNotification.h"
#include "app/time/TimeUtil.h"
#include "app/touch/TouchEffect.h"
#include "assets/Conductor.h"
#include "assets/SEList.h"
#include "assets/SoundUtil.h"
#include "data/api/APICallBack.h"
#include "data/api/ApplicationInitialize.h"
#include "data/api/PushToken.h"
#include "data/player/DataStore.h"
#include "data/player/UserGameData.h"
#include "data/player/UserManager.h"
#include "data/rules/LogicUtil.h"
#include "engine/base/Log.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/CanvasGroup.h"
#include "engine/scene/World.h"
#include "flow/download/GameFiles.h"
#include "flow/title/NewIdentity.h"
#include "network/N7GK.h"
#include "screens/BackKeyManager.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"
#include "ui/dialogs/ModalController.h"
#include "ui/dialogs/ModalControllerAnimation.h"
#include "ui/dialogs/ModalCreatorTemplatesName.h"

// Getting ready, and the session. What follows it stands in StartSceneEntry.cpp, the menus in
// StartSceneMenus.cpp.

COMPONENT(StartSceneController)

using N7::LocalData::UserGameData;
using N7::Scene::SceneTransfer;
using N7::Sound::Conductor;
using N7::Sound::SEList;
using N7::Sound::VoiceList;
using N7::Utils::APICallBack;
using N7::Utils::BackKeyManager;
using namespace N7::Entities;

namespace {

constexpr int ClockTolerance = 90;  // seconds
constexpr double Breath = 0.125;    // seconds in which the screen can show that it has heard

engine::Global<bool> isFirst;

}  // namespace

bool& StartSceneController::IsFirst() {
    return *isFirst;
}

void StartSceneController::OnCreate() {
    SupportSafeArea::SetBackground(false);
    UnloadResource();
    FadeTo(tapToStart.get(), 0.6f, 1).With(engine::Ease::Linear).Looped(-1, engine::Loop::PingPong);
    BackKeyManager::Instance()->AddBackProcess(
        node, [] { return ModalController::Instance()->IsEmpty(); }, [this] { OnBackKey(); });
    WireMenus();
    applicationVersion->text = std::string("ver. ") + N7::ApplicationVersion::Number;
    GameFiles::RemoveScenarioResource();
    PlayTitleSound();
}

void StartSceneController::PlayTitleSound() {
    using N7::Sound::SoundUtil;
    N7::Sound::MenuItem::CreateSoundObject();
    Conductor::Initialize();
    // The downloaded banks may be deleted or replaced from here.
    SoundUtil::RemoveSystemVoiceCueSheet();
    SoundUtil::CleanCueSheet();
    Conductor::AddCueSheet("in_app_sound.acb", "in_app_sound.awb", "in_app_sound");
    SoundUtil::RemoveCommonCueSheet();
    const UserSetting& setting = UserManager::Cache();
    Conductor::SetBgmVolume(setting.BgmVolume);
    Conductor::SetSeVolume(setting.SeVolume);
    Conductor::SetVoiceVolume(setting.VoiceVolume);
    Conductor::StopBGM(0);
    Conductor::PlayVOICE(N7::Utils::LogicUtil::IsTobbleDay() ? VoiceList::tobble_title : VoiceList::title);
    Conductor::PlayBGM("bgm_title", 0);
}

void StartSceneController::OnStart() {
    IsFirst() = true;
    ModalController::Instance()->SortingLayerMode = ModalController::SortingLayerModeType::Normal;
    N7::AdSdkManager::SendLogin();
    N7::Data::DataStore::Purge();
    SceneTransfer::KillAll();
    SceneTransfer::ClearHistory();
    if (UserGameData::Instance().Load(false))
        userIdArea->text = UserGameData::Instance().UserCode;
    N7::TouchEffect::Instance()->Initialize();
    pemmit::Network::APIClient::Instance()->ReconnectSession = &APICallBack::ReconnectSession;
    ShowLoading();
    ProcessRequirementVersion();
    Start(PushInit());
}

engine::Routine StartSceneController::PushInit() {
    co_await engine::Seconds(Breath);
    PushNotification::Register();
}

void StartSceneController::ShowLoading() {
    isWorking = true;
    uiloading->SetActive(true);
    tapToStart->node->SetActive(false);
}

void StartSceneController::HideLoding() {
    isWorking = false;
    uiloading->SetActive(false);
    tapToStart->node->SetActive(true);
}

// --- Failures

StartSceneController::Failed StartSceneController::OnError() {
    return engine::WhenAlive(this, [this](const ErrorInfo& error) { ApiErrorCallback(error); });
}

StartSceneController::Timeout StartSceneController::OnTimeout() {
    return engine::WhenAlive(this, [this](const std::function<void()>& retry) { ApiTimeoutCallback(retry); });
}

void StartSceneController::Try(const std::function<void()>& step) {
    try {
        step();
    } catch (const std::exception& error) {
        engine::LogError(std::string("title: ") + error.what());
        HideLoding();
        ModalObject::Popup(
            ModalCreatorTemplatesName::GenericMsgBoxOk, "エラー",
            "処理を完了できませんでした。\n端末の空き容量をご確認のうえ、もう一度お試しください。");
    }
}

Modal StartSceneController::CreateDialog(const std::string& templatePath) {
    return ModalObject::CreateModal(templatePath)
        ->OnModalAppear(ModalControllerAnimation::ModalAnimFadeIn)
        ->OnModalDisapppear(ModalControllerAnimation::ModalAnimFadeOut);
}

// --- Getting ready

void StartSceneController::ProcessRequirementVersion() {
    RequirementVersionEntity::Get(
        Then([this](const RequirementVersionEntity& reply) { OnRequirementVersion(reply); }), OnError(),
        OnTimeout());
}

void StartSceneController::OnRequirementVersion(const RequirementVersionEntity& reply) {
    const auto& version = reply.requirement_version;
    engine::LogDebug("api_server: " + version.api_server);
    if (version.need_update) {
        HideLoding();
        APICallBack::EncourageAppUpdate();
        return;
    }
    auto client = pemmit::Network::APIClient::Instance();
    client->EnableBasicAuth = true;
    if (!version.api_server.empty())
        client->EndPoint = version.api_server + (version.api_server.ends_with('/') ? "api/v1" : "/api/v1");
    if (version.enable_cooperation && cooperationButton)
        cooperationButton->SetActive(true);
    LoadArticle();
}

void StartSceneController::LoadArticle() {
    ArticleEntity::Get(Then([this](const ArticleEntity&) {
                           HideLoding();
                           prepareLoaded = true;
                       }),
                       OnError(), OnTimeout());
}

// --- The tap

void StartSceneController::OnPress() {
    if (isWorking)
        return;
    if (!prepareLoaded) {
        ShowLoading();
        ProcessRequirementVersion();
    } else if (!CloseOpenMenu()) {
        Start(OnGetIDFA());
    }
}

engine::Routine StartSceneController::OnGetIDFA() {
    Conductor::PlaySE(SEList::system_se_050);
    ShowLoading();
    co_await engine::Seconds(Breath);
    N7::AdSdkManager::Create();
    Try([this] { IdentifyPlayer(); });
}

void StartSceneController::IdentifyPlayer() {
    if (ApplicationInitialize::loginModeVELK)
        return PrepareUserGameDataForVELK();
    const UserGameData& identity = UserGameData::Instance();
    if (identity.IsLoaded())
        return ProcessSessionsEntity();
    if (!identity.IsDamaged())
        return ProcessRegistrationsEntity();
    HideLoding();
    ModalObject::Popup(ModalCreatorTemplatesName::GenericMsgBoxOkCancel, "確認",
                       "この端末のプレイヤー情報が壊れていて、読み込めませんでした。\n"
                       "引き継ぎIDをお持ちの方は、データ引き継ぎをご利用ください。\n\n"
                       "新しいプレイヤーとして始めますか？",
                       "始める", "キャンセル", engine::WhenAlive(this, [this] {
                           ShowLoading();
                           ProcessRegistrationsEntity();
                       }));
}

void StartSceneController::ProcessRegistrationsEntity() {
    const std::string uuid = NewIdentity();
    RegistrationsEntity::Post(RegistrationsEntity::Request{uuid},
                              Then([this, uuid](const RegistrationsEntity& reply) {
                                  TakeIdentity(uuid, reply.code);
                                  ProcessSessionsEntity();
                              }),
                              OnError(), OnTimeout());
}

void StartSceneController::TakeIdentity(const std::string& uuid, const std::string& userCode) {
    UserGameData& identity = UserGameData::Instance();
    identity.UUID = uuid;
    identity.UserCode = userCode;
    identity.Save();
    identity.Load(true);
    userIdArea->text = userCode;
    UserManager::ClearCache();
}

void StartSceneController::PrepareUserGameDataForVELK() {
    if (!Platform::Current().CallHostingPage("RequestUserGameData"))
        GetUserGameDataFromJS("");
}

void StartSceneController::GetUserGameDataFromJS(const std::string& data) {
    const size_t comma = data.find(',');
    if (comma == std::string::npos) {
        HideLoding();
        ModalObject::Popup(ModalCreatorTemplatesName::GenericMsgBoxOk, "エラー",
                           "ポータルサイトからプレイヤー情報を受け取れませんでした。");
        return;
    }
    Try([&] {
        const size_t end = data.find(',', comma + 1);
        TakeIdentity(data.substr(0, comma), data.substr(comma + 1, end - comma - 1));
        ProcessSessionsEntity();
    });
}

void StartSceneController::ProcessSessionsEntity() {
    SessionsEntity::Post(SessionsEntity::Reqeust{UserGameData::Instance().UUID},
                         Then([this](const SessionsEntity& session) { OnSession(session); }), OnError(),
                         OnTimeout());
}

void StartSceneController::OnSession(const SessionsEntity& session) {
    if (!N7::Utils::TimeUtil::CheckTimeCorrect(session.unixtime, ClockTolerance))
        APICallBack::TimeIsIncorrect();
    N7GK::Instance()->SetKey(session.gk_key, true);
    // A server that has lost its players has made a new one for this identity.
    const UserGameData& identity = UserGameData::Instance();
    if (!ApplicationInitialize::loginModeVELK && !session.code.empty() && session.code != identity.UserCode)
        TakeIdentity(std::string(identity.UUID), session.code);
    ProgressTutorialProgressEntity();
    if (UserManager::Cache().NotificationChkbox)
        PushTokenEnity::SendToken();
}

void StartSceneController::OnBackKey() {
    if (CloseOpenMenu())
        return;
    ModalObject::Popup(ModalCreatorTemplatesName::GenericMsgBoxOkCancel, "確認", "アプリを終了しますか？", "",
                       "キャンセル", [] { engine::World::Current().Quit(); });
}
