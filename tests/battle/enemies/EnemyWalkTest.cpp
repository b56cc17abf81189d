#include "tests/battle/enemies/Skirmish.h"

namespace Battle {
namespace {

using EnemyWalk = Skirmish;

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
    EXPECT_EQ(Grid().GetEnemyCount(7, 1), 3);
    EXPECT_EQ(Grid().GetEnemyCount(6, 1), 1);
    EXPECT_LT(Hero().Pair->CurrentHp(), Hero().Pair->MaxHp());
}

TEST_F(EnemyWalk, AWaiterStandsAfterEverySecondStep) {
    Begin();
    stray.move_type = static_cast<int>(EnemyMoveType::WAIT_AND_MOVE);
    stray.move_time = 2;
    stray.wait_time = 3;
    Enemy& enemy = Put(3, 0);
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

}  // namespace
}  // namespace Battle
