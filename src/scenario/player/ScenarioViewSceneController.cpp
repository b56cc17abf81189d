/*
 * Fetches a story's files, plays it and leads on to the next story or scene. SetSettingData begins
 * a chain of callbacks that compares versions, downloads what is lacking, loads the bundle and
 * ends in ShowScenario; dialogs step in where the reader has to choose or a step fails.
 * ScenarioEndCallback releases the files and goes on to a battle in the tutorial, otherwise to a
 * scene or back to SetSettingData with the next ID. downloadSetting holds the current ID
 * throughout, and isPlaying tells OnDestroy whether a story still has to be released.
 */
#include "scenario/player/ScenarioViewSceneController.h"

#include "app/storage/PathUtil.h"
#include "app/text/Format.h"
#include "assets/Conductor.h"
#include "assets/IADVData.h"
#include "assets/SoundUtil.h"
#include "data/api/Album.h"
#include "data/api/Ask.h"
#include "data/player/DataStore.h"
#include "engine/base/Log.h"
#include "engine/draw/Canvas.h"
#include "engine/motion/Animator.h"
#include "scenario/files/DataLoader.h"
#include "scenario/files/N7DataLoader.h"
#include "scenario/files/ScenarioCommonResourceManager.h"
#include "scenario/files/ScenarioPrivateResourceManager.h"
#include "scenario/player/GameAudioManager.h"
#include "scenario/player/ScenarioConfig.h"
#include "scenario/player/ScenarioLoader.h"
#include "scenario/player/StoriesForLater.h"
#include "screens/Handed.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"
#include "ui/bars/HeaderManager.h"
#include "ui/dialogs/ModalController.h"
#include "ui/dialogs/ModalCreatorTemplatesName.h"
#include "ui/dialogs/ModalObject.h"
#include "ui/figures/EffectCreator.h"
#include "ui/tutorial/TutorialRootController.h"

using N7::ScenarioPrivateResourceManager;
using N7::Download::DownloadManager;
using N7::Entities::AlbumListEntity;
using N7::Entities::AlbumReadEntity;
using N7::Scene::ScenePathList;
using N7::Sound::Conductor;
using N7::Tutorial::TutorialRootController;
using pemmit::Scenario::ScenarioConfig;

COMPONENT(ScenarioViewSceneController)

namespace {

constexpr const char* BattleCurtain = "Effects/Prefabs/Edit_Screen_Transition_001";
constexpr double PauseAfterStory = 1;
constexpr int SilenceOfMenus = 500;  // milliseconds

ScenarioPrivateResourceManager& OwnFiles() {
    return *ScenarioPrivateResourceManager::Instance();
}

// ShowScenario adds these sheets and ReleaseScenario removes them by the same ID, so the ID may
// change only after the release.
std::array<std::string, 3> SheetsOf(const std::string& scenarioID) {
    return {"adv_bgm", "adv_se", scenarioID};
}

// Finds the reader's own entry for a story by its master ID. The book's ID stays 0 if the request
// fails or the album lacks the story.
engine::Routine LookUp(std::shared_ptr<IADVData> book) {
    const auto album = co_await Ask<AlbumListEntity>().Quietly().Try();
    if (!album)
        co_return;
    for (const auto& [key, own] : album->adventure_books)
        if (own.master_id == book->masterData->id)
            book->id = own.id;
}

// When it fails the story stays new.
engine::Routine Report(std::shared_ptr<IADVData> book) {
    if (book->id == 0)
        co_await LookUp(book);
    // Still unknown after the search: there is no entry to report on.
    if (book->id == 0)
        co_return;
    if (co_await AskPut<AlbumReadEntity>(AlbumReadEntity::Request{book->id}).Quietly().Try())
        book->watched = true;
}

// Callers name scenes with or without their ending.
bool IsScene(const std::string& path, const char* scene) {
    // With "A.scene" as `scene`, both "A" and "A.scene" match.
    return path == scene || path + ".scene" == scene;
}

DownloadSetting SettingIn(const std::any& data) {
    // No data at all means the opening story, while data of another type gives a default setting.
    if (!data.has_value())
        return {.ScenarioID = ScenarioViewSceneController::Opening};
    const auto* setting = N7::Scene::Handed<DownloadSetting>(data);
    return setting ? *setting : DownloadSetting{};
}

}  // namespace

