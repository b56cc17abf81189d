/*
 * Checks a StatusManager without a battle around it: which buffs it keeps, for how long, and what
 * they add up to. Tests hand in parts made from PartRow values, move the clock with FrameAt where
 * time matters, and then ask for counts, sums or cure lists. Timed, zone and passive parts have
 * separate calls to add and remove them, but share one limit per id.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "battle/kernel/GameTime.h"
#include "battle/skills/SkillBuffs.h"
#include "battle/skills/SkillPart.h"
#include "battle/status/StatusManager.h"
#include "engine/scene/World.h"
#include "tests/battle/skills/Parts.h"

using testing::ElementsAre;

namespace Battle {
namespace {

using enum AilmentType;

struct Status : testing::Test {
    // The clock is set, not advanced, so a test can jump ahead or go back to 0. The frame that
    // follows gives the manager its chance to drop what has ended.
    void FrameAt(float battleTime) {
        GameTime::SetBattleTime(battleTime);
        world.Frame(0.02);
    }
    engine::Shared<SkillPartInfo> Add(const PartRow& row) {
        const auto part = row.Made();
        status.AddBuffPart(part);
        return part;
    }

    engine::World world;
    engine::Scene& scene = engine::Scenes::CreateEmpty("Status");
    StatusManager& status = engine::CreateNode("Unit").Add<StatusManager>();
};

TEST_F(Status, ABuffThatLandsTwiceFollowsItsOverlapRule) {
    struct Case {
        OverlapType rule;
        int atTen, afterTen;
    };
    for (const auto [rule, atTen, afterTen] :
         {Case{OverlapType::OverlapTime, 2, 1}, Case{OverlapType::OverlapNoTime, 2, 0},
          Case{OverlapType::NotOverLimit, 1, 0}}) {
        SCOPED_TRACE(static_cast<int>(rule));
        const auto part = Ailment(DARK).Lasting(10).With(&PartRow::overlap_type, rule).Made();
        FrameAt(0);
        EXPECT_TRUE(status.AddBuffPart(part));
        FrameAt(1);
        EXPECT_EQ(status.AddBuffPart(part), rule != OverlapType::NotOverLimit);
        // The first copy ends at 10 and still counts at 10 itself. The copy from 1 lasts until 11
        // with OverlapTime, goes together with the first under OverlapNoTime, and was refused
        // under NotOverLimit.
        FrameAt(10);
        EXPECT_EQ(status.GetAilmentStatusCount(DARK), atTen);
        FrameAt(10.1f);
        EXPECT_EQ(status.GetAilmentStatusCount(DARK), afterTen);
        // Nothing may be left here, since the next rule starts on the same manager.
        FrameAt(11.1f);
        EXPECT_FALSE(status.IsAilStatusExist(DARK));
    }
}

TEST_F(Status, OfOneIdOnlyTheOldestCountUpToItsLimit) {
    const PartRow boost = Ailment(EXP_BOOST).With(&PartRow::overlap_limit, 2);
    status.AddZoneBuffPart(boost.With(&PartRow::value, 100).Made());
    const auto oldest = Add(boost);
    Add(boost.With(&PartRow::value, 10));
    Add(Ailment(EXP_BOOST, 1000));
    // The limit of 2 lets 1 + 10 count; the zone's 100 stands behind the timed parts although it
    // came first. The 1000 has an id of its own. With the oldest gone, 10 + 100 + 1000 gives 1110.
    EXPECT_EQ(status.GetAilmentStatus(EXP_BOOST), 1011);

    status.RemoveBuffPart(oldest);
    EXPECT_EQ(status.GetAilmentStatus(EXP_BOOST), 1110);
}

TEST_F(Status, LeavingOneOfTwoZonesKeepsTheOtherAndCuresReachNeither) {
    // NotOverLimit does not stop zones: the same part goes in once per zone, and neither
    // RemoveBuffPart nor time takes it off.
    const auto fog = Ailment(DARK).With(&PartRow::overlap_type, OverlapType::NotOverLimit).Made();
    status.AddZoneBuffPart(fog);
    status.AddZoneBuffPart(fog);
    status.RemoveBuffPart(fog);
    FrameAt(1000);
    EXPECT_EQ(status.GetAilmentStatusCount(DARK), 2);
    EXPECT_TRUE(status.GetDeBuffStatusList().empty());

    status.RemoveZoneBuffPart(fog);
    EXPECT_EQ(status.GetAilmentStatusCount(DARK), 1);
}

TEST_F(Status, APassivePartStaysUntilItIsTakenOffAndCountsLast) {
    const PartRow boost = StatBuff(BuffStatus::Attack, 5, BuffType::AddBuff).With(&PartRow::overlap_limit, 2);
    const auto passive = boost.With(&PartRow::value, 100).Made();
    status.AddPassiveBuffPart(passive);
    Add(boost.Lasting(1));
    status.AddZoneBuffPart(boost.Made());
    // The timed 5 and the zone's 5 fill the limit of 2. When the timed one ends, the passive 100
    // moves up: 5 + 100.
    EXPECT_EQ(status.GetAddStatus(BuffStatus::Attack), 10);
    FrameAt(1000);
    EXPECT_EQ(status.GetAddStatus(BuffStatus::Attack), 105);
    status.RemovePassiveBuff(passive);
    EXPECT_EQ(status.GetAddStatus(BuffStatus::Attack), 5);
}

TEST_F(Status, StatsAddSharesAndAmountsBeforeFactorsThatLoseTheirSign) {
    EXPECT_EQ(status.Apply(100, BuffStatus::Attack), 100);
    Add(StatBuff(BuffStatus::Attack, 30, BuffType::AddBuff));
    Add(StatBuff(BuffStatus::Attack, 0.7f));
    Add(StatBuff(BuffStatus::Attack, 1.2f, BuffType::MulBuff));
    Add(StatBuff(BuffStatus::Attack, -0.5f, BuffType::MulBuff));
    Add(StatBuff(BuffStatus::Attack, 0, BuffType::MulBuff));
    Add(StatBuff(BuffStatus::Defense, 5));

    // (100 + 100 * 0.7 + 30) * 1.2 * 0.5 = 120: the factor -0.5 counts as 0.5, and the factor 0 is
    // passed over, or the result would be 0.
    EXPECT_FLOAT_EQ(status.Apply(100, BuffStatus::Attack), 120);
    EXPECT_TRUE(status.IsBuffStatusExist(BuffStatus::Attack, false));
    EXPECT_FALSE(status.IsBuffStatusExist(BuffStatus::Defense, false));
}

TEST_F(Status, FiltersAreAlternatives) {
    const auto raise = [](float by) { return StatBuff(BuffStatus::Attack, by, BuffType::AddBuff); };
    Add(raise(1).With(&PartRow::attack_type, AttackType::SHORT).With(&PartRow::character_type, 2));
    Add(raise(10)
            .With(&PartRow::character_type, BattleMain::GroupType::TOLLEN)
            .With(&PartRow::rarity_type, 300));
    Add(raise(100).With(&PartRow::rarity_type, 400));
    // OwnerId is set after the part went in, which works because the manager holds this same part.
    Add(raise(1000).Reaching(SkillAreaType::CHARA_ME))->OwnerId = 1234;
    const auto sum = [&](AttackType range, int chara, int rarity, int owner = 1) {
        return status.GetAddStatus(BuffStatus::Attack, range, owner, PlayerCharaType{chara}, rarity);
    };

    // The row of 1 gets in by its range alone. The row of 10 goes by its group, not its rarity:
    // chara 1 with 300 misses it, chara 7 with 200 gets it.
    EXPECT_EQ(sum(AttackType::SHORT, 1, 300), 1);
    EXPECT_EQ(sum(AttackType::LONG, 2, 400), 101);
    EXPECT_EQ(sum(AttackType::LONG, 7, 200), 10);
    EXPECT_EQ(sum(AttackType::LONG, 1, 200, 1234), 1000);
    // Without a chara to compare, only the row with a range drops out: 10 + 100 + 1000.
    EXPECT_EQ(status.GetAddStatus(BuffStatus::Attack), 1110) << "an enemy";

    const auto forTheOwner = StatusManager::GetCheckTargetTypeList(
        status.GetCheckAreaTypeList(1234), AttackType::SHORT, PlayerCharaType::CAST_01, 400);
    EXPECT_EQ(StatusManager::GetStatus(BuffStatus::Attack, forTheOwner, StatusManager::CheckType::Add), 1101);
}

TEST_F(Status, AilmentsAndLoweredStatsAreCuredApart) {
    const auto poison = Add(Ailment(POISON));
    const auto weakness = Add(Lowering(BuffStatus::Attack));
    const auto slowSkill = Add(Ailment(COOL_TIME_UP, -2));
    Add(Ailment(COOL_TIME_UP, 2));
    Add(Lowering(BuffStatus::MaxHp));
    const auto stun = SkillPartInfo::CreateStanSkillPartInfo(1.5f);
    status.AddBuffPart(stun);

    EXPECT_THAT(status.GetDeBuffStatusList(), ElementsAre(poison, stun));
    // The sign decides for COOL_TIME_UP: -2 is listed, 2 is not. A lowered MaxHp is in neither
    // list.
    EXPECT_THAT(status.GetDownStatusList(), ElementsAre(weakness, slowSkill));
    EXPECT_EQ(status.BuffSets().back().EndTime, 5.5f);
}

TEST_F(Status, EscapesAreUsedUpOneAfterTheOtherAndTheIconsLearnOfIt) {
    Add(Ailment(ESCAPE, 2.7f));
    Add(Ailment(ESCAPE, 1));
    const int changes = status.NowUpdateIcon();
    FrameAt(1);
    EXPECT_EQ(status.NowUpdateIcon(), changes);

    // An escape of 2.7 is good for two hits and the one of 1 for a third, so the fourth finds
    // nothing.
    for (int hit = 0; hit < 3; ++hit)
        EXPECT_TRUE(SkillPart::CheckEscape(&status));
    EXPECT_FALSE(SkillPart::CheckEscape(&status));
    // The clock stays at 1, so use and not time ends the escapes; this frame clears them away.
    FrameAt(1);
    EXPECT_FALSE(status.IsAilStatusExist(ESCAPE));
    EXPECT_GT(status.NowUpdateIcon(), changes);
}

// Resistances add up, 0.2 + 0.3 leaving 0.5, but a negative one is ignored: 1 - 0.4 = 0.6. The
// ends are special: 0 means that no resistance applies, and 1 stands for a full one. A specific
// resistance replaces the general one, so a lowered Attack gets 1 - 0.3 = 0.7.
TEST_F(Status, AResistanceTellsTheShareThatGetsThrough) {
    struct Case {
        std::vector<PartRow> held;
        PartRow coming;
        float guarded;
    };
    const PartRow general = Ailment(RESISTANCE_ALL_DOWN_STATUS, 0.9f);
    const Case cases[] = {
        {{}, Ailment(POISON), 0},
        {{Ailment(RESISTANCE_POISON, 0.2f), Ailment(RESISTANCE_POISON, 0.3f)}, Ailment(POISON), 0.5f},
        {{Ailment(RESISTANCE_POISON, -0.1f), Ailment(RESISTANCE_POISON, 0.4f)}, Ailment(POISON), 0.6f},
        {{Ailment(RESISTANCE_POISON, 1)}, Ailment(POISON), 1},
        {{Ailment(RESISTANCE_POISON, 1)}, Ailment(DEADLY_POISON), 0},
        {{general}, Ailment(POISON), 0},
        {{general}, Ailment(LEVEL_UP_EXP_DOWN), 0.1f},
        {{general}, Ailment(COOL_TIME_UP, 2), 0},
        {{general}, Lowering(BuffStatus::Footing), 0.1f},
        {{general}, Lowering(BuffStatus::MaxHp), 0},
        {{general}, StatBuff(BuffStatus::Attack, 0.5f), 0},
        {{general, Ailment(RESISTANCE_ATTACK_DOWN, 0.3f)}, Lowering(BuffStatus::Attack), 0.7f},
    };
    for (const Case& test : cases) {
        auto& holder = engine::CreateNode("Holder").Add<StatusManager>();
        for (const PartRow& row : test.held)
            holder.AddBuffPart(row.Made());
        EXPECT_NEAR(SkillBuffs::CheckResistanceBuff(holder, *test.coming.Made()), test.guarded, 1e-5)
            << "case " << &test - cases;
    }
}

}  // namespace
}  // namespace Battle
