/*
 * Compares the local files with the server's, fetches what is missing and then leads on to the
 * next scene. One routine at a time does this: it checks each set, asks the player, makes sure of
 * free space, downloads the sets one after another and saves their new state. Callbacks from the
 * managers update the counts in states, from which the bars are drawn, and resume the routine. A
 * failure leaves the routine waiting and opens a dialog, whose answer either starts a fresh
 * routine or returns to the splash scene.
 */
#include "flow/download/FirstDownloadSceneController.h"

#include "app/device/Device.h"
#include "app/device/SystemUtil.h"
#include "app/text/Format.h"
#include "assets/ArrivedBanks.h"
#include "assets/DownloadManager.h"
#include "assets/Storage.h"
#include "data/api/APICallBack.h"
#include "data/master/MasterDataStore.h"
#include "engine/base/Log.h"
#include "flow/title/LoginBonusEntity.h"
#include "screens/Handed.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"
#include "ui/dialogs/Dialog.h"
#include "ui/dialogs/ModalCreatorTemplatesName.h"
#include "ui/tutorial/TutorialRootController.h"

using N7::Download::DownloadManager;
using N7::Entities::LoginBonusEntity;
using N7::Scene::ScenePathList;
using N7::Scene::SceneTransfer;
using N7::Tutorial::TutorialRootController;
using N7::Utils::APICallBack;

COMPONENT(FirstDownloadSceneController)

void FirstDownloadSceneController::OnCreate() {
    SleepSetting::Off();
    InitializeProgress();
}

void FirstDownloadSceneController::OnDestroy() {
    CancelDownloads();
    SleepSetting::On();
}

// There is no header yet whose camera and input could take over. Opened by itself, the screen leads home.
void FirstDownloadSceneController::OnLoaded(const std::any& data) {
    const auto* setting = N7::Scene::Handed<DownloadSetting>(data);
    downloadSetting = setting ? *setting : DownloadSetting{.NextScene = ScenePathList::Home};
    // Kept so that ReDownload can stop it while it waits.
    downlowdRoutine = Start(CalcFileSizeProgressDownload());
}

engine::Routine FirstDownloadSceneController::CalcFileSizeProgressDownload() {
    // The check comes first, because the size asked for below depends on knowing which files are
    // missing.
    co_await ResourceVersionCheck();
    int64_t bytes = 0;
    for (const ResourceType set : SharedSets)
        bytes += DownloadManager::Shared(set).GetDownloadSize();
    const std::string question = Format(
        "データのダウンロードを開始します\nWi-Fi環境の利用を推奨します\n※容量の目安：{0}MB", SizeText(bytes));
    if (co_await Confirm("データダウンロード", question, "Ok", "Cancel")->SetSpends(false))
        co_await DownLoadResource();
    else
        ReturnSplash();
}

// What is still to come, with what downloads leave free.
int64_t FirstDownloadSceneController::NeededMB() {
    int64_t bytes = 0;
    for (const ResourceType set : SharedSets)
        if (states[set].downloadTargetNum > 0)
            bytes += DownloadManager::Shared(set).GetDownloadSize();
    // The shift cuts to whole megabytes and the 1 makes up for the rest: 5,500,000 bytes need 6 MB
    // plus the reserve. Zero means there is nothing to fetch, and ends the loop that waits for
    // space.
    return bytes > 0 ? (bytes >> 20) + 1 + Storage::LeastFreeMB : 0;
}

engine::Routine FirstDownloadSceneController::ProgressDownload() {
    co_await ResourceVersionCheck();
    co_await DownLoadResource();
}

// --- What is missing

void FirstDownloadSceneController::InitializeProgress() {
    // Old counts must go, or a second try would add to the files counted in the first.
    states.clear();
    dataCountBar->fill = progressBar->fill = 0;
    dataCountText->text = "ゲームデータ確認中 <color=#c9171e>※数十秒〜数分かかることがあります</color>";
    progressText->text.clear();
}

engine::Routine FirstDownloadSceneController::ResourceVersionCheck() {
    // One set at a time: the loop goes on only when CheckSet has resumed it.
    for (const ResourceType set : SharedSets)
        co_await engine::Callback([this, set](const engine::Resumer& checked) { CheckSet(set, checked); });
}

