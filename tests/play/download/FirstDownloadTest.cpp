#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/storage/PathUtil.h"
#include "assets/DownloadAgent.h"
#include "assets/QuietUpdate.h"
#include "data/player/UserGameData.h"
#include "engine/base/Time.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Text.h"
#include "flow/download/FirstDownloadSceneController.h"
#include "flow/download/Jerky.h"
#include "flow/download/TipsBackscreen.h"
#include "flow/download/TipsTextData.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"
#include "tests/play/Play.h"

using engine::FindNode;
using N7::LocalData::UserGameData;

namespace {

constexpr const char* Question = "/Dialogs/Shade/GenericMsgBoxOkCancel";
constexpr const char* Notice = "/Dialogs/Shade/GenericMsgBoxOk";

// A player whose tables are gone, and for whom every download is a large one.
struct FirstDownload : testing::Test {
    FirstDownload() {
        QuietUpdate::MostBytes = 0;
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
        std::filesystem::remove_all(tables);
    }
    ~FirstDownload() override {
        QuietUpdate::MostBytes = most;
        Storage::LeastFreeMB = least;
    }

    void EnterFromTitle() {
        play.Open("StartScene");
        play.Until("/Canvas/TapToStart");
        play.Tap("/Canvas/TapArea");
        play.Until("/Canvas/Progress");
    }
    void OpenAlone() {
        N7::Scene::SceneTransfer::LoadSceneSingle(
            N7::Scene::ScenePathList::FirstDownload, {},
            DownloadSetting{.NextScene = N7::Scene::ScenePathList::Start}, false);
        play.Until("/Canvas/Progress");
    }
    // With a server that takes its time.
    void OpenAndWait() {
        play.server.Break("GET /resource_versions/game", {.silent = true});
        OpenAlone();
        play.Wait(0.1);
    }
    void Answer(const std::string& dialog, const char* text, const char* button = "ok") {
        play.Until(dialog);
        play.Wait(0.5);
        play.Expect(dialog, text);
        play.Tap(dialog + "/Buttons/" + button);
        play.Until([&] { return !FindNode(dialog); });
    }

    Play play;
    const std::filesystem::path tables = N7::Utils::PathUtil::ToTemporaryDirectoryPath("mdb");
    const int64_t most = QuietUpdate::MostBytes, least = Storage::LeastFreeMB;
};

}  // namespace

TEST_F(FirstDownload, AsksFetchesAndLeadsHome) {
    EnterFromTitle();
    Answer(Question, "データダウンロード");
    play.Until("/Canvas/Bubble");
    play.Expect("/Canvas/Plate", "はるか");
    EXPECT_TRUE(std::filesystem::exists(tables / "cards.db.compress"));
    EXPECT_NE(GameResourceVersion::GetLocalVersion("game").version.master_data.version, "");
}

TEST_F(FirstDownload, EveryFailureHasAWayOut) {
    EnterFromTitle();
    play.Until(Question);
    Storage::LeastFreeMB = int64_t{1} << 40;
    Answer(Question, "データダウンロード");
    Answer(Notice, "容量不足エラー。");
    play.Until("/Canvas/Panels/Studio");

    // Nothing was taken for complete. The second try works.
    Storage::LeastFreeMB = least;
    play.server.Break("GET /resource_versions/game", {.status = 500, .times = 1});
    OpenAlone();
    Answer(Question, "通信エラーが発生しました。");
    play.Until("/Canvas/TapToStart");
    EXPECT_TRUE(std::filesystem::exists(tables / "cards.db.compress"));
}

TEST_F(FirstDownload, TheStrayEatsWhatItWalksInto) {
    OpenAndWait();
    const engine::Ref<engine::Node> message = FindNode("/Canvas/Tips/tipBS#1/Message");
    const auto* stray = FindNode("/Canvas/Stray")->Get<DownloadOmbrelController>();
    EXPECT_EQ(message->Children().size(), 4u);
    for (int snack = 0; snack < 3; ++snack) {
        const engine::Ref<engine::Node> piece = message->Children().front();
        for (int tries = 0; piece && tries < 5; ++tries) {
            const engine::Vec2 point = engine::LocalToScreen(*piece, {});
            play.Tap(point.x, 1080 - point.y);
            play.Wait(3);
        }
        EXPECT_FALSE(piece);
    }
    EXPECT_EQ(stray->Level(), 2);
    EXPECT_GT(FindNode("/Canvas/Stray/Figure/Belly")->Scale().y, 0.7f);
}

TEST_F(FirstDownload, TipsGoAroundAndAround) {
    OpenAndWait();
    play.Expect("/Canvas/Tips/tipBS#1/Name", "灯野 ミオリ");
    const auto* tips = FindNode("/Canvas/Tips")->Get<TipsBackscreenManager>();
    const engine::Ref<TipsBackscreenController> first = tips->topSlide, last = tips->nextSlide;
    last->characterID = TipsBackscreenManager::SLIDE_SIZE;
    play.Wait(32);
    EXPECT_FALSE(first);
    EXPECT_EQ(tips->topSlide, last);
    EXPECT_EQ(last->node->At(), engine::Vec2());
    EXPECT_EQ(tips->nextSlide->node->name, "tipBS#1");
    play.Expect("/Canvas/Tips/tipBS#1/Name", "灯野 ミオリ");
}

TEST(FirstDownloadSize, IsCutOffAfterHundredths) {
    const std::pair<int64_t, const char*> sizes[] = {
        {0, "0.01"}, {1048575, "0.99"}, {10485760, "10"}, {12939428, "12.34"}, {int64_t{3} << 30, "3072"}};
    for (const auto& [bytes, text] : sizes)
        EXPECT_EQ(FirstDownloadSceneController::SizeText(bytes), text);
}
