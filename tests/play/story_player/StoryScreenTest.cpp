/*
 * Follows a story from the question before its download through fetching and playing to the scene
 * after it, with failures on the way. The fixture publishes three short stories, each a bundle and
 * a sound bank with their lists, in a temporary content folder and then brings the player home.
 * Open hands a setting to the download scene, and UntilPlaying waits until the story runs. Tests
 * break calls, remove files or raise the space limit, and then check which scene, files and cue
 * sheets are left.
 */
#include <gmock/gmock.h>

#include "app/device/Device.h"
#include "app/storage/PathUtil.h"
#include "assets/AssetManager.h"
#include "assets/Bank.h"
#include "assets/Conductor.h"
#include "assets/DownloadManager.h"
#include "assets/IADVData.h"
#include "assets/Storage.h"
#include "data/master/MasterDataStore.h"
#include "engine/base/Content.h"
#include "engine/base/Json.h"
#include "scenario/files/ScenarioPrivateResourceManager.h"
#include "scenario/player/ScenarioController.h"
#include "scenario/player/StoriesForLater.h"
#include "screens/BackKeyManager.h"
#include "screens/ScenePathList.h"
#include "screens/SceneRootController.h"
#include "screens/SceneTransfer.h"
#include "server/Items.h"
#include "tests/TempFolder.h"
#include "tests/play/Play.h"
#include "tests/play/story_player/Packed.h"
#include "ui/tutorial/TutorialRootController.h"

using N7::Download::DownloadManager;
using N7::Scene::ScenePathList;
using N7::Scene::SceneTransfer;
using N7::Sound::Conductor;
using N7::Tutorial::TutorialRootController;
using N7::Utils::PathUtil;

namespace {

const std::string First = "zz001_z001_a", Second = "zz001_z002_a", Third = "zz001_z003_a";

// A player at home, and a server that has three short stories.
struct StoryScreen : testing::Test {
    StoryScreen() {
        const std::string sound = engine::Content::Read("sounds/in_app_sound/title_call.ogg");
        for (const std::string& id : {First, Second, Third}) {
            Publish<pemmit::ABControl::AssetBundleInfoList>("bundles", id, "scenario/" + id,
                                                            Packed({{id + "_script.txt", "wait\t2\nend\n"}}));
            Publish<N7::Download::ResourceList>("banks", id, id + ".acb",
                                                N7::Sound::Bank::Pack({{"vo_01_001", sound}}));
        }
        play.Settle();
        play.GoHome();
    }
    // The limit is static and one test raises it; restoring it here helps the next test even if
    // that one stops early.
    ~StoryScreen() override { Storage::LeastFreeMB = least; }

    template <class List>
    void Publish(const std::string& kind, const std::string& set, const std::string& name,
                 const std::string& bytes) {
        List list;
        // Hash and size come from the very bytes that are written below, so list and file agree.
        list.resources.push_back(
            {.name = name, .hash = PathUtil::ToMD5Hash(bytes), .filesize = std::ssize(bytes)});
        engine::Files::Write(changes.path / kind / (set + ".json"), engine::ToJson(list));
        engine::Files::Write(changes.path / kind / name, bytes);
    }
    void Open(std::any setting) {
        SceneTransfer::LoadSceneSingle(ScenePathList::ScenarioDownload, {}, std::move(setting), false);
        play.Scene("ScenarioViewScene");
    }
    void OpenFirst(std::string next = {}) {
        Open(DownloadSetting{
            .NextScene = std::move(next), .PrevScene = ScenePathList::Menu, .ScenarioID = First});
    }
    // The cue sheet bears the story's id, so the previous story of a chain is not taken for the
    // one awaited.
    void UntilPlaying(const std::string& id) {
        play.Until([&] {
            return engine::Find<pemmit::Scenario::ScenarioController>() && Conductor::HasCueSheet(id);
        });
    }
    static std::shared_ptr<IADVData> Book(int64_t id, const std::string& file, bool watched) {
        auto row = std::make_shared<N7::Data::MasterAdventureData>();
        row->file_id = file;
        // This label, such as 第2話 for id 2, is what the chain's question shows.
        row->label = "第" + std::to_string(id) + "話";
        row->display_name = "つづき";
        return std::make_shared<IADVData>(IADVData{row, id, watched});
    }
    static bool IsBackKeyBlocked() { return N7::Utils::BackKeyManager::Instance()->IsBlocked(); }

