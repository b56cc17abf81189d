/*
 * Checks the blows that pairs give and take. Striking tests order single attacks from a character
 * that would not strike by itself and measure when and how much an enemy loses; Watching leaves
 * the pair to act alone. Struck tests send blows, poison, drains and stuns to the pair and read
 * its HP. An ordinary hit takes 100 HP, so the losses tell how many hits landed or by which rate
 * they were changed.
 */
#include "tests/battle/pairs/Party.h"

namespace Battle {
namespace {

struct Striking : Party {
    // The character strikes only when the test says so.
    void StartAs(AttackType range, PlayerCharaType who = PlayerCharaType::CAST_01) {
        Deck(0).base_info.attack_type = range;
        Deck(0).base_info.character_type = who;
        // So long a pause between attacks keeps its own blows out of the measurements.
        Deck(0).base_info.attack_pace = 1e6f;
        Start();
    }
    // Gives up after 3 s, so an enemy that is never hurt yields a time no expectation here
    // accepts.
    double SecondsUntilHurt(const Enemy& enemy) {
        const int hp = enemy.currentHp;
        const float start = GameTime::BattleTime();
        Until([&] { return enemy.currentHp < hp; }, 3);
        return GameTime::BattleTime() - start;
    }
    // Holds for an enemy that was posted with PostHp and has not been healed since.
    static int Lost(const Enemy& enemy) { return PostHp - enemy.currentHp; }
};

TEST_F(Striking, AFrontBlowLandsAfterHalfASecondABackOneAfterAWhole) {
    // The back character needs the same long pause, or its own blows would spoil the times.
    AddSupporter().attack_pace = 1e6f;
    StartAs(AttackType::SHORT);
    Enemy& enemy = Post(7, 1);
    Front().Attack(enemy);
    EXPECT_NEAR(SecondsUntilHurt(enemy), 0.5, 0.04);
    Pair().charaBack->Attack(enemy);
    EXPECT_NEAR(SecondsUntilHurt(enemy), 1.0, 0.04);
}

TEST_F(Striking, AShotTakesItsFlightAndABlowWithoutEffectNoTime) {
    StartAs(AttackType::LONG);
    Enemy& enemy = Post(3, 1);
    Front().AttackAnime(&enemy);
    // 0.2 s until the shot leaves and 12 / 26 s of flight, about 0.66 s together.
    EXPECT_NEAR(SecondsUntilHurt(enemy), 0.2 + 12 / 26.0, 0.04);
    Front().charaType = PlayerCharaType::CAST_18;
    Front().AttackAnime(&enemy);
    // No frame passes between the order and this line, so the second 100 must have been taken
    // within the call.
    EXPECT_EQ(Lost(enemy), 200);
}

TEST_F(Striking, WhoHasGotPastComesBeforeWhoIsAheadAndOtherLinesLast) {
    StartAs(AttackType::LONG);
    Place(0, 7, 1);
    // Listed from the least to the most urgent. Earlier enemies stay, so each newcomer has to win
    // against all before it: another line, then ahead by two columns, then by one, then already
    // past the pair at column 7.
    for (const auto& [x, y] : {Cell(7, 2), Cell(5, 1), Cell(6, 1), Cell(9, 1)}) {
        const Enemy& newcomer = Post(x, y);
        Wait(0.1);
        EXPECT_EQ(Front().SearchAttackTargetEnemy(), &newcomer) << x << "," << y;
    }
}

TEST_F(Striking, AMiddleRangeFighterStrikesAllInReachAtItsPace) {
    Deck(0).base_info.attack_type = AttackType::MIDLE;
    Start();
    const Enemy &near = Post(7, 1), &beside = Post(8, 2), &far = Post(4, 1);
    // Time for three blows of 100 at a pace of one per second, with a little to spare.
    Wait(2.8);
    EXPECT_EQ(Lost(near), 300);
    EXPECT_EQ(Lost(beside), 300);
    EXPECT_EQ(Lost(far), 0);
}

TEST_F(Striking, ExtraHitsEndWithTheirCountOrTheirTime) {
    StartAs(AttackType::SHORT);
    Enemy& enemy = Post(7, 1);
    const auto hits = [&] {
        // Refilled before each attack, so the loss divided by 100 is the number of hits of this
        // attack alone.
        enemy.currentHp = PostHp;
        Front().Attack(enemy);
        Wait(1);
        return Lost(enemy) / 100;
    };
    // Two extra hits for one attack, with plenty of time: 3 hits, then 1 again.
    Front().SetMultiStageAttackSkill(2, 1, 100, 0.1f);
    EXPECT_EQ(hits(), 3);
    EXPECT_EQ(hits(), 1);
    // One extra hit for up to 100 attacks, but only for half a second. The wait inside hits()
    // outlasts it.
    Front().SetMultiStageAttackSkill(1, 100, 0.5f, 0.1f);
    EXPECT_EQ(hits(), 2);
    EXPECT_EQ(hits(), 1);
}

TEST_F(Striking, APiercingShotWeakensAlongItsLineUntilItIsSpent) {
    StartAs(AttackType::LONG);
    Afflict(Ailment(AilmentType::PIERCE_UP, -0.25f));
    auto& pierce = *Pair().StatusMgr->BuffSets()[0].part;
    // The shot may go on through two more enemies after the first.
    pierce.hitMin = pierce.hitMax = 2;
    Enemy* line[] = {&Post(7, 1), &Post(6, 1), &Post(5, 1), &Post(4, 1), &Post(6, 2), &Post(9, 1)};
    Front().AttackAnime(line[0]);
    Wait(1);
    std::vector<int> lost;
    for (const Enemy* enemy : line)
        lost.push_back(Lost(*enemy));
    // The loss grows by a quarter of the full damage at each enemy: 100, 75, 50, and the fourth is
    // out of reach. The enemy on the next line and the one behind the shooter are not touched.
    EXPECT_EQ(lost, (std::vector{100, 75, 50, 0, 0, 0}));
}

TEST_F(Striking, APiercingBlowWithoutEffectPassesThroughAsWell) {
    StartAs(AttackType::SHORT, PlayerCharaType::CAST_18);
    Afflict(Ailment(AilmentType::PIERCE_UP, -0.25f));
    for (const AttackType range : {AttackType::SHORT, AttackType::LONG}) {
        Front().attackType = range;
        Enemy &near = Post(8, 1), &behind = Post(8, 1);
        Wait(0.1);
        Front().AttackAnime(&near);
        Wait(0.5);
        // 100 for one and 75 for the other. Both stand on the same cell, so the sum is compared.
        EXPECT_EQ(Lost(near) + Lost(behind), 175) << static_cast<int>(range);
        // Both must be gone before the next round, or they would be in the way of its blow.
        near.Die();
        behind.Die();
        Wait(1);
    }
}

// An enemy alone on each cell around the pair: whoever is seen must be fought, not stared at.
struct Watching : Party, testing::WithParamInterface<AttackType> {};

TEST_P(Watching, WhoComesIntoSightIsStruckWithinTwoSeconds) {
    Deck(0).base_info.attack_type = GetParam();
    Start();
    Place(0, 7, 1);
    int seen = 0;
    for (int x = 1; x <= 10; ++x)
        for (int y = 0; y < 3; ++y) {
            if (Cell(x, y) == Cell(7, 1))
                continue;
            // A Ref and not a plain reference, because it turns empty once the enemy is destroyed,
            // and isBack waits for that.
            const engine::Ref<Enemy> enemy = &Post(x, y);
            Wait(0.2);
            // To be seen means to be a target for attack or for approach. Enemies the pair does
            // not notice are no failure.
            if (!Front().AttackTargetEnemys.empty() || !Front().MoveTargetEnemys.empty()) {
                ++seen;
                EXPECT_TRUE(Until([&] { return enemy->currentHp < PostHp; }, 2)) << x << "," << y;
            }
            enemy->Die();
            const auto isBack = [&] { return !enemy && CellOf(0) == Cell(7, 1) && !Pair().IsMove(); };
            // Each cell is tried from the same start: enemy gone, pair back home and at rest.
            ASSERT_TRUE(Until(isBack, 5)) << x << "," << y;
        }
    // Without this the test would also pass if the pair never noticed anyone.
    EXPECT_GT(seen, 3);
}
INSTANTIATE_TEST_SUITE_P(All, Watching,
                         testing::Values(AttackType::SHORT, AttackType::MIDLE, AttackType::LONG));

struct Struck : Party {
    // The HP is read right after the message, so the damage has to be dealt within it.
    static int Blow(Enemy& enemy) {
        const int before = Pair().CurrentHp();
        Tell(Front(), TelegramType::PlayerCharaWasCountered, {.enemy = &enemy});
        return before - Pair().CurrentHp();
    }
};

TEST_F(Struck, DefenceLeavesOneHpOfDamageAndCutsMultiply) {
    // Footing that cannot be used up keeps the blows from becoming critical.
    Deck(0).base_info.footing_point = 1e9f;
    Deck(0).base_info.defense = 20;
    Start();
    Enemy& enemy = Post(3, 1);
    EXPECT_EQ(Blow(enemy), 80);
    Afflict(Ailment(AilmentType::SPECIFC_DEFENSE_DAMAGE_CUT, 0.5f));
    Afflict(Ailment(AilmentType::SPECIFC_DEFENSE_DAMAGE_CUT, 0.5f));
    // 80 * 0.5 * 0.5 = 20. If the cuts were added, nothing would be left of the damage.
    EXPECT_EQ(Blow(enemy), 20);
    // Defence 20 exceeds the attack of 10, yet 1 remains.
    EXPECT_EQ(Front().CalcDamage(10, AttackCompatibitityType::NORMAL), 1);
    enemy.baseStatus.hitRate = 0;
    EXPECT_EQ(Blow(enemy), 0);
}

TEST_F(Struck, WithoutFootingEachBlowIsCriticalAndAReelingPairIsSpared) {
    Start();
    Enemy& enemy = Post(3, 1);
    // A critical blow takes 100 * 1.5. The next finds the pair reeling and takes nothing, and the
    // pair ends one column further back.
    EXPECT_EQ(Blow(enemy), 150);
    EXPECT_EQ(Blow(enemy), 0);
    Settle();
    EXPECT_EQ(CellOf(0), Cell(9, 1));
}

TEST_F(Struck, OnlyDeadlyPoisonKillsAndSkillsLeaveTheirMinimum) {
    Start();
    Pair().SetCurrentHp(150);
    for (int twice = 0; twice < 2; ++twice) {
        // 150 - 80 would be 70, below the minimum of 100, so the HP stops there. The second call
        // finds it at the minimum and changes nothing.
        Pair().SkillDirectDamage(80, 100, true, true);
        EXPECT_EQ(Pair().CurrentHp(), 100);
    }
    // The last argument decides whether the damage may kill; without it the pair keeps 1 HP.
    Pair().PairDamage(500, false, true, true, false);
    EXPECT_EQ(Pair().CurrentHp(), 1);
    Pair().PairDamage(500, false, true, true, true);
    EXPECT_TRUE(Pair().IsDead());
    Pair().PairDamage(500, false, true, true, false);
    EXPECT_TRUE(Pair().IsDead()) << "poison must not bring it back to 1 HP";
}

TEST_F(Struck, DrainsMindTheKindOfHitAndHealingStopsAtTheMaximum) {
    Start();
    const Enemy& enemy = Post(3, 1);
    Afflict(Ailment(AilmentType::ATTACK_HP_DRAIN, 0.5f));
    // Kind 0 drains from normal hits, 2 from skills and 1 from both. Half of 101 is cut to 50.
    const struct { int kind, normal, skill; } cases[] = {{0, 50, 0}, {1, 50, 50}, {2, 0, 50}};
    for (const auto& [kind, normal, skill] : cases) {
        Pair().StatusMgr->BuffSets()[0].part->hitMax = kind;
        for (const bool isSkill : {false, true}) {
            Pair().SetCurrentHp(100);
            Pair().PairAttackHpDrainCheck(enemy, 101, isSkill);
            EXPECT_EQ(Pair().CurrentHp() - 100, isSkill ? skill : normal) << kind;
        }
    }
    // The largest int must not overflow when added to the HP; the result stops at 1000.
    Pair().PairHeal(std::numeric_limits<int>::max());
    EXPECT_EQ(Pair().CurrentHp(), 1000);
    Afflict(StatBuff(BuffStatus::MaxHp, 0.2f));
    // The higher maximum does not heal by itself, it just makes room: 1000 + 50.
    Front().Heal(50);
    EXPECT_EQ(Pair().CurrentHp(), 1050);
}

TEST_F(Struck, ResistanceShortensAStunAndASecondOneAddsNothing) {
    Start();
    Afflict(Ailment(AilmentType::RESISTANCE_STAN_TIME, 0.5f));
    Tell(Front(), TelegramType::PlayerCharaStan, {.AddValue = 2});
    Wait(2.9);
    EXPECT_TRUE(Pair().Has(AilmentType::STAN));
    // Comes shortly before the first stun ends. If it started anew or added time, the pair would
    // still be stunned 0.2 s later.
    Tell(Front(), TelegramType::PlayerCharaStan, {.AddValue = 2});
    Wait(0.2);
    EXPECT_FALSE(Pair().Has(AilmentType::STAN));
}

}  // namespace
}  // namespace Battle
