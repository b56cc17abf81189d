/*
 * Plays the tools for trying battles: a sortie whose outcome is chosen on a panel, a simulator
 * that fires skills on an empty field, and a dummy that starts a typed quest. The sortie and the
 * dummy talk to the simulated server, and the tests check which calls they make. The simulator
 * must manage without a stage transaction, so its tests read the controller directly.
 */
#include <gtest/gtest.h>

#include "battle/enemies/EnemyManager.h"
#include "battle/pairs/PlayerChara.h"
#include "battle/pairs/PlayerManager.h"
#include "battle/pairs/PlayerPair.h"
#include "battle/session/BattlePrepareController.h"
#include "battle/skills/ActiveSkill.h"
#include "battle/testdata/ExternalDataLoader.h"
#include "data/master/MasterDataStore.h"
#include "data/master/SkillTables.h"
#include "data/player/BattleData.h"
#include "data/player/DataStore.h"
#include "debug/battle/BattleDummyController.h"
#include "debug/battle/BattleSimuratorController.h"
#include "engine/base/Time.h"
#include "play/Sight.h"
#include "tests/play/Home.h"

using namespace Battle;
using N7::Data::DataStore;

namespace {

class SkippedSortie : public testing::Test {
protected:
    // The text is both the label to press and the id of the stage, which the calls to the server
    // then carry.
    void Choose(const std::string& stage) {
        play.OpenHome();
        play.Open("SkippedSortie");
        play.Press(stage);
        play.Scene("DebugBattleStoryScene");
    }
    // The button has to exist even when it cannot be pressed, so it is looked up without asking
    // whether it is visible.
    static bool IsOffered(const std::string& button) {
        return play::FindAny("Panel/" + button)->Get<engine::Button>()->interactable;
    }

    SettledPlay play;
};

// Two scores are tapped before the start, and the stage must come back with two stars. The story
// data may arrive after the map has opened, hence the wait for the finished mark.
TEST_F(SkippedSortie, ReportsTheTickedScoresAndReturnsToTheMap) {
    Choose("10101");
    EXPECT_FALSE(IsOffered("End") || IsOffered("Retire"));
    play.Tap("Panel/Scenario");
    play.Tap("Panel/Speed");
    play.Press("開始");
    play.Until([] { return IsOffered("End"); });
    EXPECT_FALSE(IsOffered("Start"));
    play.Press("勝利を報告");
    play.Scene("StoryScene_Sub");
    play.Until([] {
        const auto stage = DataStore::StoryData().FindStage(10101);
        return stage && stage->Data.finish;
    });
    EXPECT_EQ(DataStore::StoryData().FindStage(10101)->Data.StarCount(), 2);
}

TEST_F(SkippedSortie, AnEventUsesItsOwnCallsAndAFailureChangesNothing) {
    const std::string create = "POST /special/stages/9010101/transactions";
    Choose("9010101");
    // The refused start must leave the panel as it was, with nothing to retire from and the start
    // still open. The second press succeeds, so the server has seen two calls.
    play.server.Break(create, {.status = 400, .code = "A9999", .message = "refused", .times = 1});
    play.Press("開始");
    play.Run("tap Dialogs/ok");
    EXPECT_FALSE(IsOffered("Retire"));
    play.Press("開始");
    play.Until([] { return IsOffered("Retire"); });
    EXPECT_EQ(play.server.Count(create), 2);
    play.Press("リタイア");
    play.Scene("StoryScene_Sub");
}

TEST(BattleSimulator, FiresAnySkillOnAFieldWithoutWaves) {
    ExpectErrors("OnChangeSkill");
    Play play;
    play.Open("BattleSimulator");
    auto& simulator = *engine::Find<BattleMain::BattleSimuratorController>();
    // Both calls come before any character exists, so they may only report the error that is
    // expected above.
    simulator.OnChangeSkill();  // nobody is there yet
    simulator.OnSkillUse();
    play.Until([&] { return !simulator.IsWaitStartEffect; });

    const auto skills = N7::Data::MasterDataStore::GetActiveSkillData();
    ASSERT_EQ(simulator.activeSkillList->options.size(), skills.size());
    PlayerChara& leader = *simulator.playerManager->GetLeaderPair()->charaFront;
    int used = 0;
    for (const int chosen : {2, 29}) {
        // The list has one entry for each skill in the same order, so the position chosen here is
        // also the index into skills.
        simulator.activeSkillList->Choose(chosen);
        simulator.OnChangeSkill();
        EXPECT_EQ(leader.activeSkill->info->skillId, skills[chosen]->id);
        EXPECT_EQ(leader.activeSkill->info->skillLevel, 1);
        play.Until([&] { return leader.EnableActiveSkill(); }, 90);
        simulator.OnSkillUse();
        play.Linger(5);
        EXPECT_EQ(simulator.GetActiveSkillCount(0), ++used) << chosen;
        // The points must be full again after each use, otherwise the next skill would have to
        // wait for them.
        EXPECT_EQ(simulator.SkillPoint(), simulator.MAX_SKILL_POINT);
    }
    EXPECT_TRUE(simulator.enemyManager->Enemys.empty());
}

TEST(BattleSimulator, PausesAndRetiresWithoutTheServer) {
    SettledPlay play;
    play.OpenHome();
    play.Open("BattleSimulator");
    // The reference turns false when the controller is destroyed, which is how the end of the
    // scene is noticed below.
    const engine::Ref<BattleMain::BattleSimuratorController> simulator =
        engine::Find<BattleMain::BattleSimuratorController>();
    play.Until([&] { return !simulator->IsWaitStartEffect; });
    play.Back();
    play.See("一時停止");
    // Emptied during the pause, the points must stay at 0 for the whole second. Their refilling
    // after the pause shows that the battle runs again.
    simulator->SetSkillPoint(0);
    play.Linger(1);
    EXPECT_EQ(simulator->SkillPoint(), 0);
    play.Press("再開");
    play.Until([&] { return simulator->SkillPoint() == simulator->MAX_SKILL_POINT; });

    play.UntilGone("Dialogs/Shade");
    play.Back();
    play.Press("リタイア");
    play.Run("tap GenericMsgBoxOkCancel/ok");
    play.Until([&] { return !simulator; });
    EXPECT_FALSE(play.server.Saw("PUT /stages/10101/transactions/0/retire"));
    // Leaving out of the pause must also bring time back to its normal speed, or whatever comes
    // next would stand still.
    EXPECT_EQ(engine::Time::scale, 1);
}

TEST(BattleDummy, PreparesTheTypedQuestOnly) {
    using BattleDummy::BattleDummyController;
    ExpectErrors("no number of a quest");
    SettledPlay play;
    play.OpenHome();
    EXPECT_FALSE(BattleDummyController::Instance());
    play.Open("BattleDummy");
    // The typed text is kept as it stands, even when no quest can be made of it.
    const auto type = [&](const std::string& text) {
        BattleDummyController::Instance()->testBattleInput->SetText(text);
        play.Press("バトル開始");
        EXPECT_EQ(BattleMain::ExternalDataLoader::ServerTestNumber(), text);
    };
    // Empty, not wholly digits, and one more than the largest 32-bit number: each is refused and
    // the scene stays. With 0010101 the leading zeros fall away and quest 10101 is prepared.
    for (const char* text : {"", "12x", "2147483648"})
        type(text);
    play.Linger(0.5);
    ASSERT_TRUE(BattleDummyController::Instance());
    type("0010101");
    EXPECT_EQ(BattlePrepareController::QuestID(), 10101);
    play.Server("POST /stages/10101/transactions");
}

}  // namespace
