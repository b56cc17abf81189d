/*
 * Takes the player from the title screen to an open session. OnStart clears what earlier play has
 * left and starts the version check and the article request; prepareLoaded records that both came
 * through, and a tap before that repeats them. A later tap settles a pending move, then logs in
 * with the stored identity or registers a new player, unless a hosting page supplies the identity.
 * These stretches run inside Work, and its isWorking flag keeps further taps and menu buttons out.
 * A refused login goes on in a new Work, started from the failure callback.
 */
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
#include "assets/Storage.h"
#include "battle/session/BattleContinueController.h"
#include "data/api/APICallBack.h"
#include "data/api/Account.h"
#include "data/api/ApplicationInitialize.h"
#include "data/api/Ask.h"
#include "data/api/CallOrder.h"
#include "data/api/PushToken.h"
#include "data/api/Title.h"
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
#include "flow/title/TitleDialogs.h"
#include "network/N7GK.h"
#include "screens/BackKeyManager.h"
#include "screens/SceneTransfer.h"
#include "ui/bars/HeaderManager.h"
#include "ui/dialogs/Dialog.h"
#include "ui/dialogs/ModalController.h"
#include "ui/tutorial/TutorialRootController.h"

// Getting ready, the session and the menus. What follows the session stands in StartSceneEntry.cpp.

COMPONENT(StartSceneController)

using N7::LocalData::UserGameData;
using N7::Scene::SceneTransfer;
using N7::Sound::Conductor;
using N7::Sound::SEList;
using N7::Sound::VoiceList;
using N7::Tutorial::TutorialRootController;
using N7::Utils::APICallBack;
using N7::Utils::BackKeyManager;
using namespace N7::Entities;

namespace {

constexpr double Breath = 0.125;  // seconds in which the screen can show that it has heard

engine::Global<bool> isFirst;

void SetVolumes(const UserSetting& setting) {
    Conductor::SetBgmVolume(setting.BgmVolume);
    Conductor::SetSeVolume(setting.SeVolume);
    Conductor::SetVoiceVolume(setting.VoiceVolume);
}

void SendPushToken() {
    if (UserManager::Cache().NotificationChkbox)
        PushTokenEnity::SendToken();
}

}  // namespace

bool& StartSceneController::IsFirst() {
    return *isFirst;
}

void StartSceneController::OnCreate() {
    SupportSafeArea::SetBackground(false);
    try {
        UnloadResource();
    } catch (const std::exception& error) {
        // Only logged, because the title has to come up even when the unloading fails.
        engine::LogError(std::string("title: ") + error.what());
    }
    FadeTo(tapToStart, 0.6f, 1).With(engine::Ease::Linear).Looped(-1, engine::Loop::PingPong);
    BackKeyManager::Instance()->AddBackProcess(
        node, [] { return ModalController::Instance()->IsEmpty(); }, [this] { OnBackKey(); });
    WireMenus();
    if (androidAchivementButton)
        androidAchivementButton->SetActive(Platform::Current().HasGameServices());
    applicationVersion->text = std::string("ver. ") + N7::ApplicationVersion::Number;
    GameFiles::RemoveScenarioResource();
    PlayTitleSound();
}

void StartSceneController::OnClickAchivement() {
    Platform& platform = Platform::Current();
    if (platform.IsSignedInToGames())
        platform.SignOutOfGames();
    else
        platform.SignInToGames();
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
    // Set before anything plays, so that the title voice and the music start at the player's own
    // volumes.
    SetVolumes(UserManager::Cache());
    Conductor::StopBGM(0);
    SoundUtil::Speak(N7::Utils::LogicUtil::IsTobbleDay() ? VoiceList::tobble_title : VoiceList::title);
    Conductor::PlayBGM("bgm_title", 0);
}