void ScenarioViewSceneController::OnCreate() {
    ScenarioConfig& config = *ScenarioConfig::Instance();
    config.detaultNameFont = "FOT-HummingStd-M";
    config.detaultMessageFont = "FOT-SeuratPro-M";
    config.messageLineSpacing = 0.8f;
    config.lipsync = true;
    // Held until CloseScenarioViewScene, which Leave calls before it changes the scene.
    backKeyLock.emplace();
    ModalController::Instance()->IsCompleteBlockBackKeyNoChange = true;
}

// The screen has its own camera and input; the header comes back with the next screen that has one.
void ScenarioViewSceneController::OnLoaded(const std::any& data) {
    if (HeaderManager* header = HeaderManager::Instance())
        header->Show(false);
    // The config outlasts the visit, so the modes are reset on arrival. Further stories of the
    // same visit come through CheckNext instead and keep the mode the reader chose.
    ScenarioConfig::Instance()->auto_ = ScenarioConfig::Instance()->dorama = false;
    downloadSetting = SettingIn(data);
    SetSettingData();
}

// An error may lead to the title from anywhere in the visit.
void ScenarioViewSceneController::OnDestroy() {
    // OwnFiles dereferences the instance without asking, so nothing below may run without one.
    if (!ScenarioPrivateResourceManager::Initialized() || !ScenarioPrivateResourceManager::Instance())
        return;
    OwnFiles().downloader().Cancel();
    // True only for a story left half way; ScenarioEndCallback has already released one that
    // ended. The sounds stop before their sheets go.
    if (isPlaying) {
        if (const auto audio = N7::Scenario::AudioManager::Instance())
            audio->Cleanup();
        ReleaseScenario();
    }
    UnloadResource();
}

// --- The story's files

void ScenarioViewSceneController::SetSettingData() {
    // The ID becomes part of file and bundle names, so an unfit one is turned away before anything
    // is noted or requested.
    if (!N7::Utils::PathUtil::IsSafeName(downloadSetting.ScenarioID))
        return LoadErrorDialog();
    // ShowScenario takes the story off the list again, so one given up before it plays stays
    // there. A story without a book is noted too.
    if (!Book() || !Book()->watched)  // whoever reads a story again does not make it new by that
        StoriesForLater::Add(downloadSetting.ScenarioID);
    loading->SetActive(true);
    OwnFiles().Initialize(downloadSetting.ScenarioID);
    CheckVersion();
}

void ScenarioViewSceneController::CheckVersion() {
    GameResourceVersion::ProgressDownload(
        ScenarioPrivateResourceManager::BundleOf(downloadSetting.ScenarioID),
        engine::WhenAlive(
            this, [this](const Version& local, const Version& server) { VersionCheckEnd(local, server); }),
        engine::WhenAlive(this, [this](const ErrorInfo& error) { OnCallFailed(error); }));
}

void ScenarioViewSceneController::VersionCheckEnd(const Version& local, const Version& server) {
    // Equal versions mean there is nothing to list or fetch, so the questions of ListCheckEnd are
    // skipped as well.
    if (local.Equals(server))
        return DownloadComplete();
    OwnFiles().ResourceListCheck(
        local, server, [this](int dlNum) { ListCheckEnd(dlNum); },
        [this](const ErrorInfo&) { ListErrorDialog(); });
}