    // Declared before `play`, which reads its content from this folder: it is built first and
    // removed last.
    TempFolder changes;
    Play play{
        play::ClientOptions{.hidden = true, .content = {changes.path, BUILT_CONTENT, "content"}, .seed = 1}};
    const int64_t least = Storage::LeastFreeMB;
};

}  // namespace

TEST_F(StoryScreen, AsksOnceFetchesPlaysAndGoesOn) {
    OpenFirst();
    play.See("※容量の目安：");
    // The back key does not answer the question, whose button can still be pressed afterwards.
    play.Back();
    play.UntilCalm();
    play.Press("あとで観る");
    play.Scene("MenuScene");
    EXPECT_FALSE(IsBackKeyBlocked());
    // Nothing is fetched for a story that is put off.
    EXPECT_FALSE(std::filesystem::exists(DownloadManager::ToSoundPath(First + ".acb")));

    OpenFirst();
    play.Press("OK");
    UntilPlaying(First);
    EXPECT_THAT(Conductor::CuesOf(First), testing::ElementsAre("vo_01_001"));
    EXPECT_THAT(Conductor::CuesOf("adv_bgm"), testing::Contains("bgm_adv_01"));
    play.UntilGone("Header/Window");
    // No next scene was named, so the story leads home.
    play.Scene("HomeScene");
    play.Until("Header/Window");
    EXPECT_FALSE(Conductor::HasCueSheet(First) || Conductor::HasCueSheet("adv_bgm") || IsBackKeyBlocked());

    // The story is on the device by now, so it plays without the question.
    OpenFirst(ScenePathList::Menu);
    UntilPlaying(First);
    play.Scene("MenuScene");
}

TEST_F(StoryScreen, TheTitleRemovesAStoryEvenOneThatWasLeftHalfWay) {
    OpenFirst();
    play.Press("OK");
    UntilPlaying(First);
    // Leaves while the story is still playing, so that its files are removed although it never
    // reached its end.
    SceneTransfer::LoadSceneSingle(ScenePathList::Start);
    play.Scene("StartScene");
    EXPECT_FALSE(Conductor::HasCueSheet(First));
    EXPECT_FALSE(std::filesystem::exists(DownloadManager::ToSoundPath(First + ".acb")));
    // Music that all stories share stays.
    EXPECT_TRUE(std::filesystem::exists(DownloadManager::ToSoundPath("adv_bgm.acb")));

    play.GoHome();
    OpenFirst();
    // After the removal the question comes again and the story can be fetched anew.
    play.Press("OK");
    UntilPlaying(First);
}

TEST_F(StoryScreen, DeletingTheStoriesVoicesSparesTheSharedSounds) {
    const std::string voices = DownloadManager::ToSoundPath(First + ".acb");
    // Nothing plays this file, so any bytes will do.
    engine::Files::Write(voices, "bank");
    N7::ScenarioPrivateResourceManager::DeleteResource();
    EXPECT_FALSE(std::filesystem::exists(voices));
    EXPECT_TRUE(std::filesystem::exists(DownloadManager::ToSoundPath("adv_bgm.acb")));
}