void StartSceneController::OnStart() {
    IsFirst() = true;
    ModalController::Instance()->SortingLayerMode = ModalController::SortingLayerModeType::Normal;
    N7::AdSdkManager::SendLogin();
    // What belongs to earlier play is cleared before Work below sends the first request.
    CallOrder::Forget();
    Battle::BattleContinueController::ForgetWhatWasRead();  // else home waits for an answer that is forgotten
    N7::Data::DataStore::Purge();
    SceneTransfer::KillAll();
    SceneTransfer::ClearHistory();
    // After this, IsLoaded() decides whether a tap logs in or registers. The code shown is
    // replaced when the server answers with another one.
    if (UserGameData::Instance().Load(false))
        userIdArea->text = UserGameData::Instance().UserCode;
    N7::TouchEffect::Instance()->Initialize();
    // An error may have led here out of a battle.
    N7::TouchEffect::Instance()->isActive = true;
    if (auto* header = HeaderManager::Instance()) {
        header->GetOutOfView().ToDefault(0);
        header->ChangeHeaderUI(true);
    }
    SleepSetting::On();
    pemmit::Network::APIClient::Instance()->ReconnectSession = &APICallBack::ReconnectSession;
    Start(Work(ProcessRequirementVersion()));
    // Runs beside the version check and outside Work, so it neither shows the loading sign nor
    // holds up a tap.
    Start(PushInit());
}

engine::Routine StartSceneController::PushInit() {
    co_await engine::Seconds(Breath);
    PushNotification::Register();
    PushNotification::ClearRemoteNotifications();
}