void ScenarioViewSceneController::ListCheckEnd(int dlNum) {
    // With nothing to fetch, a first story starts at once and a following one asks first.
    // Otherwise the tutorial downloads without a question, a following story asks once for both
    // playing and loading, and a first story asks about the download alone.
    if (dlNum < 1)
        nextScenarioData ? NextScenarioPlayDialog(&ScenarioViewSceneController::DownloadComplete)
                         : DownloadComplete();
    else if (TutorialRootController::Tutee())
        ExecuteDownload();
    else if (nextScenarioData)
        NextScenarioPlayDialog(&ScenarioViewSceneController::ExecuteDownload);
    else
        DownloadDialog();
}

// In MB, cut to two decimals.
float ScenarioViewSceneController::CalcDownloadSize() const {
    // Multiplied before the division, as whole numbers would lose the decimals: 1600000 bytes give
    // 160000000 / 1048576 = 152, which is 1.52 MB.
    const int64_t hundredths = OwnFiles().GetDownloadSize() * 100 / (1 << 20);
    return static_cast<float>(hundredths) / 100;
}

void ScenarioViewSceneController::DownloadDialog() {
    const std::string text = Format(
        "データのダウンロードを開始します\n"
        "<size=27>※Wi-Fi環境でのダウンロードを推奨いたします\n※容量の目安：{0}MB\n</size>"
        "<size=27>※ストーリーはストーリーアルバムからいつでも観ることができます</size>",
        CalcDownloadSize());
    Choose("シナリオデータダウンロード", text, "OK", &ScenarioViewSceneController::ExecuteDownload,
           "あとで観る", &ScenarioViewSceneController::ReturnPrevScene);
}

void ScenarioViewSceneController::NextScenarioPlayDialog(Step callBack) {
    const float size = CalcDownloadSize();
    // The line about the size is left out at 0, which also covers less than 0.01 MB, that is up to
    // 10485 bytes.
    const std::string text =
        Format("{0}\n\n<size=34>次のストーリーを続けて再生しますか</size>{1}", nextScenarioData->title(),
               size > 0 ? Format("\n※容量の目安：{0}MB", size) : "");
    Choose(nextScenarioData->label(), text, "再生する", callBack, "やめとく",
           &ScenarioViewSceneController::ReturnPrevScene);
}

void ScenarioViewSceneController::ExecuteDownload() {
    OwnFiles().ExecuteDownload({}, {}, Later(&ScenarioViewSceneController::DownloadComplete),
                               Later(&ScenarioViewSceneController::DisconnectHandler),
                               Later(&ScenarioViewSceneController::StorageErrorDialog));
}

void ScenarioViewSceneController::DownloadComplete() {
    try {
        // The manifest goes first: if it can't be written, the version isn't recorded either, and
        // the reader gets the dialog about storage.
        OwnFiles().SaveAssetBundleManifest();
        OwnFiles().SaveVersionInfo(true);
    } catch (const std::filesystem::filesystem_error& error) {
        engine::LogError(error.what());
        return StorageErrorDialog();
    }
    OwnFiles().LoadAssetBundleAsync(ScenarioPrivateResourceManager::BundleOf(downloadSetting.ScenarioID),
                                    engine::WhenAlive(this, [this](const std::string& loaded) {
                                        // An empty name means that the story's bundle did not
                                        // load. The common functions are needed as well, so
                                        // without either of them no story is started.
                                        const bool isWhole =
                                            !loaded.empty() &&
                                            N7::ScenarioCommonResourceManager::Instance()->HasFunctions();
                                        isWhole ? ShowScenario() : LoadErrorDialog();
                                    }));
}

// --- The story

