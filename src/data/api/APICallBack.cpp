/*
 * Turns failed server calls into dialogs and renews the session for calls that were refused.
 * ReconnectSession queues each refused call in the shared reconnect state, and only the first one
 * posts a session request. Its reply either sends the whole queue again or opens a dialog, which
 * counts as busy for as long as its callback lives. The dialogs lead on through a retry, or
 * through a scene change; AssertToTitle and AssertToSplash also throw the queue away.
 */
#include "data/api/APICallBack.h"

#include "app/Config.h"
#include "app/device/Platform.h"
#include "app/text/Format.h"
#include "app/text/TextIds.h"
#include "app/time/TimeUtil.h"
#include "data/api/Account.h"
#include "data/player/UserGameData.h"
#include "engine/base/Log.h"
#include "engine/scene/World.h"
#include "gk/Results.h"
#include "network/N7GK.h"

namespace N7::Utils {
namespace {

using Entities::SessionsEntity;
using IDs = TextData::IDs;

// IsOnTitle compares the active scene's path with this text, so the two must match exactly.
constexpr const char* TitleScene = "Assets/App/Scenes/StartScene.scene";
constexpr const char* SplashScene = "Assets/App/Scenes/SplashScene.scene";

constexpr const char* AutoTextModal = "Layouts/Prefabs/Modal/AutoTextModal";
constexpr const char* CommunicationError = "通信エラー";
constexpr const char* NoNetwork = "通信エラーが発生しました。\n電波状況の良好な場所でお試しください。";
constexpr const char* TimeoutTitle = "タイムアウトが発生しました";
constexpr const char* TimeoutMessage =
    "ただいまサーバーが混み合ってます。\n時間をおいて再度接続してください。";

constexpr const char* NoRoom = "空き容量が足りません";

// The calls that wait for a new session, and for the player when there was none to be had.
struct Reconnect {
    std::vector<APICallBack::Retry> waiting;
    bool running = false;
    // Owned by the dialog that tells the player. One that is gone without an answer holds nobody up.
    std::weak_ptr<const void> dialog;

