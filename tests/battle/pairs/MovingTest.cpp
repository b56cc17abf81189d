/*
 * Sends pairs about a simulated battle and checks where they end up, whom they fight on the way
 * and what a push does to them. Each test begins the battle, posts enemies by hand, gives orders
 * and then lets time run until a condition holds or a span has passed. Final cells are read after
 * the pairs have settled or a wait is over, because a pair that is still walking has no cell by
 * the measure used here. The last seeded test mixes random orders with spawned enemies.
 */
#include "battle/field/Columns.h"
#include "tests/battle/pairs/Party.h"

namespace Battle {
namespace {

using Moving = Party;
using Pushed = Party;

// An enemy that walks on, but does not strike.
Enemy& Walker(int x, int y) {
    // Unlike Post, this sets neither column nor booking and adds no binding, so the enemy moves
    // and books cells by itself.
    auto record = Stray();
    record.hp = Party::PostHp;
    record.attack_pace = record.footing_point = 1e6f;
    return Party::Spawn(record, x, y);
}

TEST_F(Moving, OfTwoSentToOneCellTheLaterTakesTheNearestFreeOne) {
    Start(2);
    Send(0, 5, 1);
    Send(1, 5, 1);
    Settle();
    EXPECT_EQ(CellOf(0), Cell(5, 1));
    EXPECT_EQ(CellOf(1).first, 5);
    EXPECT_NE(CellOf(1).second, 1);
}

TEST_F(Moving, APairFightsWhoStandsInItsWayAndThenWalksOn) {
    Start();
    // With 300 hp instead of PostHp it can be felled within the test. The Ref then turns false,
    // which a plain reference could not show.
    const engine::Ref<Enemy> enemy = &Post(6, 1, 300);
    Send(0, 4, 1);
    ASSERT_TRUE(Until([] { return Pair().Fsm.IsIn<PlayerPairAttackState>(); }));
    // Pairs advance toward smaller x, so the attacker stands to the right of its enemy and must
    // keep this gap.
    EXPECT_GT(Pair().Position().x, enemy->Position().x + 1.4f);
    Settle();
    EXPECT_FALSE(enemy);
    EXPECT_EQ(CellOf(0), Cell(4, 1));
}

TEST_F(Moving, APairSentAtAnEnemyFellsItAndTakesItsCell) {
    Start();
    const engine::Ref<Enemy> enemy = &Post(5, 2, 300);
    Send(0, 5, 2, enemy.get());
    Settle();
    EXPECT_FALSE(enemy);
    EXPECT_FALSE(Pair().IsMove());
    EXPECT_EQ(CellOf(0), Cell(5, 2));
}

TEST_F(Moving, OnItsWayToAnEnemyItStrikesWhoStandsBetween) {
    Start();
    const Enemy &first = Post(6, 1), &second = Post(4, 1);
    // The target stands on column 4 and the other enemy on column 6 of the same line, so the pair
    // meets the wrong one first.
    Send(0, 4, 1, &second);
    Wait(5);
    EXPECT_LT(first.currentHp, PostHp);
    EXPECT_EQ(second.currentHp, PostHp);
}

TEST_F(Moving, WhoComesBackFromTheTreeIsStruckFromTheLastColumn) {
    Deck(0).base_info.attack_type = AttackType::MIDLE;
    Start();
    Place(0, 9, 1);
    Enemy& enemy = Post(10, 1);
    enemy.SetEnabled(false);
    enemy.currentGameX = TreeColumn;
    Wait(0.1);
    // Only the column is changed by hand. The enemy stays disabled and keeps the booking of (10,
    // 1) that Post made, right beside the pair on column 9.
    enemy.currentGameX = WaitColumn;
    Send(0, 10, 1, &enemy);
    EXPECT_TRUE(Until([&] { return enemy.currentHp < PostHp; }, 3));
}

TEST_F(Moving, ACommandOutlivesNeitherItsEnemyNorABinding) {
    Start();
    Enemy& enemy = Post(4, 0);
    Afflict(Ailment(AilmentType::FORBID_MOVE).Lasting(2));
    const engine::Vec2 start = Pair().Position();
    Send(0, 4, 0, &enemy);
    enemy.Die();
    // The binding lasts 2 seconds, so after 1.9 the pair must not have moved, although its order
    // is given and its target is dead. Once free, it still goes to the cell.
    Wait(1.9);
    EXPECT_EQ(Pair().Position(), start);
    Settle();
    EXPECT_EQ(CellOf(0), Cell(4, 0));
}

TEST_F(Moving, AReturnedPairKeepsItsLine) {
    Start(2);
    Pair(0).SetCurrentHp(0);
    // Both waits are needed: without the first, the second would hold at once, before the pair has
    // left the field.
    ASSERT_TRUE(Until([] { return !IsOnField(0); }));
    ASSERT_TRUE(Until([] { return IsOnField(0); }));
    Settle();
    Wait(1);
    EXPECT_EQ(CellOf(0), Cell(9, 1));
}

TEST_F(Moving, WhoIsThrownBackOnItsWayGoesForAStrayThatIsStunnedAsItFollows) {
    Start();
    Enemy& enemy = Walker(6, 1);
    Wait(0.4);
    Send(0, 4, 1);
    ASSERT_TRUE(Until([] { return Pair().Fsm.IsIn<PlayerPairAttackState>(); }));
    Pair().Knockback(CHECK_LINE::RIGHT, 1, enemy);
    Wait(0.3);
    const auto hasBookedItsCell = [&] {
        return Grid().GetEnemyPositionSet(enemy.EnemyID())->PosX == Pair().currentGameX;
    };
    // The enemy must hold a booking here, as the lambda dereferences it. The stun is to come only
    // once the enemy has booked the pair's own column.
    ASSERT_TRUE(Until(hasBookedItsCell, 1));
    Tell(enemy, TelegramType::EnemyStan, {.AddValue = 8});
    Wait(1);
    // Read after the wait, so that only a blow struck from now on counts.
    const int hp = enemy.currentHp;
    EXPECT_TRUE(Until([&] { return enemy.currentHp < hp; }, 3));
}

TEST_F(Moving, APairGoesForAStrayThatIsStunnedOnItsWayToTheCellItIsSentTo) {
    Start();
    Enemy& enemy = Walker(3, 0);
    Wait(0.1);
    ASSERT_EQ(Grid().GetEnemyPositionSet(enemy.EnemyID())->PosX, FirstColumn + 1);
    Tell(enemy, TelegramType::EnemyStan, {.AddValue = 20});
    enemy.SetPosition(enemy.Position() - engine::Vec2{0.7f, 0});  // the blow has thrown it back
    // The enemy's booking still names this cell, though its position is now 0.7 to the left. No
    // target is named, so the pair has to find the enemy by itself.
    Send(0, FirstColumn + 1, 0);
    EXPECT_TRUE(Until([&] { return enemy.currentHp < PostHp; }, 6));
    const auto fight = Pair().Fsm.CurrentState();
    Wait(1);
    // The same state a second later shows that the pair has stayed in its fight.
    EXPECT_EQ(Pair().Fsm.CurrentState(), fight);
}

TEST_F(Moving, SentAtAnEnemyWhileItComesBackAPairStrikesOnlyOnceItIsThere) {
    Start();
    Pair().SetCurrentHp(0);
    ASSERT_TRUE(Until([] { return !IsOnField(0); }));
    ASSERT_TRUE(Until([] { return IsOnField(0); }));
    const Enemy& enemy = Post(4, 0);
    Send(0, 4, 0, &enemy);
    ASSERT_TRUE(Until([&] { return enemy.currentHp < PostHp; }));
    // Until stops at the first loss of hp, so this is the distance at the moment of the first
    // blow.
    EXPECT_LT(Pair().Position().x - enemy.Position().x, 2 * BattleGridManager::LineW);
}

TEST_F(Moving, AnAngryPairPressesToTheFront) {
    Start();
    Afflict(Ailment(AilmentType::ANGER));
    EXPECT_TRUE(Until([] { return Pair().currentGameX == 4; }, 5));
}

struct Melee : Party, testing::WithParamInterface<int> {
    // Rolls a cell and drops the order if a pair stands there or is heading there. From column 10
    // on, an enemy must be in the cell as well: x = 10 without one gives no order.
    static void SendAnywhere(int pairId) {
        const int x = engine::Random::Range(4, 11), y = engine::Random::Range(0, 3);
        const auto& cell = *Grid().GetPositionSet(x, y);
        const Enemy* enemy = cell.IsEnemy() ? EnemyManager::Instance()->Find(cell.ExistEnemyId[0]) : nullptr;
        const bool isOpen = cell.ExistPairId < 0 && cell.MoveTargetPairId.empty() && (x < 10 || enemy);
        if (isOpen && IsOnField(pairId) && !Pair(pairId).IsDead())
            Send(pairId, x, y, enemy);
    }
};

TEST_P(Melee, AfterWildCommandsAndBlowsEverybodyEndsUpOnACellOfTheirOwn) {
    quest.tree_hp = 1000;
    for (const auto range : {AttackType::SHORT, AttackType::MIDLE, AttackType::LONG})
        AddCard(100010).base_info.attack_type = range;
    AddSupporter(3);
    Start();
    // Seeded after Start, so that the rolls of the rounds depend on the parameter. Seed 1 runs at
    // scale 3 and seed 2 at scale 1.
    engine::Random::Seed(GetParam());
    engine::Time::scale = GetParam() % 2 ? 3 : 1;
    auto stray = Stray();
    stray.attack = 120;
    stray.hp = 900;
    stray.move_speed = 2;
    for (int round = 0; round < 30; ++round) {
        // A negative line means that no enemy is spawned. Even rounds alone still ask for every
        // line: 0, 2 and 4 give 0, 2 and 1.
        if (const int line = Grid().CheckGetEnemyStartPos(round % 3); line >= 0 && round % 2 == 0)
            Spawn(stray, 0, line);
        SendAnywhere(engine::Random::Range(0, 4));
        Wait(0.7 / engine::Time::scale);
    }
    // Fallen pairs must be back as well, or the cells checked below would not cover all four.
    ASSERT_TRUE(Until([] { return Enemies().empty() && State().rebornPairs.empty(); }, 200));
    Settle();
    Wait(1);
    for (int pairId = 0; pairId < 4; ++pairId)
        EXPECT_NE(CellOf(pairId), Cell(-1, -1)) << pairId;
    EXPECT_TRUE(MessageDispatcher::Que().empty());
}
INSTANTIATE_TEST_SUITE_P(Seeds, Melee, testing::Values(1, 2));

TEST_F(Pushed, ASkillPushesTheRowAsFarAsThereIsRoom) {
    Start(2);
    Place(0, 5, 1);
    Place(1, 7, 1);
    Post(9, 1);
    // Between column 5 and the post on 9 lie three cells, one of them taken by pair 1. That leaves
    // two steps of the 3.9 asked for, and the pairs end side by side on 7 and 8.
    Tell(Front(0), TelegramType::PlayerCharaKnockbacked, {.AddValue = 3.9f});
    Wait(0.6);
    EXPECT_EQ(CellOf(0), Cell(7, 1));
    EXPECT_EQ(CellOf(1), Cell(8, 1));
}

TEST_F(Pushed, ACriticalBlowPushesThoseBehindUnlessTheRowEndsAtTheEdge) {
    Start(2);
    const Enemy& enemy = Post(3, 0);
    const auto push = [&](CHECK_LINE line) {
        Pair(0).Knockback(line, 1, enemy);
        Settle();
        return std::pair(CellOf(0), CellOf(1));
    };
    EXPECT_EQ(push(CHECK_LINE::UP), std::pair(Cell(8, 1), Cell(8, 2)));
    Place(0, 7, 1);
    Place(1, 8, 1);
    EXPECT_EQ(push(CHECK_LINE::RIGHT), std::pair(Cell(8, 1), Cell(9, 1)));
    // Pair 1 now stands on column 9, the end of the row, so the same blow moves neither.
    EXPECT_EQ(push(CHECK_LINE::RIGHT), std::pair(Cell(8, 1), Cell(9, 1)));
    EXPECT_EQ(Pair(1).CurrentHp(), 1000);
}

TEST_F(Pushed, APairOnItsWayIsThrownBackOnceAndKeepsItsCommand) {
    Start();
    Place(0, 6, 1);
    const Enemy& enemy = Post(3, 0);
    Afflict(Ailment(AilmentType::FORBID_MOVE).Lasting(1));
    Send(0, 4, 2);
    const engine::Vec2 start = Pair().Position();
    // Two blows take 0.6 seconds, less than the binding of 1 second, so only the blows can move
    // the pair. One cell is 2.4 wide: the second blow must add nothing.
    for (int blow = 0; blow < 2; ++blow) {
        Pair().Knockback(CHECK_LINE::UP, 1, enemy);
        Wait(0.3);
    }
    EXPECT_NEAR(Pair().Position().x, start.x + 2.4f, 0.01f);
    EXPECT_NEAR(Pair().Position().y, start.y, 0.01f);
    Settle();
    EXPECT_EQ(CellOf(0), Cell(4, 2));
}

}  // namespace
}  // namespace Battle
