/*
 * Plays battles from the prepare scene to their end and compares what the client holds with the
 * account on the local server. The fixture sets up content, home and a player on auto. Begin
 * raises his progress, chooses the stage and returns once a battle controller exists, and the
 * tests then wait on play for the victory or the losing scene. One test wins a normal and an event
 * stage, the other loses, pays for a continue and looks at what the battle has kept.
 */
#include <gtest/gtest.h>

#include "battle/flow/BattleMainSceneController.h"
#include "battle/kernel/PlainViews.h"
#include "battle/session/BattleContinueController.h"
#include "battle/session/BattlePrepareController.h"
#include "battle/session/BattleVictory.h"
#include "data/player/DataStore.h"
#include "data/player/SortieRecord.h"
#include "data/player/UserManager.h"
#include "engine/base/Content.h"
#include "screens/SceneTransfer.h"
#include "server/quests/Progress.h"
#include "tests/TempFolder.h"
#include "tests/play/Home.h"

using namespace Battle;
using N7::Data::DataStore;
using N7::Data::SortieRecord;

namespace {

// A new player fights on auto, at the highest speed, against the local server. The screens after a battle are
// empty here.
struct Fight : testing::Test {
    Fight() {
        for (const std::string scene : {"BattleResultWinScene", "BattleResultLoseScene"})
            engine::Files::Write(folder.path / "scenes/Battle" / (scene + ".xml"),
                                 "<scene name=\"" + scene + "\"><node name=\"Empty\"/></scene>");
        // The two scenes have to be found by name like built ones, so the temporary folder joins
        // the content roots before home opens.
        engine::Content::SetRoots({folder.path, BUILT_CONTENT, "content"});
        play.OpenHome();
        SetUsePlainViews(true);
        UserManager::Cache().AutoBattle = true;
        UserManager::Cache().BattleSpeed = 2;
    }

    // Returns as soon as the controller exists, which can be before the start effect has ended.
    void Begin(int64_t stage, bool isEvent) {
        play.server.Change(
            [&](server::Game& game) { game.players.begin()->second.Part<server::Progress>().Reach(stage); });
        SortieRecord::Choose({.id = stage, .master_id = stage, .clientEventFlag = isEvent});
        SortieRecord::ChooseParty(1);
        N7::Scene::SceneTransfer::LoadSceneSingle("BattlePrepareScene", {}, {}, false);
        play.Until([] { return bool(BattleMainSceneController::GameController()); });
    }
    // Dereferences without a check, so call it only while a battle has its controller. Begin waits
    // for that.
    static BattleMainSceneController& Controller() { return *BattleMainSceneController::GameController(); }
    // Hands out a copy made inside Change, so a player taken before the battle keeps his old
    // numbers for the comparison afterwards.
    server::Player Player() {
        server::Player player;
        play.server.Change([&](server::Game& game) { player = game.players.begin()->second; });
        return player;
    }

    // Members are destroyed in reverse order, so the folder outlives the play that reads from it.
    TempFolder folder;
    SettledPlay play;
};

}  // namespace

TEST_F(Fight, AWonStageBringsTheBoxesThatFell) {
    for (const auto& [stage, isEvent] : {std::pair{10103, false}, {9010101, true}}) {
        const int64_t coins = Player().money;
        // The victory is static and outlasts a round. Left in place, that of stage 10103 would end
        // the wait for 9010101 at once.
        BattlePrepareController::victory() = nullptr;
        Begin(stage, isEvent);
        size_t boxes = 0;
        play.Until(
            [&] {
                // The controller may be gone by the time the victory is there, so the boxes are
                // counted on each look and the last count stays.
                if (BattleMainSceneController::GameController())
                    boxes = Controller().GetSilverBoxCount + Controller().GetGoldBoxCount;
                return bool(BattlePrepareController::victory());
            },
            120);

        const BattleVictory& victory = *BattlePrepareController::victory();
        EXPECT_EQ(DataStore::StoryResultData()->stage->master_id, stage);
        EXPECT_GE(boxes, 1);
        EXPECT_GE(victory.result->drop_rewards.size(), boxes);  // who goes with the boss drops unseen
        EXPECT_GT(Player().money, coins);
        EXPECT_EQ(victory.result->user->money, Player().money);
        play.Scene("BattleResultWinScene");
    }
}

TEST_F(Fight, ALostStageIsContinuedForPremiumPoints) {
    const server::Player before = Player();
    for (const char* story : {"GET /my/chapters", "GET /special/chapters"})
        play.server.Break(story, {.silent = true});  // the battle does not wait for them
    Begin(10123, false);
    play.Scene("BattleResultLoseScene", 120);
    // A copy, because the scene load further down replaces the battle that owns this state.
    const auto fallen = Controller().GlobalState->DestroyedEnemyIds;  // the last one struck the tree
    // The losing scene is empty here and has no buttons, so the continue is driven by the session
    // calls themselves. The battle is loaded again only after the payment has called back.
    BattleContinueController::SaveContinueData(BattleContinueController::CONTINUE_STATE::NONE);
    bool isPaid = false;
    BattleContinueController::ContinueTransactionStart({}, {}, [&] { isPaid = true; });
    play.Until([&] { return isPaid; });

    N7::Scene::SceneTransfer::LoadSceneSingle("BattlePrepareScene", {}, {}, false);
    // The existence of a controller is not enough here: the lost one would pass that test until
    // the new scene has replaced it.
    play.Until([] {
        return BattleMainSceneController::GameController() && !Controller().isLose &&
               !Controller().IsWaitStartEffect;
    });
    EXPECT_EQ(Controller().GlobalState->KikiHp, BattlePrepareController::quest()->tree_hp);
    EXPECT_EQ(Controller().GlobalState->DestroyedEnemyIds, fallen);  // their boxes are still his
    EXPECT_EQ(Player().billingPoint, before.billingPoint - 50);
    // The continued battle goes on under its first transaction. A second POST would mean that the
    // stage was started anew.
    EXPECT_EQ(play.server.Count("POST /stages/10123/transactions"), 1);
}
