/*
 * Checks how experience reaches a pair and turns into levels. Gain() empties the pair's store,
 * sends one message and reads what is left, so a gain that buys a level comes back reduced by its
 * cost. Levels arrive some time after they are bought or forced, which is why the tests wait
 * before they look at levels and strength.
 */
#include "tests/battle/pairs/Party.h"

namespace Battle {
namespace {

struct Experience : Party {
    static ExtraMessage Kill(int exp, AttributeType attribute = AttributeType::RED) {
        return {.enemyAlive = EnemySendAliveStatus::DEAD,
                .enemyAttributeType = attribute,
                .enemyExp = exp,
                .enemyId = 7};
    }
    static int Gain(const ExtraMessage& source) {
        Pair().Exp = 0;
        Tell(Pair(), TelegramType::PlayerPairExpGet, source);
        return Pair().Exp;
    }
};

TEST_F(Experience, AdvantageTriplesItAndAilmentsRaiseOrLowerIt) {
    Start();
    const ExtraMessage hit{.enemyAlive = EnemySendAliveStatus::ALIVE,
                           .enemyAttributeType = AttributeType::GREEN,
                           .enemyExpPerAttack = 2};
    const auto gains = [&] {
        return std::vector{Gain(Kill(10)), Gain(Kill(10, AttributeType::GREEN)), Gain(hit),
                           Gain({.AddValue = 20})};
    };
    // A green enemy triples kills and single hits: 10 * 3 and 2 * 3. Experience without an enemy
    // stays at 20.
    EXPECT_EQ(gains(), (std::vector{10, 30, 6, 20}));
    EXPECT_EQ(State().GetExpCounts.at(11), 66);
    Afflict(Ailment(AilmentType::EXP_BOOST, 0.5f));
    EXPECT_EQ(gains(), (std::vector{15, 45, 9, 30}));
    Afflict(Ailment(AilmentType::LEVEL_UP_EXP_DOWN, 2));
    // The decrease comes off the factor of the attribute before the boost applies: (3 - 2) * 10 *
    // 1.5 = 15. For a plain kill 1 - 2 falls below zero and gives 0. Single hits are spared.
    EXPECT_EQ(gains(), (std::vector{0, 15, 9, 0}));
    Afflict(Ailment(AilmentType::SPECIFC_DESTROY_EXP_GET, 2));
    // This one raises kills alone by 2, which evens out the decrease: (1 - 2 + 2) * 10 * 1.5 = 15.
    EXPECT_EQ(gains(), (std::vector{15, 45, 9, 0}));
}

TEST_F(Experience, ASkillsKillingBonusCountsOnceAndRoundsHalvesToEven) {
    Start();
    // The bonus is rounded by itself and then added: 7.5 becomes 8, so 15 + 8 = 23, and 2.5
    // becomes 2, so 5 + 2 = 7.
    for (const auto& [exp, total] : {std::pair(15, 23), std::pair(5, 7)}) {
        Pair().ActiveSkillKillingDic[7] = 0.5f;
        EXPECT_EQ(Gain(Kill(exp)), total);
        EXPECT_EQ(Gain(Kill(exp)), exp);
    }
}

TEST_F(Experience, AGainBuysOneLevelWhichComesHalfASecondLater) {
    Start();
    Pair().SetCurrentHp(500);
    // Level 2 costs 100. The 300 left would pay for the next at 150, but no second level follows
    // without a new gain.
    EXPECT_EQ(Gain(Kill(400)), 300);
    EXPECT_EQ(Pair().LevelUpCost, 150);
    Wait(0.45);
    EXPECT_EQ(Pair().BattleLevel, 1);
    Wait(3);
    EXPECT_EQ(Pair().BattleLevel, 2);
    EXPECT_EQ(Pair().MaxHp(), 1100);
    // The pair gains the 100 HP by which its maximum grew and is not healed fully.
    EXPECT_EQ(Pair().CurrentHp(), 600);
    EXPECT_EQ(Front().CalAttack(), 110);
    EXPECT_NEAR(Front().CalAttackPace(), 1 / 1.08f, 1e-5f);
    EXPECT_FLOAT_EQ(Controller().SkillPoint(), 5);
    EXPECT_EQ(BattlePrepareController::battleLog().pairLog[0].rankUpCount, 1);
}

TEST_F(Experience, ForcedLevelsDropWhatWasGatheredAndEndAtTen) {
    Start();
    Pair().Exp = 80;
    Tell(Pair(), TelegramType::PlayerPairSkillLevelUp, {.AddValue = 2});
    Wait(0.6);
    EXPECT_EQ(std::tuple(Pair().BattleLevel, Pair().Exp, Pair().LevelUpCost), std::tuple(3, 0, 225));
    // 3 + 8 would be 11.
    Tell(Pair(), TelegramType::PlayerPairSkillLevelUp, {.AddValue = 8});
    Wait(0.6);
    EXPECT_EQ(Pair().BattleLevel, 10);
}

}  // namespace
}  // namespace Battle
