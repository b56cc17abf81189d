/*
 * Runs short battles with hand-made entries or enemies and checks when, in what order and in what
 * state the enemies reach the field. A test fills an Arena, starts it and lets time pass through
 * Until. Battle time runs on from one Until to the next, so later expectations build on earlier
 * ones.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <set>

#include "tests/Errors.h"
#include "tests/battle/Arena.h"

using namespace Battle;
using testing::ElementsAre;

namespace {

// The entries whose enemies come within that time, in their order.
std::vector<std::string> Arrivals(Arena& arena, double seconds) {
    std::vector<std::string> entries;
    std::set<int> seen;
    const auto look = [&] {
        for (const auto& enemy : arena.Enemies())
            if (seen.insert(enemy->EnemyID()).second)
                entries.push_back(enemy->timelineDataId);
        // Never reporting success makes Until use up the whole time, so late enemies are collected
        // too.
        return false;
    };
    arena.Until(look, seconds);
    return entries;
}

}  // namespace

TEST(Wave, EntriesComeInOrderAndThoseAfterTheLoopStartComeAgain) {
    Arena arena;
    arena.AddEntry(6, 0);
    arena.AddEntry(10, 1);
    arena.AddEntry(7, 2);  // waits for the one before it
    arena.quest.battle_info.loop_start_time = 7;
    arena.Load();

    EXPECT_THAT(Arrivals(arena, 9.5), ElementsAre("w0"));
    // This call ends at 14. w1 comes at 10 with the overdue w2 behind it, the counter goes back to
    // 7, and w1 is due again 3 seconds later, at 13. w0 is listed again because each call starts
    // with an empty seen set.
    EXPECT_THAT(Arrivals(arena, 4.5), ElementsAre("w0", "w1", "w2", "w1", "w2"));
}

TEST(Wave, TheCounterStandsStillWhileASkillHoldsEnemiesBack) {
    Arena arena;
    arena.AddEntry(6, 0);
    arena.AddEntry(8, 1);
    arena.AddEntry(99, 1);
    arena.Begin();
    arena.Controller().OverEnemyLimit = 0;
    arena.Controller().OverEnemyLimitEndTime = 12;

    ASSERT_TRUE(arena.Until([&] { return arena.Enemies().size() == 1; }));
    EXPECT_NEAR(GameTime::BattleTime(), 12, 0.1);
    ASSERT_TRUE(arena.Until([&] { return arena.Enemies().size() == 2; }));
    // The counter was held at 6, so the entry for 8 follows 2 seconds after the hold ends at 12.
    EXPECT_NEAR(GameTime::BattleTime(), 14, 0.1);
    EXPECT_EQ(BattlePrepareController::continueData()->next_event_pointer, 2);
}

TEST(Wave, AnUnknownEnemyIsSkippedAndABoxDropsOnlyOnce) {
    ExpectErrors("enemy_id=nobody");
    Arena arena;
    arena.AddEntry(6, 0, "nobody");
    arena.AddEntry(6, 0).drop_box_type = 2;
    arena.AddEntry(6, 1).drop_box_type = 1;
    arena.AddEntry(6, 2);
    arena.AddEntry(99, 0);
    arena.Begin();
    arena.State().DestroyedEnemyIds.push_back("w2");

    ASSERT_TRUE(arena.Until([&] { return !arena.Enemies().empty(); }));
    std::vector<int64_t> boxes;
    std::set<int> lines;
    for (const auto& enemy : arena.Enemies()) {
        boxes.push_back(enemy->dropBoxType);
        lines.insert(enemy->currentGameY);
    }
    EXPECT_THAT(boxes, ElementsAre(2, 0, 0));
    EXPECT_THAT(lines, ElementsAre(0, 1, 2));
}

TEST(Wave, ALineWarnsOfANotableEnemyUntilItIsInView) {
    Arena arena;
    arena.Begin();
    auto notable = Stray();
    notable.notice = true;
    arena.Spawn(Stray(), 1, 0);
    const Enemy& enemy = arena.Spawn(notable, 1, 2);

    ASSERT_TRUE(arena.Until([&] { return arena.Hud().emerging[2]; }));
    EXPECT_FALSE(arena.Hud().emerging[0]);
    ASSERT_TRUE(arena.Until([&] { return !arena.Hud().emerging[2]; }));
    EXPECT_EQ(arena.Controller().gridManager->GetEnemyPositionSet(enemy.EnemyID())->PosX, 3);
}