void ScenarioViewSceneController::ShowScenario() {
    UnloadResource();
    // The sheets have to be there before the script plays its first sound.
    for (const std::string& sheet : SheetsOf(downloadSetting.ScenarioID))
        Conductor::AddCueSheet(DownloadManager::ToSoundPath(sheet + ".acb"), "", sheet);
    // Set before the story starts, so that OnDestroy releases sheets and bundles from here on.
    isPlaying = true;
    StoriesForLater::Remove(downloadSetting.ScenarioID);
    SendWatchedAdv();
    Conductor::StopBGM(SilenceOfMenus);  // a story without music begins in silence
    // The word with which the story ended is dropped: a skipped story goes on just like one seen
    // to its end.
    pemmit::Scenario::ScenarioLoader::ShowScenario(
        OwnFiles().GetScenarioText(downloadSetting.ScenarioID), nullptr,
        Later(&ScenarioViewSceneController::ScenarioInitCallback),
        engine::WhenAlive(this, [this](const std::string&) { ScenarioEndCallback(); }),
        N7::Scenario::AudioManager::Instance().get(), std::make_shared<N7::Scenario::N7DataLoader>());
}

// The album's stories and the map's memories count as read from their beginning on.
void ScenarioViewSceneController::SendWatchedAdv() const {
    // The report holds its own share of the book and uses nothing of this screen.
    if (Book() && !Book()->watched)
        RunOn(Report(Book()));
}

void ScenarioViewSceneController::ScenarioInitCallback() {
    // Called at the script's word init_end; until then the mark covers the preparations.
    loading->SetActive(false);
}

void ScenarioViewSceneController::ScenarioEndCallback() {
    // Comes before any next step, because it needs the ID of the story that has just ended.
    ReleaseScenario();
    if (!TutorialRootController::Tutee())
        return engine::After(PauseAfterStory, this, [this] { GoOn(); });
    // Shown again while the server is asked to move the tutorial on.
    loading->SetActive(true);
    // A server without a tutorial says so only now when the report of the name was lost.
    const auto toBattle = engine::WhenAlive(this, [this](const auto&) {
        if (TutorialRootController::Tutee())
            ChangeToBattle();
        else
            N7::Scene::SceneTransfer::LoadSceneSingle(N7::Scene::ScenePathList::Start);
    });
    // One handler serves all three outcomes, since it goes by the present state of the tutorial
    // and not by the answer.
    TutorialRootController::Instance()->ProcessUpdateState(N7::Tutorial::TutorialState::Battle, toBattle,
                                                           toBattle, toBattle);
}

void ScenarioViewSceneController::ReleaseScenario() {
    isPlaying = false;
    // The cache is cleared before the bundles are unloaded, so that it doesn't outlive what was
    // loaded from them.
    pemmit::Scenario::Common::DataLoader::ClearCache();
    N7::ScenarioCommonResourceManager::Instance()->UnloadAllAssetBundles();
    OwnFiles().UnloadAllAssetBundles();
    for (const std::string& sheet : SheetsOf(downloadSetting.ScenarioID))
        Conductor::RemoveCueSheet(sheet);
}

// --- After it

void ScenarioViewSceneController::GoOn() {
    // Following stories are played only on a visit that leads to the story album.
    if (IsScene(downloadSetting.NextScene, ScenePathList::StoryAlbum))
        CheckNext();
    else
        GotoNextScene();
}

void ScenarioViewSceneController::CheckNext() {
    // The index moves on with each story taken, so none is offered twice: with two entries, 0 and
    // 1 are taken, and at 2 the visit ends in NextScene.
    if (nextScenarioIndex >= downloadSetting.NextScenarios.size())
        return GotoNextScene();
    // Once set, this makes ListCheckEnd ask with the story's title instead of the plain download
    // dialog.
    nextScenarioData = downloadSetting.NextScenarios[nextScenarioIndex++];
    downloadSetting.ScenarioID = nextScenarioData->file_id();
    SetSettingData();
}

void ScenarioViewSceneController::ChangeToBattle() {
    N7::Data::DataStore::UpdateWithBattleResult();
    if (HeaderManager* header = HeaderManager::Instance())
        header->ChangeToBattle(true);
    Start(BattleTransition());
}

