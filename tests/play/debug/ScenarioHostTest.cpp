/*
 * Plays stories through the ScenarioTest scene and watches three things: the loading cover, the
 * number of ScenarioControllers and the bundles that the manager holds. A load covers the screen
 * until its story begins or fails, and the bundle must stay loaded just as long as a story needs
 * it.
 */
#include <gtest/gtest.h>

#include "assets/AssetManager.h"
#include "debug/story/ScenarioTest.h"
#include "engine/base/LoggedErrors.h"
#include "scenario/player/ScenarioConfig.h"
#include "scenario/player/ScenarioController.h"
#include "tests/play/Play.h"

using namespace pemmit::Scenario;

namespace {

class ScenarioHost : public testing::Test {
protected:
    ScenarioHost() {
        play.Open("ScenarioTest");
        host = engine::Find<ScenarioTest>();
    }
    bool IsCovered() const { return host->loadingCanvas->node->IsActive(); }

    Play play;
    engine::Ref<ScenarioTest> host;
};

TEST_F(ScenarioHost, PlaysOneScriptAndUnloadsItsBundle) {
    // Both taps come before a frame has passed, yet only one controller may result.
    host->OnTap("scripts/stage");
    host->OnTap("scripts/talk");
    EXPECT_TRUE(IsCovered());
    play.Until([&] { return !IsCovered(); });
    EXPECT_EQ(engine::FindAll<ScenarioController>().size(), 1u);
    EXPECT_TRUE(host->Manager()->Loaded("scenario_dev"));
    play.Until([] { return !engine::Find<ScenarioController>(); });
    EXPECT_TRUE(host->Manager()->LoadAssetBundleNames().empty());
}

TEST_F(ScenarioHost, ALaterLoadTakesThePlaceOfARunningStory) {
    host->OnTap("scripts/stage");
    play.Until([&] { return !IsCovered(); });
    host->OnTap("scripts/talk");
    play.See("ここは試写室だよ");
    EXPECT_EQ(engine::FindAll<ScenarioController>().size(), 1u);
    play.Linger(20);  // longer than the first one lasts
    // The first story would have ended by now; its end must not unload the bundle that the second
    // one still uses.
    EXPECT_TRUE(host->Manager()->Loaded("scenario_dev"));

    host->ShowScenario("talk");
    host->ShowScenario("stage");
    play.Until([] { return engine::Find<ScenarioController>() != nullptr; });
    play.Until([] { return !engine::Find<ScenarioController>(); });
    EXPECT_TRUE(host->Manager()->LoadAssetBundleNames().empty());
}

TEST_F(ScenarioHost, RefusesIdsThatItDoesNotKnow) {
    host->ShowScenario("");
    // Ids are compared with their case: "talk" is played above, but "Talk" is unknown.
    host->ShowScenario("Talk");
    EXPECT_EQ(engine::TakeLoggedErrors(),
              (std::vector<std::string>{"IDが入力されていません", "入力されたIDが存在しません"}));
    EXPECT_FALSE(IsCovered());
}

TEST_F(ScenarioHost, AFailedLoadIsToldAndLeavesTheButtonsFree) {
    const auto fails = [&](const std::string& script) {
        host->OnTap(script);
        play.See("読み込めませんでした");
        EXPECT_FALSE(IsCovered());
        play.Run("tap Dialogs/ok");
        play.UntilGone("Dialogs/ok");
    };
    // The config is a shared instance, so the flag is set back to true before the next step. The
    // same script that loads in the other tests fails without simulation.
    ScenarioConfig::Instance()->IsSimulation = false;  // and nobody has brought the bundles
    fails("scripts/talk");
    ScenarioConfig::Instance()->IsSimulation = true;
    fails("scripts/none");
    // After two failures a button must still start a story.
    play.Press("会話の見本");
    play.See("ここは試写室だよ");
}

}  // namespace