void FirstDownloadSceneController::CheckSet(ResourceType set, const engine::Resumer& checked) {
    using Version = GameResourceVersion::Entity;
    const auto counted = [this, set, checked](int dlNum) {
        // Stored before the routine is resumed, since the steps that follow read this count.
        states[set].downloadTargetNum = dlNum;
        checked();
    };
    GameResourceVersion::ProgressDownload(
        set,
        [=, this](const Version& local, const Version& server) {
            // An answer that arrives when the routine no longer waits, as after a retry has
            // stopped it, is dropped and opens no dialog.
            if (checked.Waiting())
                DownloadManager::Shared(set).ResourceListCheck(
                    local, server, counted, [this](const ErrorInfo&) { OpenErrorPopup(); });
        },
        [=, this](const ErrorInfo& error) {
            if (checked.Waiting())
                OnVersionFailed(error);
        });
}

// Maintenance and updates of the application have their own dialogs. The general one can be closed, and
// nothing would go on behind it.
void FirstDownloadSceneController::OnVersionFailed(const ErrorInfo& error) {
    if (error.errorCode.starts_with("S"))
        ApiErrorCallback(error);
    else
        OpenErrorPopup();
}

std::string FirstDownloadSceneController::SizeText(int64_t bytes) {
    // Whole-number division cuts instead of rounding: 5,500,000 bytes give 524 and so 5.24. For
    // 5,000 bytes it gives 0, which the next line raises to 0.01.
    const int64_t hundredths = bytes * 100 / (1 << 20);
    return ToText(std::max(static_cast<float>(hundredths) / 100, 0.01f));
}

// --- Fetching it

engine::Routine FirstDownloadSceneController::DownLoadResource() {
    // Before the first byte: a download that stops half way would only take more of the room.
    while (const int64_t needed = NeededMB()) {
        // Both numbers are read anew on each turn, so a retry succeeds once the player has made
        // room.
        const int64_t free = Storage::AvailableStorageMB();
        if (free >= needed)
            break;
        const std::string message = Format(
            "ダウンロードには、{0}MBの空き容量が必要です。\n（いまの空き容量：{1}MB）\n\n"
            "不要なデータを削除してから、再試行してください。",
            needed, free);
        if (!co_await Confirm("空き容量が足りません", message, "再試行", "タイトルへ戻る")->SetSpends(false))
            co_return ReturnSplash();
    }
    // Shows the total before the first file has arrived.
    UpdateProgress();
    // Sets without missing files are skipped. If that is true of both, the routine goes straight
    // on to the end.
    for (const ResourceType set : SharedSets)
        if (states[set].downloadTargetNum > 0)
            co_await engine::Callback(
                [this, set](const engine::Resumer& complete) { DownloadSet(set, complete); });
    DownloadComplete();
}

void FirstDownloadSceneController::DownloadSet(ResourceType set, const engine::Resumer& complete) {
    DownloadManager::Shared(set).ExecuteDownload(
        [this, set] {
            // Called once for each finished file. The file's own bar is then set to full, whatever
            // progress was reported last.
            ++states[set].downloadEndNum;
            UpdateProgress();
            ProgressCallback(1);
        },
        [this](const std::string&, float progress) { ProgressCallback(progress); }, complete,
        [this] { DisconnectHandler(); }, [this] { OpenIOErrorPopup(); });
}

// The managers outlive the screen, and hold callbacks to it.
void FirstDownloadSceneController::CancelDownloads() {
    for (const ResourceType set : SharedSets)
        if (DownloadManager* files = DownloadManager::SharedIfMade(set))
            files->Cancel();
}

void FirstDownloadSceneController::UpdateProgress() {
    int done = 0, total = 0;
    for (const auto& [set, state] : states) {
        done += state.downloadEndNum;
        total += state.downloadTargetNum;
    }
    // With 3 of 12 files the bar stands at 0.25. A total of zero counts as full, which also avoids
    // dividing by it.
    dataCountBar->fill = done < total ? static_cast<float>(done) / static_cast<float>(total) : 1;
    dataCountText->text = Format("{0}/{1}", done, total);
}

void FirstDownloadSceneController::ProgressCallback(float progress) {
    progressBar->fill = progress;
    progressText->text = Format("{0:f1}%", progress * 100);
}