engine::Routine ScenarioViewSceneController::BattleTransition() {
    const engine::Ref<engine::Animator> curtain =
        N7::EffectCreator::Create(BattleCurtain)->Get<engine::Animator>();
    // A curtain that has disappeared counts as finished; otherwise the wait would have no end.
    co_await engine::Until([&] { return !curtain || curtain->IsOver(); });
    // Not through GoTo, which would send the battle scene back to ChangeToBattle and start a
    // second curtain.
    Leave(ScenePathList::BattlePrepare);
}

void ScenarioViewSceneController::GotoNextScene() {
    GoTo(downloadSetting.NextScene);
}

void ScenarioViewSceneController::ReturnPrevScene() {
    GoTo(downloadSetting.PrevScene);
}

// A battle needs its preparations also when the story before it was not seen. Of the menus not all begin
// their music by themselves.
void ScenarioViewSceneController::GoTo(const std::string& scene) {
    if (IsScene(scene, ScenePathList::BattlePrepare))
        return ChangeToBattle();
    N7::Sound::SoundUtil::PlayHomeBGM();
    Leave(scene);
}

void ScenarioViewSceneController::Leave(const std::string& scene) {
    CloseScenarioViewScene();
    // A setting that names no scene leads home.
    N7::Scene::SceneTransfer::LoadSceneSingle(scene.empty() ? ScenePathList::Home : scene, {}, {}, false);
}

void ScenarioViewSceneController::CloseScenarioViewScene() {
    backKeyLock.reset();
    ModalController::Instance()->IsCompleteBlockBackKeyNoChange = false;
}

// --- Failures. The back key is blocked, so each offers a way on and a way out.

// Maintenance, updates and lost accounts have dialogs that lead away. The general one can just be closed.
void ScenarioViewSceneController::OnCallFailed(const ErrorInfo& error) {
    if (error.errorCode.starts_with("S") || error.errorCode == "A1321")
        ApiErrorCallback(error);
    else
        ListErrorDialog();
}

void ScenarioViewSceneController::ListErrorDialog() {
    // Only the check is repeated, since the files were already initialized for this ID. The other
    // dialogs start over from SetSettingData.
    Choose("通信エラーが発生しました。",
           "正常にシナリオデータがダウンロードできませんでした。\n再試行しますか？", "はい",
           &ScenarioViewSceneController::CheckVersion, "いいえ",
           &ScenarioViewSceneController::ReturnPrevScene);
}

void ScenarioViewSceneController::DisconnectHandler() {
    // The way out leads forward to NextScene, so the story is skipped; the other dialogs here
    // return to PrevScene.
    Choose(
        "通信が切断されました",
        "データダウンロードの途中で、通信回線が切断されました。\n電波状況をご確認の上、再試行してください。",
        "再試行", &ScenarioViewSceneController::SetSettingData, "シナリオスキップ",
        &ScenarioViewSceneController::GotoNextScene);
}

void ScenarioViewSceneController::StorageErrorDialog() {
    Choose("容量不足エラー", "端末の空き容量が足りないため、\nシナリオデータを保存できませんでした。",
           "再試行", &ScenarioViewSceneController::SetSettingData, "戻る",
           &ScenarioViewSceneController::ReturnPrevScene);
}

void ScenarioViewSceneController::LoadErrorDialog() {
    Choose("読み込みエラー", "シナリオデータを読み込めませんでした。", "再試行",
           &ScenarioViewSceneController::SetSettingData, "戻る",
           &ScenarioViewSceneController::ReturnPrevScene);
}

void ScenarioViewSceneController::Choose(const std::string& title, const std::string& text, const char* yes,
                                         Step onYes, const char* no, Step onNo) {
    ModalObject::Popup(ModalCreatorTemplatesName::GenericMsgBoxOkCancel, title, text, yes, no, Later(onYes),
                       Later(onNo))
        ->SetSpends(false);
}

// Binds a step to this screen's lifetime: dialogs, downloads and the story may answer after the
// screen is gone, and the step must not run on it then.
std::function<void()> ScenarioViewSceneController::Later(Step step) {
    return engine::WhenAlive(this, [this, step] { (this->*step)(); });
}