void StartSceneController::ShowLoading() {
    // The flag and the visible signs change together, here and in HideLoding. OnPress and Toggle
    // look at the flag alone.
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

pemmit::Network::APIClient::Failed StartSceneController::OnError() {
    // An answer may arrive after the scene has been left, so the callback is tied to the life of
    // this controller.
    return engine::WhenAlive(this, [this](const ErrorInfo& error) { ApiErrorCallback(error); });
}

// When the steps succeed, the loading sign stays unless they hide it themselves, as LoadArticle
// does. Steps that leave the player on the title must therefore call HideLoding, or taps stay
// blocked.
engine::Routine StartSceneController::Work(engine::Routine steps) {
    ShowLoading();
    try {
        co_await steps;
    } catch (const std::exception& error) {
        HideLoding();
        TitleDialogs::TellUnfinished(error);
    }
}

// --- Getting ready

engine::Routine StartSceneController::ProcessRequirementVersion() {
    const auto version = (co_await Ask<RequirementVersionEntity>().Quietly()).requirement_version;
    engine::LogDebug("api_server: " + version.api_server);
    if (version.need_update) {
        // prepareLoaded stays false on this way, so the next tap checks the version again instead
        // of logging in.
        HideLoding();
        co_return APICallBack::EncourageAppUpdate();
    }
    // The end point is set before LoadArticle sends its request. A server name with a closing
    // slash gets "api/v1" and one without gets "/api/v1", so that a single slash joins the two.
    auto client = pemmit::Network::APIClient::Instance();
    client->EnableBasicAuth = true;
    // Also while the game is under review: without a server's name no call could be sent any more.
    if (!version.api_server.empty())
        client->EndPoint = version.api_server + (version.api_server.ends_with('/') ? "api/v1" : "/api/v1");
    if (version.enable_cooperation && cooperationButton)
        cooperationButton->SetActive(true);
    co_await LoadArticle();
}

engine::Routine StartSceneController::LoadArticle() {
    co_await Ask<ArticleEntity>().Quietly();
    HideLoding();
    // Set last: if either request fails, the flag stays false and the next tap repeats the whole
    // preparation from the version check.
    prepareLoaded = true;
}

// --- The tap

void StartSceneController::OnPress() {
    if (isWorking)
        return;
    // A tap does one of three things, in this order: it repeats an unfinished preparation, closes
    // open menus, or starts the login when no menu was open.
    if (!prepareLoaded)
        Start(Work(ProcessRequirementVersion()));
    else if (!CloseOpenMenus())
        Start(Work(OnGetIDFA()));
}

engine::Routine StartSceneController::OnGetIDFA() {
    Conductor::PlaySE(SEList::system_se_050);
    co_await engine::Seconds(Breath);
    N7::AdSdkManager::Create();
    co_await engine::Until([] { return !TutorialRootController::IsReporting(); });
    // Comes before the branches below, because it may replace the identity with which they log in.
    co_await FinishMove();
    // The hosting page's identity is used here, whatever is stored. Its answer goes on in a Work
    // of its own through GetUserGameDataFromJS, so this one ends with the loading sign still up.
    if (ApplicationInitialize::loginModeVELK)
        PrepareUserGameDataForVELK();
    else if (UserGameData::Instance().IsLoaded())
        co_await ProcessSessionsEntity();
    else
        co_await ProcessRegistrationsEntity();
}

// A server that has lost the last session can't read what its key enciphers, and refuses it like a player
// whom it doesn't know. Only a refusal with the built-in key tells.
pemmit::Network::APIClient::Failed StartSceneController::OnRefusedLogin(
    std::function<engine::Routine()> ifUnknown) {
    return [this, ifUnknown = std::move(ifUnknown)](const ErrorInfo& error) {
        if (error.responseCode != 401)
            return ApiErrorCallback(error);
        // Asked before ResetKey, which throws the session key away. With an old key the login is
        // simply run again; a 401 in that second round comes under the built-in key and leads to
        // ifUnknown.
        const bool isKeyOld = N7GK::Instance()->HasSessionKey();
        N7GK::Instance()->ResetKey();
        // Put off so that the handler of the failed call can return before the next Work begins.
        engine::AfterReal(0, this,
                          [this, isKeyOld, ifUnknown] { Start(Work(isKeyOld ? OnGetIDFA() : ifUnknown())); });
    };
}

// Whether an account has come here shows in whether its new identity opens a session.
engine::Routine StartSceneController::FinishMove() {
    const auto move = PendingMove::Find();
    if (!move)
        co_return;
    EntityRequest request(SessionsEntity::Reqeust{move->uuid});
    // This call is itself the one that opens a session, so a refusal belongs to OnRefusedLogin and
    // not to a reconnect.
    request.reconnects = false;
    // The account has not come here. With the record gone, OnGetIDFA finds no move the next time
    // and goes on with the identity that the device had.
    const auto unknown = [this] {
        PendingMove::Forget();
        return OnGetIDFA();
    };
    // The key in this reply is not kept: the login that follows opens a session again and sets its
    // own.
    const auto session = co_await AskPost<SessionsEntity>(request).Quietly().OnError(OnRefusedLogin(unknown));
    // A server that has lost players makes new ones for identities that it doesn't know.
    if (std::ranges::count(move->userCodes, session.code) > 0) {
        // Stored before the record is forgotten. If TakeIdentity throws, the pending move is still
        // there for the next tap.
        TakeIdentity(move->uuid, session.code);
        userIdArea->text = session.code;
    }
    PendingMove::Forget();
}

engine::Routine StartSceneController::ProcessRegistrationsEntity() {
    // Without a player file the registration starts at once. A damaged one may belong to an
    // account that can still be transferred, so the player is asked first.
    if (UserGameData::Instance().IsDamaged())
        co_await StartAnew("この端末のプレイヤー情報が壊れていて、読み込めませんでした。");
    else
        co_await Register();
}

engine::Routine StartSceneController::StartAnew(std::string reason) {
    // Clears isWorking too, so a player who declines is back on a title that takes taps.
    HideLoding();
    if (!co_await Confirm("確認",
                          reason +
                              "\nIDと引き継ぎパスワードをお持ちの方は、\nデータ引き継ぎをご利用ください。\n\n"
                              "新しいプレイヤーとして始めますか？",
                          "始める", "キャンセル"))
        co_return;
    // Still the same Work, but HideLoding has cleared its flag, so it must be set again before the
    // requests.
    ShowLoading();
    co_await Register();
}

engine::Routine StartSceneController::Register() {
    // Kept in memory only until the server has answered; LogInAs stores it together with the code.
    // A failed registration so leaves the stored player as it was.
    const std::string uuid = NewIdentity();
    const auto reply = co_await AskPost<RegistrationsEntity>(RegistrationsEntity::Request{uuid}).Quietly();
    co_await LogInAs(uuid, reply.code);
}

// Takes its strings by value: a routine goes on after its caller has returned, and
// GetUserGameDataFromJS passes temporaries.
engine::Routine StartSceneController::LogInAs(std::string uuid, std::string userCode) {
    TakeIdentity(uuid, userCode);
    userIdArea->text = userCode;
    co_await ProcessSessionsEntity();
}

void StartSceneController::PrepareUserGameDataForVELK() {
    if (!Platform::Current().CallHostingPage("RequestUserGameData"))
        GetUserGameDataFromJS("");
}

void StartSceneController::GetUserGameDataFromJS(const std::string& data) {
    const size_t comma = data.find(',');
    // A comma in first place means that the uuid is missing, which counts as no answer.
    if (comma == std::string::npos || comma == 0) {
        HideLoding();
        Notice("エラー", "ポータルサイトからプレイヤー情報を受け取れませんでした。");
        return;
    }
    // From "abc,123,x" come "abc" and "123": the commas are at 3 and 7, and 7 - 3 - 1 is the
    // length. Without a second comma the length becomes huge, and substr stops at the end of the
    // text.
    const size_t end = data.find(',', comma + 1);
    Start(Work(LogInAs(data.substr(0, comma), data.substr(comma + 1, end - comma - 1))));
}

engine::Routine StartSceneController::ProcessSessionsEntity() {
    EntityRequest request(SessionsEntity::Reqeust{UserGameData::Instance().UUID});
    request.reconnects = false;
    // The account has moved to another device, or the server has lost it.
    const auto unknown = [this] {
        return StartAnew(
            "この端末のプレイヤーが見つかりませんでした。\nほかの端末に引き継いだデータでは、この端末で遊べま"
            "せん。\n");
    };
    const auto session = co_await AskPost<SessionsEntity>(request).Quietly().OnError(OnRefusedLogin(unknown));
    if (!N7::Utils::TimeUtil::CheckTimeCorrect(session.unixtime, N7::Utils::TimeUtil::ClockTolerance))
        APICallBack::TimeIsIncorrect();
    if (Storage::AvailableStorageMB() < 1)
        APICallBack::DiskIsFull();
    // Set before the calls below, so that they go out under the new session.
    N7GK::Instance()->SetKey(session.gk_key, true);
    // A server that has lost its players has made a new one for this identity.
    const UserGameData& identity = UserGameData::Instance();
    if (!ApplicationInitialize::loginModeVELK && !session.code.empty() && session.code != identity.UserCode) {
        // The copy is needed because TakeIdentity sets aside, overwrites and reloads the very
        // object that holds this UUID, and it takes its argument by reference.
        TakeIdentity(std::string(identity.UUID), session.code);
        userIdArea->text = session.code;
    }
    SendPushToken();
    co_await ProgressTutorialProgressEntity();
}

void StartSceneController::OnBackKey() {
    // Back closes open menus first and offers to quit only when there were none.
    if (!CloseOpenMenus())
        Confirm("確認", "アプリを終了しますか？", "", "キャンセル")->OnSuccess([](const auto&) {
            engine::World::Current().Quit();
        });
}

// --- Menus

void StartSceneController::WireMenus() {
    // The actions run long after this loop, so they capture the menu's pointer by value.
    for (TitleMenu* menu :
         std::initializer_list<TitleMenu*>{subMenu.get(), inheritedMenu.get(), cooperationMenu.get()})
        menu->SetCloseAction([this, menu] {
            Conductor::PlaySE(SEList::system_se_cancel_button);
            menu->Close(scaleDuration);
        });
    subMenu->SetInformationAction(TitleDialogs::OpenInformation);
    subMenu->SetInquiryAction(TitleDialogs::OpenInquiry);
    subMenu->SetCacheDeleteAction(TitleDialogs::OpenCacheDeleteDialog);
}

void StartSceneController::Toggle(TitleMenu& menu) {
    if (isWorking)
        return;
    Conductor::PlaySE(SEList::system_se_common_button);
    // Read before everything is closed. Otherwise the button of an open menu would close it and
    // open it again at once.
    const bool wasOpen = menu.IsOpen();
    CloseOpenMenus();
    if (!wasOpen)
        menu.Open(scaleDuration);
}

// One that is still folding counts as open, so there may be several.
bool StartSceneController::CloseOpenMenus() {
    bool any = false;
    for (TitleMenu* menu :
         std::initializer_list<TitleMenu*>{subMenu.get(), inheritedMenu.get(), cooperationMenu.get()})
        if (menu->IsOpen()) {
            menu->CloseAction();
            any = true;
        }
    // True tells OnPress and OnBackKey that the input has been used up by closing a menu.
    return any;
}

void StartSceneController::OpenTermOfUse() {
    TitleDialogs::OpenTermOfUse();
}