TEST_F(StoryScreen, AChainAsksBeforeEachStoryAndReportsTheUnwatched) {
    play.server.Change([](server::Game& game) {
        // The player holds books 2 and 4, but not 3 or 5.
        game.players.begin()->second.items[N7::Data::ItemCategory::AdventureBook] = {{2, 1}, {4, 1}};
    });
    const auto unwatched = Book(2, Second, false);
    // Four books follow the first story. Book 3 has been watched already, and books 4 and 5 use
    // the files of stories that come earlier in the chain.
    Open(DownloadSetting{
        .NextScene = ScenePathList::StoryAlbum,
        .PrevScene = ScenePathList::Menu,
        .ScenarioID = First,
        .NextScenarios = {unwatched, Book(3, Third, true), Book(4, First, false), Book(5, Second, false)}});
    // The download is agreed to once; after that each book is only asked about by its label.
    play.Press("OK");
    for (const auto& [label, id] : {std::pair{"第2話", Second}, {"第3話", Third}, {"第4話", First}}) {
        play.See(label);
        play.Press("再生する");
        UntilPlaying(id);
    }
    // Declining book 5 leads to the previous scene, not to the album that would follow the whole
    // chain.
    play.Press("やめとく");
    play.Scene("MenuScene");
    // The chain marks the very object it was given.
    EXPECT_TRUE(unwatched->watched);
    EXPECT_EQ(play.server.Count("PUT /my/adventure_books/2"), 1);
    EXPECT_EQ(play.server.Count("PUT /my/adventure_books/3"), 0);
    EXPECT_EQ(play.server.Count("PUT /my/adventure_books/4"), 1);
    EXPECT_EQ(play.server.Count("PUT /my/adventure_books/5"), 0) << "it has not begun";
}

TEST_F(StoryScreen, EveryFailureOffersAnotherTryAndAWayOut) {
    // Fails only once, so that the next try can get through.
    play.server.Break("GET /resource_versions/scenario/" + First, {.status = 500, .times = 1});
    OpenFirst();
    play.See("正常にシナリオデータがダウンロードできませんでした。");
    play.Press("はい");

    // Over a million million megabytes, which no device has free.
    Storage::LeastFreeMB = int64_t{1} << 40;
    play.Press("OK");
    play.See("空き容量が足りない");
    Storage::LeastFreeMB = least;
    play.Press("再試行");

    // The list still names the bank, but its file is gone, so the download breaks off midway.
    std::filesystem::remove(changes.path / "banks" / (First + ".acb"));
    play.Press("OK");
    play.See("通信が切断されました");
    play.Press("シナリオスキップ");
    play.Scene("HomeScene");
    // A skipped story goes on the list for later.
    EXPECT_TRUE(StoriesForLater::Has(First)) << "nobody has seen it yet";

    // No story has this id, so there is only the way back.
    Open(DownloadSetting{.PrevScene = ScenePathList::Menu, .ScenarioID = "zz404_z404_a"});
    play.See("シナリオデータを読み込めませんでした。");
    play.Press("戻る");
    play.Scene("MenuScene");

    // A file that all stories share is missing: this story's own files arrive, yet it cannot be
    // played.
    std::filesystem::remove(pemmit::ABControl::AssetManager::CacheFilePath("scenario_common/func"));
    Open(DownloadSetting{.PrevScene = ScenePathList::Menu, .ScenarioID = Second});
    play.Press("OK");
    play.See("シナリオデータを読み込めませんでした。");
    play.Press("戻る");
    play.Scene("MenuScene");
}

TEST_F(StoryScreen, ATuteeIsNotAskedAndReachesTheBattleWhateverTheServerSays) {
    play.server.Change([](server::Game& game) {
        game.settings.tutorial = true;
        game.players.begin()->second.tutorial = 300;
    });
    // The client learns from the server that it is in the tutorial, which has to be known before
    // the story opens.
    TutorialRootController::Instance()->ProcessGetState([](const auto&) {}, {}, {});
    play.Until([] { return TutorialRootController::Tutee(); });
    // The report of progress is answered late and with a failure, and the tutorial has to go on
    // regardless.
    play.server.Break("PUT /my/tutorial_progress", {.delay = 5, .status = 500});
    Open(N7::Tutorial::TutorialSendData{ScenePathList::ScenarioDownload,
                                        DownloadSetting{.ScenarioID = First}});
    // No button was pressed: in the tutorial the download starts by itself.
    UntilPlaying(First);
    play.Server("PUT /my/tutorial_progress");
    play.See("旅のしたく中");
    play.Until("Dusk");
    play.Scene("BattleMainScene");
    EXPECT_EQ(TutorialRootController::CurrentState(), N7::Tutorial::TutorialState::Battle);
}