void FirstDownloadSceneController::DownloadComplete() {
    SleepSetting::On();
    try {
        // Reached only after every download has completed, so version information is not saved
        // here for a set that is half there.
        for (const ResourceType set : SharedSets) {
            DownloadManager::Shared(set).SaveAssetBundleManifest();
            DownloadManager::Shared(set).SaveVersionInfo(true);
        }
        N7::Download::ArrivedBanks::ForgetLost();
        N7::Utils::IOUtil::SyncFileSystem();
    } catch (const std::filesystem::filesystem_error& error) {
        // A failed write leads back to the splash scene, without loading master data from files
        // that may be incomplete.
        engine::LogError(error.what());
        return OpenIOErrorPopup();
    }
    try {
        // Must follow the saving above, because it works from the files just fetched. If it fails,
        // no scene is changed here.
        N7::Data::MasterDataStore::Init(true);
    } catch (const std::exception& error) {
        engine::LogDebug(std::string("!!! ") + error.what());
        return APICallBack::MasterDataError();
    }
    // A destination other than home wins. On the way home, a player still in the tutorial is sent
    // to its current step, and others are first asked about login bonuses.
    if (downloadSetting.NextScene != ScenePathList::Home)
        ChangeScene(downloadSetting.NextScene, true);
    else if (TutorialRootController::Tutee())
        TutorialRootController::Instance()->MoveTo();
    else
        ProgressLoginBonusEntity();
}

// Without an answer about presents the player goes home all the same.
void FirstDownloadSceneController::ProgressLoginBonusEntity() {
    // Given both for an empty reply and for a failure. It does nothing if the screen is gone by
    // the time the answer comes.
    const auto goHome = engine::WhenAlive(this, [] { ChangeScene(ScenePathList::Home, true); });
    // The bonuses were already loaded earlier, so they are not requested again.
    if (LoginBonusEntity::status() == LoginBonusEntity::Status::Loaded)
        ChangeScene(ScenePathList::Home, true);
    else
        LoginBonusEntity::Progress(goHome, goHome);
}

void FirstDownloadSceneController::ChangeScene(const std::string& scene, bool addHistory) {
    SleepSetting::On();
    SceneTransfer::LoadSceneSingle(scene, {}, {}, addHistory);
}

// --- Failures

void FirstDownloadSceneController::DisconnectHandler() {
    AskForRetry(
        "通信が切断されました",
        "データダウンロードの途中で、通信回線が切断されました。\n電波状況をご確認の上、再試行してください。",
        "再試行", "タイトルへ戻る");
}

void FirstDownloadSceneController::OpenErrorPopup() {
    AskForRetry("通信エラーが発生しました。",
                "正常にゲームデータがダウンロードできませんでした。\n再試行しますか？", "はい", "いいえ");
}

void FirstDownloadSceneController::AskForRetry(const char* title, const char* message, const char* yes,
                                               const char* no) {
    // Both answers are bound to the life of this screen, since the dialog may be answered after it
    // has gone.
    ModalObject::Popup(ModalCreatorTemplatesName::GenericMsgBoxOkCancel, title, message, yes, no,
                       engine::WhenAlive(this, [this] { ReDownload(); }),
                       engine::WhenAlive(this, [this] { ReturnSplash(); }))
        ->SetSpends(false);
}

// However it is closed: there is no going on.
void FirstDownloadSceneController::OpenIOErrorPopup() {
    const auto leave = engine::WhenAlive(this, [this] { ReturnSplash(); });
    ModalObject::Popup(ModalCreatorTemplatesName::GenericMsgBoxOk, "容量不足エラー。",
                       "容量不足エラーです\nタイトルに戻ります", "タイトルへ戻る", "", leave, leave);
}

// What has arrived already is not fetched again.
void FirstDownloadSceneController::ReDownload() {
    // The old downloads and the old routine must end before the new one starts, or both would
    // write to the same counts. The new routine skips the opening question, as the player has
    // already agreed.
    InitializeProgress();
    CancelDownloads();
    engine::Stop(downlowdRoutine);
    downlowdRoutine = Start(ProgressDownload());
}

void FirstDownloadSceneController::ReturnSplash() {
    ChangeScene(ScenePathList::Splash, false);
}
