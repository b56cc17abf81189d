/*
 * Drops items at the feet of a pair and checks what it gains and when. The battle begins in SetUp,
 * and the pair takes items although it is switched off there. Creation answers with null for a
 * kind that does not exist, so its result may be empty.
 */
#include "battle/items/BattleItem.h"
#include "battle/items/BattleItemCreator.h"
#include "tests/battle/enemies/Skirmish.h"

namespace Battle {
namespace {

class Items : public Skirmish {
protected:
    void SetUp() override { Begin(); }
    PlayerPair& Pair() { return *Hero().Pair; }
    engine::Ref<BattleItem> DropAtPair(BattleItem::Kind kind) {
        return BattleItemCreator::Create(Pair().Position(), static_cast<int>(kind));
    }
};

TEST_F(Items, APairStandingOnAnItemTakesItAfterAMoment) {
    Pair().SetCurrentHp(1);
    const auto item = DropAtPair(BattleItem::Kind::LargeHeal);
    Run(0.2f);
    EXPECT_EQ(Pair().CurrentHp(), 1);
    Run(0.3f);
    // A large heal gives half of the maximum on top of the 1 hp left.
    EXPECT_EQ(Pair().CurrentHp(), 1 + Pair().MaxHp() / 2);
    EXPECT_FALSE(item);
}

TEST_F(Items, PointsExperienceAndCuresReachThePair) {
    const float gauge = Controller().SkillPoint();
    Afflict(*Pair().StatusMgr, AilmentType::DARK);
    for (const auto kind : {BattleItem::Kind::SmallSp, BattleItem::Kind::SmallExp, BattleItem::Kind::Cure})
        DropAtPair(kind);
    Run(3);
    EXPECT_GE(Controller().SkillPoint(), gauge + 10);
    EXPECT_EQ(Tally().GetExpCounts[Pair().id], 200);
    EXPECT_FALSE(Pair().StatusMgr->IsAilStatusExist(AilmentType::DARK));
}

TEST_F(Items, APairWithoutHpLeavesTheItemToOthers) {
    const auto item = DropAtPair(BattleItem::Kind::SmallHeal);
    Pair().SetCurrentHp(0);
    Run(1);
    EXPECT_TRUE(item);
    Pair().SetCurrentHp(1);
    // The item has lain there for a second, so 0.1 is enough once the pair has hp again.
    Run(0.1f);
    EXPECT_FALSE(item);
}

TEST_F(Items, ItemsFallWherePairsCanWalk) {
    const BattleItem* item = BattleItemCreator::Create({-12, 1.4f}, 1);
    // A drop far out at -12 is brought back to the edge of the walkable field, give or take 0.26.
    EXPECT_NEAR(item->Position().x, -5.4f, 0.26f);
    EXPECT_EQ(BattleItemCreator::Create({}, 8), nullptr);
}

}  // namespace
}  // namespace Battle
