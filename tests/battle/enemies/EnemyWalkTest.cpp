/*
 * Follows enemies across the grid: towards the tree, into a queue, around a pair, back to a hated
 * pair and on again after a push. Stray fields are set before an enemy is put down, and it walks
 * once it is told to think. At the fixture's speed a column takes a second, which is how the run
 * lengths are chosen. Several tests rest on the difference between the cell an enemy holds and the
 * place where its body is, since the cell changes first.
 */
#include "battle/enemies/EnemyStates.h"
#include "tests/battle/enemies/Skirmish.h"

namespace Battle {
namespace {

using EnemyWalk = Skirmish;

// Column 10 is the last before the tree. The looks at 9.8 and 11.8 seconds enclose the ten-second
// wait, and the strike costs the enemy its own place on the field.
TEST_F(EnemyWalk, AStrayWaitsTenSecondsBeforeTheTreeAndThenStrikesIt) {
    Begin();
    stray.kiki_attack = 2;
    const engine::Ref<Enemy> enemy = &Put(10, 0);
    enemy->Think();
    const int treeHp = Tally().KikiHp;
    Run(9.8f);
    EXPECT_EQ(CellOf(*enemy), (Cell{10, 0}));
    Run(2);
    EXPECT_FALSE(enemy);
    EXPECT_EQ(Tally().KikiHp, treeHp - 2);
}

TEST_F(EnemyWalk, ThreeGatherBeforeAPairAndFightItWhileTheFourthQueues) {
    Begin();
    stray.attack = 50;
    for (const int column : {6, 5, 4, 3})
        Put(column, 1).Think();
    Run(8);
    // Three are as many as gather on the cell before the pair on column 8, so the last to arrive
    // stays on column 6.
    EXPECT_EQ(Grid().GetEnemyCount(7, 1), 3);
    EXPECT_EQ(Grid().GetEnemyCount(6, 1), 1);
    EXPECT_LT(Hero().Pair->CurrentHp(), Hero().Pair->MaxHp());
}

TEST_F(EnemyWalk, ThreeWhomABlowStopsOnTheirWayGoOn) {
    Begin();
    for (int nth = 0; nth < 3; ++nth)
        Put(3, 0).Think();
    Run(0.4f);
    ASSERT_EQ(Grid().GetEnemyCount(4, 0), 3);
    // The three are still walking but already fill the cell ahead. Once the counter is over, a
    // cell full of themselves must not count as barred to them.
    for (const auto& enemy : Arena::Enemies())
        enemy->Fsm.ChangeState(std::make_shared<EnemyCounterState>(*Hero().Pair));
    Run(3);
    for (const auto& enemy : Arena::Enemies())
        EXPECT_GT(enemy->currentGameX, 5);
}

TEST_F(EnemyWalk, AWaiterStandsAfterEverySecondStep) {
    Begin();
    stray.move_type = static_cast<int>(EnemyMoveType::WAIT_AND_MOVE);
    stray.move_time = 2;
    stray.wait_time = 3;
    Enemy& enemy = Put(3, 0);
    // Puts the last stop one whole wait_time back, so that the enemy begins with its two steps. It
    // then stands on column 5 from second 2 to 5 and on column 7 from 7 to 10.
    enemy.lastStopTime = Now() - 3;
    enemy.Think();
    Run(4.5f);
    EXPECT_EQ(CellOf(enemy), (Cell{5, 0}));
    Run(4);
    EXPECT_EQ(CellOf(enemy), (Cell{7, 0}));
}

TEST_F(EnemyWalk, ALineChangerSlipsPastThePairButOnlyAsOftenAsItMay) {
    Begin();
    stray.lc_trigger_type = static_cast<int>(EnemyLineChangeTriggerType::TIME);
    stray.lc_move_type = static_cast<int>(EnemyLineChangeMoveType::RANDOM);
    stray.lc_interval = 1;
    stray.lc_max_count = 1;
    Enemy& enemy = Put(3, 1);
    enemy.Think();
    Run(10);
    // The interval of 1 comes round many times in 10 seconds, so it is lc_max_count that keeps
    // this at one.
    EXPECT_EQ(enemy.lineChangeCount, 1);
    EXPECT_EQ(enemy.currentGameX, 10);
    EXPECT_NE(enemy.currentGameY, 1);
}

TEST_F(EnemyWalk, AHaterTurnsBackAndCrossesLinesToItsPair) {
    Begin();
    stray.move_type = static_cast<int>(EnemyMoveType::HATE);
    Place(*Hero().Pair, 5, 0);
    Enemy& enemy = Put(9, 2);
    enemy.Think();
    Run(8);
    EXPECT_EQ(CellOf(enemy), (Cell{6, 0}));
}

TEST_F(EnemyWalk, ATallOneIsHeldUpAndFightsOnEachLineThatItCovers) {
    Begin();
    stray.size_type = static_cast<int>(EnemySizeType::MEDIUM);
    for (const auto& [line, column] : {std::pair(2, 6), {1, 6}, {0, 10}}) {
        Place(*Hero().Pair, 7, line);
        const int hp = Hero().Pair->CurrentHp();
        Enemy& enemy = Put(4, 2);
        enemy.Think();
        Run(9);
        EXPECT_EQ(CellOf(enemy), (Cell{column, 2})) << line;
        EXPECT_EQ(enemy.currentGameY, 2) << line;
        EXPECT_EQ(Hero().Pair->CurrentHp() < hp, line > 0) << line;
        // Clears the field, so that the next round's enemy meets nobody but the pair.
        enemy.Die();
        Run(1);
    }
}

TEST_F(EnemyWalk, WhoIsPushedBackFromTheTreeComesAgainAtItsOwnPace) {
    Begin();
    stray.move_speed = 0.5f;
    Enemy& enemy = Put(10, 0);
    enemy.Think();
    Run(10.2f);
    // In the 0.2 seconds since its wait ended, its own speed of 0.5 would bring it just 0.1
    // forward, so more than 0.2 shows that it is rushing at the tree. The push must end that rush.
    ASSERT_GT(enemy.Position().x, BattleGridManager::GetWorldX(10, 0) + 0.2f) << "it has not set out";
    enemy.MoveKnockback(CHECK_LINE::LEFT, 2, 0.2f, nullptr, false, 0);
    Run(0.3f);
    const float x = enemy.Position().x;
    Run(1);
    EXPECT_NEAR(enemy.Position().x, x + 0.5f, 0.05f);
}

TEST_F(EnemyWalk, AStrayStrikesWhoHoldsItUpAwayFromItsOwnCell) {
    Begin();
    PlayerPair& pair = *Hero().Pair;
    Place(pair, 9, 1);
    Enemy& enemy = Put(7, 1);
    enemy.SetPosition(enemy.Position() + engine::Vec2{0.1f, 0});
    // The grid still has the pair on column 9, but its body is right in front of the enemy, so
    // contact has to be judged by position.
    pair.SetPosition(enemy.Position() + engine::Vec2{0.5f, 0});
    enemy.Think();
    Run(5);
    EXPECT_LT(enemy.Position().x, pair.Position().x);
    EXPECT_LT(pair.CurrentHp(), pair.MaxHp());
}

TEST_F(EnemyWalk, WhoWaitsForRoomStrikesAPairThatStandsBetweenTwoLines) {
    Begin();
    PlayerPair& pair = *Hero().Pair;
    Place(pair, 6, 1);
    // Taken off the grid, the pair can be found by its position alone.
    Grid().DeletePairPos(pair.PairId);
    pair.SetPosition(pair.Position() + engine::Vec2{0.9f, 0.7f});
    // These three fill the cell ahead and never think, so the fourth has to stay on column 6.
    for (int nth = 0; nth < 3; ++nth)
        Put(7, 1);
    Enemy& enemy = Put(6, 1);
    enemy.Think();
    Run(5);
    EXPECT_EQ(CellOf(enemy), (Cell{6, 1}));
    EXPECT_LT(pair.CurrentHp(), pair.MaxHp());
}

TEST_F(EnemyWalk, WhoIsPushedBackWhileItChangesLinesStaysOnTheField) {
    Begin();
    stray.move_type = static_cast<int>(EnemyMoveType::HATE);
    stray.move_speed = 1;
    for (const auto& [from, push] : {std::pair(2, CHECK_LINE::UP), {0, CHECK_LINE::DOWN}}) {
        // The pair stands on the opposite outer line, which makes the enemy cross the middle one.
        Place(*Hero().Pair, 5, 2 - from);
        Enemy& enemy = Put(6, from);
        enemy.AddHate(0, 10);
        enemy.Think();
        Run(0.3f);
        ASSERT_EQ(CellOf(enemy), (Cell{6, 1}));
        enemy.MoveKnockback(push, 1, 0.2f, nullptr, false, 0);
        Run(0.3f);
        EXPECT_EQ(enemy.currentGameY, from);
        EXPECT_NEAR(enemy.Position().y, Grid().GetWorldY(from), 0.15f);
        Run(3);
        EXPECT_NE(enemy.currentGameY, from);
        enemy.Die();
        Run(1);
    }
}

}  // namespace
}  // namespace Battle