    bool IsBusy() const { return running || !dialog.expired(); }
    std::shared_ptr<const void> OpenDialog() {
        // The value is never read; only its lifetime counts. The dialog's callback holds the sole
        // lasting reference, so the weak pointer expires once the callback is destroyed.
        const auto opened = std::make_shared<const bool>();
        dialog = opened;
        return opened;
    }
    void SendAgain() {
        // Reset before sending, because the callback that runs this still holds its token. A call
        // refused again right away would otherwise find IsBusy true and wait for nobody.
        dialog.reset();
        // The queue is emptied before the first call goes out, so a call that queues itself again
        // doesn't change the vector being walked.
        for (const auto& send : std::exchange(waiting, {}))
            if (send)
                send();
    }
};
engine::Global<Reconnect> reconnect;

void Show(const ErrorDialog& dialog) {
    ScreenServices::Current().showDialog(dialog);
}

bool IsOnTitle() {
    const engine::Scene* scene = engine::Scenes::Active();
    return scene && scene->path == TitleScene;
}

// The dialogs below the error belong to the screen that the player leaves.
void GoBackTo(const char* scene) {
    ScreenServices::Current().dropDialogs();
    ScreenServices::Current().openScene(scene);
}

void OpenTitle() {
    // Unlike AssertToTitle, this changes the scene without emptying the queue or calling
    // forgetScenes.
    GoBackTo(TitleScene);
}

void StartOverAt(const char* scene) {
    // Taken out first: chains that end with their calls may begin new ones.
    std::exchange(reconnect->waiting, {});
    // The dialog's callback may be what is running now, with its token still alive. Without the
    // reset, the next refused call would be queued as if the dialog were open.
    reconnect->dialog.reset();
    if (const auto& forget = ScreenServices::Current().forgetScenes)
        forget();
    GoBackTo(scene);
}

// Nobody waits any more when the player went back to the title meanwhile.
bool EndsForSomebody() {
    // StartOverAt leaves running set while a request is under way, so the reply has to clear it
    // even when the queue is empty.
    reconnect->running = false;
    return !reconnect->waiting.empty();
}

APICallBack::Retry SendAgainAfterDialog() {
    return [dialog = reconnect->OpenDialog()] { reconnect->SendAgain(); };
}

void OnSessionFailed(const APICallBack::ErrorInfo& error) {
    if (!EndsForSomebody())
        return;
    // Comes before the test for 401, so a tutee starts over from the title whatever the reason,
    // without a dialog.
    if (ScreenServices::Current().IsTutee())
        APICallBack::AssertToTitle();
    else if (error.responseCode == 401)
        APICallBack::CautionInheriting();
    else
        APICallBack::SessionLost(error, SendAgainAfterDialog());
}

void OnSessionTimeout(const APICallBack::Retry&) {
    if (!EndsForSomebody())
        return;
    // The request's own retry is ignored. After the dialog the waiting calls themselves are sent,
    // and one that is refused again can ask for a new session.
    if (ScreenServices::Current().IsTutee())
        APICallBack::AssertToTitle();
    else
        APICallBack::Timeout(SendAgainAfterDialog());
}

void OnSessionOpened(const SessionsEntity& session) {
    // Only a warning: the new session is used all the same.
    if (!TimeUtil::CheckTimeCorrect(session.unixtime, TimeUtil::ClockTolerance))
        APICallBack::TimeIsIncorrect();
    try {
        N7GK::Instance()->SetKey(session.gk_key, true);
    } catch (const gk::Error&) {
        // A key that the cipher refuses counts as a failed session. OnSessionFailed then clears
        // running, which is still set at this point.
        return OnSessionFailed({200, {}, false});
    }
    // Has to be cleared before the calls go out. If one were refused during SendAgain while this
    // was still set, it would only be queued, with no request left to release it.
    reconnect->running = false;
    reconnect->SendAgain();
}

}  // namespace

void APICallBack::Error(const ErrorInfo& error) {
    // The order matters: the server's own error codes with a special dialog come first, then the
    // response code, and the general dialogs last.
    if (error.errorCode == "S1000")
        return EncourageAppUpdate();
    if (error.errorCode == "S2000")
        return ShowMaintenancePopup(error.errorMessage);
    if (error.errorCode == "A1321")
        return ShowAssertToTitleDialog(CommunicationError, GetErrorMessage(error));
    if (error.responseCode == 507)
        return Show({.layout = "Layouts/Prefabs/Modal/GenericMsgBoxOk",
                     .title = NoRoom,
                     .label = error.errorMessage,
                     .ok = IDs::Ok,
                     .urgent = false});
    if (error.errorCode == "A0120")
        return Show({.layout = "Layouts/Prefabs/Modal/GenericMsgBoxOk",
                     .title = "入力エラー",
                     .label = error.errorMessage,
                     .ok = IDs::Ok,
                     .urgent = false});
    // No response code means that no answer arrived, so it is shown as a network problem.
    if (error.responseCode == 0)
        return NoNetworkError();
    if (error.hasHtmlText)
        return UnexpectedErrorDialog("エラーが発生しました。");
    // On the title a button back to the title would lead nowhere, so the way out is the splash.
    if (IsOnTitle())
        return ShowAssertToSplashDialog(CommunicationError, GetErrorMessage(error));
    UnexpectedErrorDialog(GetErrorMessage(error));
}

void APICallBack::Timeout(const Retry& retry) {
    // The retry is dropped here. If it stood for the reconnect queue, AssertToSplash empties that
    // queue when the player leaves the dialog.
    if (IsOnTitle())
        return ShowAssertToSplashDialog(TimeoutTitle, TimeoutMessage);
    Show({.layout = AutoTextModal,
          .title = TimeoutTitle,
          .label = TimeoutMessage,
          .cancel = std::nullopt,
          .onClose = retry});
}

void APICallBack::ReconnectSession(const Retry& retry) {
    // Queued before the busy test, so that calls refused during a running request or an open
    // dialog are sent along with the first.
    reconnect->waiting.push_back(retry);
    if (reconnect->IsBusy())
        return engine::LogInfo("Enqueue ReconnectSession");
    reconnect->running = true;
    // The session's key arrives only with the reply, so the request itself must go out without the
    // old one.
    N7GK::Instance()->ResetKey();
    Entities::EntityRequest request(SessionsEntity::Reqeust{LocalData::UserGameData::Instance().UUID});
    // Keeps a refused session request from coming back here, where it would wait for itself.
    request.reconnects = false;
    SessionsEntity::Post(request, OnSessionOpened, OnSessionFailed, OnSessionTimeout);
}

void APICallBack::SessionLost(const ErrorInfo& error, const Retry& retry) {
    Show({.layout = AutoTextModal,
          .title = "セッションエラー",
          .label = GetErrorMessage(error),
          .ok = IDs::DoRetry,
          .cancel = IDs::Return_Splash,
          .onOk = retry,
          .onCancel = AssertToTitle,
          .particles = false});
}

void APICallBack::CautionInheriting() {
    // There is no retry, and the only button leads to the splash. The captured token keeps further
    // refused calls in the queue while the dialog is open, instead of posting another request.
    Show({.layout = AutoTextModal,
          .title = CommunicationError,
          .label = "通信エラーが発生しました。通信環境をご確認ください。\n"
                   "※引き継ぎ済みの場合は再インストールが必要となります。",
          .ok = std::nullopt,
          .cancel = IDs::Return_Title,
          .onCancel = [dialog = reconnect->OpenDialog()] { AssertToSplash(); },
          .closesOnTap = false});
}

void APICallBack::TimeIsIncorrect() {
    Show({.layout = AutoTextModal,
          .title = "端末時間がずれています",
          .label =
              "端末の時間設定をご確認ください。\n正しく設定されていない場合、正常にプレイできなくなります。",
          .cancel = std::nullopt});
}

void APICallBack::DiskIsFull() {
    Show({.layout = AutoTextModal,
          .title = NoRoom,
          .label = "端末の空き容量がないため、このままでは\nプレイの結果を保存できません。\n\n"
                   "不要なデータを削除してください。",
          .cancel = std::nullopt});
}

void APICallBack::MasterDataError() {
    Show({.layout = AutoTextModal,
          .title = "データエラー",
          .label = "保存しているデータに欠損が発生しています。\n\nお手数ですが、タイトルメニューより\n"
                   "「キャッシュクリア」を行なってください。\n\n"
                   "※この作業によりユーザー様の\nプレイデータが無くなることはありません。",
          .ok = std::nullopt,
          .cancel = IDs::Return_Splash,
          .onCancel = AssertToSplash});
}

void APICallBack::EncourageAppUpdate() {
    Show({.layout = "Layouts/Prefabs/Modal/AppVersionUpDialog", .onOk = OpenStorePage});
}

void APICallBack::ShowMaintenancePopup(const std::string& message) {
    Show({.layout = "Layouts/Prefabs/Modal/MaintenanceDialog", .label = message, .onOk = OpenTitle});
}

void APICallBack::NoNetworkError() {
    if (IsOnTitle())
        return ShowAssertToSplashDialog(CommunicationError, NoNetwork);
    Show({.layout = "Layouts/Prefabs/Modal/GenericMsgBoxCancel",
          .title = CommunicationError,
          .label = NoNetwork,
          .cancel = IDs::Return_Title,
          .onCancel = OpenTitle,
          .closesOnTap = false});
}

void APICallBack::UnexpectedErrorDialog(const std::string& message) {
    // A tutee could not leave the screen that has failed; from the title he takes up his step again.
    if (ScreenServices::Current().IsTutee())
        return Show({.layout = AutoTextModal,
                     .title = CommunicationError,
                     .label = message,
                     .ok = std::nullopt,
                     .cancel = IDs::Return_Title,
                     .onCancel = AssertToTitle,
                     .closesOnTap = false});
    // Other players may also close the dialog and stay on the screen.
    Show({.layout = AutoTextModal,
          .title = CommunicationError,
          .label = message,
          .ok = IDs::Ok,
          .cancel = IDs::Return_Title,
          .onCancel = AssertToTitle});
}

void APICallBack::ShowAssertToTitleDialog(const std::string& title, const std::string& message) {
    Show({.layout = "Layouts/Prefabs/Modal/GenericMsgBoxOk",
          .title = title,
          .label = message,
          .ok = IDs::Return_Splash,
          .onClose = AssertToTitle});
}

void APICallBack::ShowAssertToSplashDialog(const std::string& title, const std::string& message) {
    Show({.layout = AutoTextModal,
          .title = title,
          .label = message,
          .ok = std::nullopt,
          .cancel = IDs::Return_Splash,
          .onCancel = AssertToSplash});
}

void APICallBack::AssertToTitle() {
    StartOverAt(TitleScene);
}

void APICallBack::AssertToSplash() {
    StartOverAt(SplashScene);
}

void APICallBack::OpenStorePage() {
    Platform::Current().OpenLink(Format("market://details?id={0}", Config::AppConfig::androidAppId));
}

std::string APICallBack::GetErrorMessage(const ErrorInfo& error) {
    // The reply came but couldn't be used, so there is no code to show, and the text warns that
    // the action may have gone through.
    if (error.responseCode == 200 && error.errorCode.empty())  // it fits no class
        return "サーバーからの応答を読み取れませんでした。\n操作は完了しているかもしれません。\n"
               "ご確認のうえ、もう一度お試しください。";
    return Format("エラーコード:{0}\n{1}", error.errorCode, error.errorMessage);
}

}  // namespace N7::Utils
