/*
 * Plays the first download from the title or from its own scene, against a test server whose files
 * can be changed on the way. A test publishes new files or damages something, enters, answers the
 * dialogs, and then looks at the scene reached, the files on disk and the cues or images that can
 * be used. Publish writes a file together with its list entry, because the client goes by the hash
 * and size in the list. The remaining tests try the waiting screen while the server stays silent,
 * and the text for the size.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/storage/PathUtil.h"
#include "assets/AssetManager.h"
#include "assets/Bank.h"
#include "assets/Conductor.h"
#include "assets/GameResourceManager.h"
#include "assets/SoundUtil.h"
#include "assets/Storage.h"
#include "data/player/UserGameData.h"
#include "engine/base/Content.h"
#include "engine/base/Json.h"
#include "engine/base/Time.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Text.h"
#include "flow/download/FirstDownloadSceneController.h"
#include "flow/download/Jerky.h"
#include "flow/download/TipsBackscreen.h"
#include "flow/download/TipsTextData.h"
#include "play/Sight.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"
#include "tests/TempFolder.h"
#include "tests/play/Play.h"

using engine::Content;
using N7::LocalData::UserGameData;
using N7::Sound::Conductor;
using N7::Utils::PathUtil;
using pemmit::ABControl::AssetManager;
using play::FindVisible;

namespace {

// The same box asks for the download and reports lack of space or a failed connection, so Answer
// tells them apart by text.
constexpr const char* Question = "GenericMsgBoxOkCancel";

// A known player on a device without files. The server has what lies in `changes` in place of the built
// files.
struct FirstDownload : testing::Test {
    // Registers the player on the server and stores the same uuid on the device. The user code is
    // known only after Register, so saving comes last.
    FirstDownload() {
        const std::string uuid(64, 'a');
        play.server.Change([&](server::Game& game) {
            server::Player& player = game.Register(uuid, engine::Time::WallSeconds());
            player.nickname = "はるか";
            player.tutorial = 200;
            player.terms = game.settings.terms;
            UserGameData::Instance().UserCode = player.code;
        });
        UserGameData::Instance().UUID = uuid;
        UserGameData::Instance().Save();
        UserGameData::Instance().Load(true);
    }
    // The limit is shared by the whole process. Resetting it here covers a test that stops before
    // its own reset.
    ~FirstDownload() override { Storage::LeastFreeMB = least; }

    // Ends with the download scene showing and its question, if there is one, still unanswered.
    void EnterFromTitle() {
        play.Open("StartScene");
        play.Until("TapToStart");
        play.Tap("TapArea");
        play.Until("Progress");
    }
    // Opens the download scene without the title before it. When done it leads to the start scene,
    // not home.
    void OpenAlone() {
        N7::Scene::SceneTransfer::LoadSceneSingle(
            N7::Scene::ScenePathList::FirstDownload, {},
            DownloadSetting{.NextScene = N7::Scene::ScenePathList::Start}, false);
        play.Until("Progress");
    }
    // With a server that takes its time.
    void OpenAndWait() {
        // Has to be set before the scene opens, as the scene asks for this version by itself.
        // Without a reply the waiting screen stays, tips and all.
        play.server.Break("GET /resource_versions/game", {.silent = true});
        OpenAlone();
        play.Server("GET /resource_versions/game");
    }
    // Waiting until the box is gone matters when two questions follow each other under the same
    // name: the second call could otherwise read the first box.
    void Answer(const std::string& dialog, const char* text, const char* button = "ok") {
        play.UntilReachable(dialog + "/Buttons/" + button);
        play.Expect(dialog, text);
        play.Tap(dialog + "/Buttons/" + button);
        play.UntilGone(dialog);
    }

    // A new version of a listed file.
    template <class List>
    void Publish(const std::string& kind, const std::string& set, const std::string& name,
                 const std::string& bytes) {
        const std::string listFile = kind + "/" + set + ".json";
        // Starts from the list now being served, so files published earlier into the set remain. A
        // set without a list, such as a new story, begins empty.
        auto list = Content::Find(listFile) ? engine::FromJson<List>(Content::Read(listFile)) : List{};
        // A listed file gets its entry changed in place, an unlisted one is added at the end, so a
        // name never appears twice through this method.
        auto info = std::ranges::find_if(list.resources, [&](const auto& each) { return each.name == name; });
        if (info == list.resources.end())
            info = list.resources.insert(info, {.name = name});
        // Must be made from the very bytes written below. A test that wants a damaged file
        // overwrites the file afterwards and leaves the list alone.
        info->hash = PathUtil::ToMD5Hash(bytes);
        info->filesize = std::ssize(bytes);
        engine::Files::Write(changes.path / listFile, engine::ToJson(list));
        engine::Files::Write(changes.path / kind / name, bytes);
    }
    // The sound itself does not matter, as the tests look at the names of cues.
    void PublishBank(const std::string& set, const std::string& name, const std::string& cue) {
        const std::string sound = Content::Read("sounds/in_app_sound/title_call.ogg");
        Publish<N7::Download::ResourceList>("banks", set, name, N7::Sound::Bank::Pack({{cue, sound}}));
    }

    // Declared before `play`, whose options take its path. Members are built in this order and
    // destroyed in reverse, so the folder outlasts the client using it.
    TempFolder changes;
    Play play{
        play::ClientOptions{.hidden = true, .content = {changes.path, BUILT_CONTENT, "content"}, .seed = 1}};
    const std::filesystem::path tables = N7::Utils::PathUtil::ToTemporaryDirectoryPath("mdb");
    // Remembers the limit before a test raises it.
    const int64_t least = Storage::LeastFreeMB;
};

}  // namespace

TEST_F(FirstDownload, AsksFetchesAndLeadsHomeOnce) {
    PublishBank("scenario_common", "adv_test.acb", "door");
    EnterFromTitle();
    Answer(Question, "データダウンロード");
    play.Scene("HomeScene");
    EXPECT_TRUE(std::filesystem::exists(tables / "cards.db.compress"));
    EXPECT_TRUE(Conductor::IsPlayingBGM());
    N7::Sound::SoundUtil::AddCueSheet("adv_test");
    EXPECT_THAT(Conductor::CuesOf("adv_test"), testing::ElementsAre("door"));

    // Counted after the download, so the second way home may add just one request for this set.
    const int asked = play.server.Count("GET /resource_versions/scenario_common");
    play.GoHome();
    EXPECT_EQ(play.server.Count("GET /resource_versions/scenario_common"), asked + 1) << "by the title alone";
}

TEST_F(FirstDownload, WhatTheServerChangesIsSeenAndHeardAfterTheNextLogin) {
    play.FillCache();
    play.GoHome();
    const auto navigator = [] { return N7::GameResourceManager::Instance()->GetNavigatorImage(1)->name; };
    EXPECT_EQ(navigator(), "navi_001");
    const std::string built = Content::Read("bundles/ui/navi_001");

    // The bytes of navi_002 go out under the name navi_001. Afterwards the bundle holds no image
    // navi_001, so the navigator falls back to not_found, while navi_002 can be had from it.
    Publish<pemmit::ABControl::AssetBundleInfoList>("bundles", "game", "ui/navi_001",
                                                    Content::Read("bundles/ui/navi_002"));
    PublishBank("game", "system_se.acb", "bell");
    EnterFromTitle();
    Answer(Question, "データダウンロード");
    play.Scene("HomeScene");
    EXPECT_EQ(navigator(), "ui/not_found");
    EXPECT_TRUE(N7::GameResourceManager::Instance()->GetResource<engine::Sprite>("ui/navi_001", "navi_002"));
    EXPECT_THAT(Conductor::CuesOf("system_se"), testing::ElementsAre("bell"));
    // The filled cache links to the built files. An update has to replace the link, as writing
    // through it would change the built file.
    EXPECT_EQ(engine::Files::Read(BUILT_CONTENT "/bundles/ui/navi_001"), built) << "the link led there";
}

TEST_F(FirstDownload, WhatIsLostWhileTheGameRunsComesAtTheNextLogin) {
    play.FillCache();
    // Loses the list of bundles, not the bundles. Clean makes the running game forget what it had
    // loaded.
    std::filesystem::remove(PathUtil::ToTemporaryDirectoryPath("game/game_asset_bundle.json"));
    N7::GameResourceManager::Instance()->Clean();
    EnterFromTitle();
    Answer(Question, "データダウンロード");
    play.Scene("HomeScene");
    EXPECT_EQ(N7::GameResourceManager::Instance()->GetNavigatorImage(1)->name, "navi_001");

    const std::filesystem::path damaged = AssetManager::CacheFilePath("battle/character_common");
    std::filesystem::remove(damaged);  // the built one, which is linked there
    engine::Files::Write(damaged, "garbage");
    ExpectErrors("battle/character_common");
    // A bundle that cannot be read gives an empty result and a logged error, and play goes on
    // until the next login.
    EXPECT_EQ(N7::GameResourceManager::Instance()->Downloader().LoadAssetBundle("battle/character_common"),
              "");
    EnterFromTitle();
    Answer(Question, "データダウンロード");
    play.Scene("HomeScene");
    EXPECT_TRUE(std::filesystem::exists(damaged));

    const std::filesystem::path bank = N7::Download::DownloadManager::ToSoundPath("system_se.acb");
    // Empty stands for a missing bank, the other for an unreadable one. Both have no cues until
    // the next login brings the bank back.
    for (const char* bytes : {"", "garbage"}) {
        // Removed before writing, since the bank may be a link to the built one.
        std::filesystem::remove(bank);
        if (*bytes)
            engine::Files::Write(bank, bytes);
        EXPECT_THAT(Conductor::CuesOf("system_se"), testing::IsEmpty());
        EnterFromTitle();
        Answer(Question, "データダウンロード");
        play.Scene("HomeScene");
        EXPECT_THAT(Conductor::CuesOf("system_se"), testing::Not(testing::IsEmpty())) << bytes;
    }
}

TEST_F(FirstDownload, ANewDayIsStampedAfterItToo) {
    play.FillCache();
    play.GoHome();
    play.server.Change([](server::Game& game) { game.settings.loginBonuses = true; });
    play.Open("StartScene");
    // A day in seconds. The new bank then makes a download necessary on the same login that is due
    // a bonus, and the bonus must still come.
    play.Later(86400);
    PublishBank("scenario_common", "adv_test.acb", "door");
    EnterFromTitle();
    Answer(Question, "データダウンロード");
    play.Scene("LoginBonusScene");
}

TEST_F(FirstDownload, TheSecondSetFailsLikeTheFirst) {
    play.FillCache();
    PublishBank("scenario_common", "adv_test.acb", "door");
    // Keeps the version from before the download and tells whether a different one has been stored
    // since.
    const auto isSaved = [before = GameResourceVersion::GetLocalVersion("scenario_common")] {
        return !before.Equals(GameResourceVersion::GetLocalVersion("scenario_common"));
    };
    // 2^40 megabytes, more than a device has free, so the check for space must fail.
    Storage::LeastFreeMB = int64_t{1} << 40;
    EnterFromTitle();
    Answer(Question, "データダウンロード");
    Answer(Question, "空き容量が足りません", "cancel");
    play.Scene("SplashScene");
    Storage::LeastFreeMB = least;

    // Its list is no list, then its file arrives damaged, then all is well.
    engine::Files::Write(changes.path / "banks/scenario_common.json", "[");
    OpenAlone();
    play.See("通信エラーが発生しました。");
    // Publish reads the current list, so the broken one has to go first.
    std::filesystem::remove(changes.path / "banks/scenario_common.json");
    PublishBank("scenario_common", "adv_test.acb", "door");
    // The list still has the hash of the good bank, so what arrives does not match it.
    engine::Files::Write(changes.path / "banks/adv_test.acb", "damaged");
    play.Press("はい");
    play.See("通信が切断されました");
    // A version stored now would make the set count as complete, and the retry would have nothing
    // to fetch.
    EXPECT_FALSE(isSaved());
    PublishBank("scenario_common", "adv_test.acb", "door");
    play.Press("再試行");
    play.Scene("StartScene");
    EXPECT_TRUE(isSaved());
}

TEST_F(FirstDownload, AStoryHasASetOfItsOwn) {
    const std::string story = "zz999_z999_a";
    PublishBank(story, story + ".acb", "line");
    // Added before its bank exists. The cues appear after the download without adding the sheet
    // again.
    N7::Sound::SoundUtil::AddCueSheet(story);
    EXPECT_THAT(Conductor::CuesOf(story), testing::IsEmpty());

    auto& files = engine::CreateNode("Story").Add<N7::Download::DownloadManager>();
    files.Setup(story);
    bool isComplete = false;
    const auto fetch = [&](int) { files.ExecuteDownload({}, {}, [&] { isComplete = true; }, {}, {}); };
    // The chain runs from comparing versions to checking the list to fetching, and the last step
    // sets the flag that the wait below looks at.
    GameResourceVersion::ProgressDownload(
        story,
        [&](const auto& local, const auto& server) { files.ResourceListCheck(local, server, fetch, {}); },
        {});
    play.Until([&] { return isComplete; });
    EXPECT_THAT(Conductor::CuesOf(story), testing::ElementsAre("line"));
}

TEST_F(FirstDownload, EveryFailureHasAWayOut) {
    EnterFromTitle();
    play.Until(Question);
    // Raised while the question is open; the shortage is reported after the answer.
    Storage::LeastFreeMB = int64_t{1} << 40;
    Answer(Question, "データダウンロード");
    Answer(Question, "空き容量が足りません", "cancel");
    play.Until("Panels/Studio");

    // Nothing was taken for complete. The second try works.
    Storage::LeastFreeMB = least;
    // One failed reply. After the error box the scene still has to finish, with the tables on
    // disk.
    play.server.Break("GET /resource_versions/game", {.status = 500, .times = 1});
    OpenAlone();
    Answer(Question, "通信エラーが発生しました。");
    play.Until("TapToStart");
    EXPECT_TRUE(std::filesystem::exists(tables / "cards.db.compress"));
}

TEST_F(FirstDownload, TablesThatCannotBeWrittenAreMentioned) {
    // A plain file takes the place of the tables' folder, so nothing can be created inside it.
    engine::Files::Write(tables, "in the way");
    ExpectErrors("mdb");
    EnterFromTitle();
    Answer(Question, "データダウンロード");
    Answer("GenericMsgBoxOk", "容量不足エラー。");
    play.Scene("SplashScene");
}

TEST_F(FirstDownload, TheStrayEatsWhatItWalksInto) {
    OpenAndWait();
    const engine::Ref<engine::Node> message = FindVisible("Tips/tipBS#1/Message");
    const auto* stray = FindVisible("Stray")->Get<DownloadOmbrelController>();
    EXPECT_EQ(message->Children().size(), 4u);
    for (int snack = 0; snack < 3; ++snack) {
        // The reference turns null when the piece is eaten, which is what ends the repeated taps.
        const engine::Ref<engine::Node> piece = message->Children().front();
        const auto lure = [&] {
            // Worked out anew for each tap, with y turned around for a screen 1080 high.
            const engine::Vec2 point = engine::LocalToScreen(*piece, {});
            play.Tap(point.x, 1080 - point.y);
        };
        play.Repeat(
            lure, [&] { return !piece; }, 15);
    }
    play.Until([] { return FindVisible("Stray/Figure/Belly")->Scale().y > 0.7f; }, 3);
    EXPECT_EQ(stray->Level(), 2);
}

TEST_F(FirstDownload, TipsGoAroundAndAround) {
    OpenAndWait();
    play.Expect("Tips/tipBS#1/Name", "灯野 ミオリ");
    const auto* tips = FindVisible("Tips")->Get<TipsBackscreenManager>();
    const engine::Ref<TipsBackscreenController> first = tips->topSlide, last = tips->nextSlide;
    // Makes the waiting slide the last of the round, so the one created after it has to begin
    // again at 1.
    last->characterID = TipsBackscreenManager::SLIDE_SIZE;
    play.Wait(32);  // the first slide's time is over
    EXPECT_FALSE(first);
    // The waiting slide becomes the top one and moves to the origin, and a new slide waits behind
    // it.
    EXPECT_EQ(tips->topSlide, last);
    EXPECT_EQ(last->node->At(), engine::Vec2());
    EXPECT_EQ(tips->nextSlide->node->name, "tipBS#1");
    play.Expect("Tips/tipBS#1/Name", "灯野 ミオリ");
}

TEST(FirstDownloadSize, IsCutOffAfterHundredths) {
    // Megabytes of 1048576 bytes, cut and not rounded: one byte short of a megabyte is 0.99, and
    // 12939428 bytes give 12.34. Nothing at all still shows as 0.01, and whole numbers have no
    // decimals.
    const std::pair<int64_t, const char*> sizes[] = {
        {0, "0.01"}, {1048575, "0.99"}, {10485760, "10"}, {12939428, "12.34"}, {int64_t{3} << 30, "3072"}};
    for (const auto& [bytes, text] : sizes)
        EXPECT_EQ(FirstDownloadSceneController::SizeText(bytes), text);
}
