/*
 * Pins down the arithmetic and the consequences of single blows: damage, pushes, counters, poison
 * and the reward for a kill. A test begins the battle, sets the enemy record and its scaling, and
 * then puts enemies on chosen cells. It calls their combat methods directly and reads the result
 * from hp, grid, message queue or tally. Pushes and rewards need time to run before they can be
 * read, whereas damage shows at once.
 */
#include "tests/battle/enemies/Skirmish.h"

namespace Battle {
namespace {

using EnemyCombat = Skirmish;
using enum AttributeType;

// Defence 7 takes footing_add 3.9 and is cut to 10, while footing 1 takes def_add 0.5 and becomes
// 1.5. A level of 0 also acts differently by field: it leaves 2 of the attack of 250, but the
// whole 15 of the experience.
TEST_F(EnemyCombat, LevelsScaleTheRecordAndDefenceAndFootingEnterCrossed) {
    Begin();
    stray.attack = 250;
    stray.defense = 7;
    stray.exp = 15;
    scaling.atk_level = 0;
    scaling.hp_level = 1.5f;
    scaling.exp_level = 0;
    scaling.footing_add = 3.9f;
    scaling.def_add = 0.5f;
    Enemy& enemy = Put(5, 1);
    EXPECT_EQ(enemy.CalAttack(), 2);
    EXPECT_EQ(enemy.currentHp, 15000);
    EXPECT_EQ(enemy.exp, 15);
    EXPECT_EQ(enemy.CalDefense(), 10);
    EXPECT_FLOAT_EQ(enemy.CalFooting(), 1.5f);
}

// The attack of 100 loses the defence, so 30 leaves 70. Element and critical multiply: 1.5 when
// favoured, 0.75 when not, 1.5 for a critical and 1.5 again on a stunned enemy, which gives 225.
// Defence cannot bring a blow below 1, but full resistance brings it to 0.
TEST_F(EnemyCombat, ABlowIsWorkedOutStepByStep) {
    struct Case {
        const char* what;
        AttributeType element;
        int defense = 0;
        bool critical = false, stunned = false;
        int resistance = 0;
        int damage;
    };
    const Case cases[] = {
        {.what = "plain", .element = RED, .defense = 30, .damage = 70},
        {.what = "favoured", .element = GREEN, .damage = 150},
        {.what = "unfavoured", .element = BLUE, .damage = 75},
        {.what = "at least one", .element = RED, .defense = 500, .damage = 1},
        {.what = "critical", .element = RED, .critical = true, .damage = 150},
        {.what = "critical on a stunned one",
         .element = RED,
         .critical = true,
         .stunned = true,
         .damage = 225},
        {.what = "resisted wholly", .element = RED, .resistance = 100, .damage = 0},
    };
    Begin();
    for (const Case& each : cases) {
        stray.defense = each.defense;
        scaling.element = each.element;
        scaling.attr_resistances.element_red = each.resistance;
        Enemy& enemy = Put(7, 1);
        // The hero outlives the case, so the rate is set both ways; 10 makes every blow critical
        // and 0 none.
        Hero().baseStatus.criticalRate = each.critical ? 10 : 0;
        if (each.stunned)
            enemy.StanStop(1);
        enemy.WasAttacked(&Hero());
        EXPECT_EQ(stray.hp - enemy.currentHp, each.damage) << each.what;
        // The next enemy is put on the same cell, so this one has to go first.
        enemy.Destroy();
    }
}

TEST_F(EnemyCombat, ACriticalPushesTheRowBackAndFellsItsTarget) {
    Begin();
    Enemy &front = Put(7, 1), &behind = Put(6, 1);
    Hero().baseStatus.criticalRate = 10;
    front.WasAttacked(&Hero());
    Run(0.5f);
    EXPECT_EQ(CellOf(front), (Cell{6, 1}));
    EXPECT_EQ(CellOf(behind), (Cell{5, 1}));
    EXPECT_EQ(front.currentGameX, 6);
    EXPECT_TRUE(front.IsStunned());
    EXPECT_FALSE(behind.IsStunned());
}

TEST_F(EnemyCombat, APushStopsAtTheFirstColumnAndHurtsAtTheEdge) {
    Begin();
    Enemy& nearEntry = Put(4, 1);
    nearEntry.Knockback(CHECK_LINE::LEFT, 2, 0.2f, Hero(), false, 0);
    EXPECT_EQ(CellOf(nearEntry), (Cell{3, 1}));

    Enemy &top = Put(7, 2), &beside = Put(7, 2);
    top.Knockback(CHECK_LINE::UP, 1, 0.2f, Hero(), false, 0);
    EXPECT_EQ(stray.hp - top.currentHp, 150);
    EXPECT_EQ(stray.hp - beside.currentHp, 150);
}

// After the first of its 3 steps the pushed enemy has 2 left, and the one on column 6 moves by
// just those 2, to column 4. The return value is the distance granted, so resistance gives 0.
TEST_F(EnemyCombat, ASkillPushHandsWhatIsLeftOnToTheNextCell) {
    Begin();
    Enemy &pushed = Put(8, 0), &inTheWay = Put(6, 0), &firm = Put(8, 2);
    EXPECT_EQ(pushed.ActiveKnockback(3), 3);
    Afflict(*firm.StatusMgr, AilmentType::RESISTANCE_KNOCKBACK);
    EXPECT_EQ(firm.ActiveKnockback(3), 0);
    Run(1);
    EXPECT_EQ(CellOf(pushed), (Cell{5, 0}));
    EXPECT_EQ(CellOf(inTheWay), (Cell{4, 0}));
    EXPECT_EQ(pushed.currentGameX, 5);
    EXPECT_EQ(CellOf(firm), (Cell{8, 2}));
}

TEST_F(EnemyCombat, AWholeCellCountersInTurnAndSkipsWhoIsGone) {
    Begin();
    Enemy& leader = Put(7, 1);
    Grid().SetPositionSetEnemyExist(7, 7, 1);  // nobody has this id
    Put(7, 1).SetMultiStageAttackSkill(2, 1, 10, 0.05f);
    leader.CounterAttack(Hero());

    std::vector<float> delays;
    // No time has run since the counter, so its telegrams are still waiting in the queue.
    for (const auto& telegram : MessageDispatcher::Que())
        if (telegram.msgType == TelegramType::PlayerCharaWasCountered)
            delays.push_back(telegram.dispatchTime - Now());
    // The leader strikes at 0.8 and the second enemy at 1.0, with two more stages 0.05 apart. The
    // id without an enemy takes up no turn.
    EXPECT_THAT(delays, testing::Pointwise(testing::FloatNear(0.001f), {0.8f, 1.0f, 1.05f, 1.1f}));
    EXPECT_NEAR(leader.Attack(&Hero()), 1.2f + stray.attack_pace, 0.001f);
}

// The last flag is what differs between the blows: without it 99999 damage still leaves 1 hp.
TEST_F(EnemyCombat, OnlyDeadlyPoisonKillsAndNothingRaisesTheDead) {
    Begin();
    Enemy& enemy = Put(5, 1);
    enemy.DirectDamage(99999, true, true, false);
    EXPECT_EQ(enemy.currentHp, 1);
    enemy.DirectDamage(50, true, true, true);
    EXPECT_TRUE(enemy.IsDead());
    enemy.DirectDamage(50, true, true, false);
    enemy.Heal(500);
    EXPECT_LT(enemy.currentHp, 1);
}

TEST_F(EnemyCombat, AKillPaysOnceAndOnlyWhenItsDropsArrive) {
    Begin();
    stray.hp = 100;
    stray.exp = 20;
    // The enemy is gone by the end of the test, and the Ref then tests as false where a plain
    // reference would dangle.
    const engine::Ref<Enemy> enemy = &Put(4, 1, 2);
    const float gauge = Controller().SkillPoint();
    const int countdown = Tally().BossSpawnCount;
    enemy->WasAttacked(&Hero());
    // Asks about the same death a second time; the totals below must still show one payment.
    enemy->DeadCheck(&Hero(), false);
    EXPECT_EQ(Tally().GetExpCounts[Hero().Pair->id], 0);
    EXPECT_EQ(Controller().GetGoldBoxCount, 0);

    Run(3);
    EXPECT_FALSE(enemy);
    EXPECT_EQ(Tally().GetExpCounts[Hero().Pair->id], 20);
    EXPECT_EQ(Tally().DestroyedEnemyCounts[Hero().Pair->id], 1);
    EXPECT_EQ(Tally().BossSpawnCount, countdown - 1);
    EXPECT_EQ(Controller().GetGoldBoxCount, 1);
    EXPECT_EQ(Controller().SkillPoint(), gauge + 3);
}

}  // namespace
}  // namespace Battle
