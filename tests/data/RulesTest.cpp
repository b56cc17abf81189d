/*
 * Pins the numbers that the rules give for stats, prices, bonuses, experience, skill chances, open
 * slots, rank letters, resistances and constant tables. Rules that need no table are called with
 * plain values. For the others a test builds a few rows and sets them on a local Master first,
 * because the rule is not passed the tables and has to find them there. Many inputs sit on an
 * edge: the last level, a threshold and its neighbour, or an id without a row.
 */
#include <gtest/gtest.h>

#include "Master.h"
#include "app/time/UnixTime.h"
#include "data/player/CardData.h"
#include "data/player/ItemData.h"
#include "data/rules/BattleAttrResistData.h"
#include "data/rules/CharacterUtil.h"
#include "data/rules/ConstsSettings.h"
#include "data/rules/GameConstants.h"
#include "data/rules/LogicUtil.h"
#include "tests/Errors.h"

using namespace N7::Data;
using N7::Utils::LogicUtil;
using Container = MasterDataContainer;

TEST(Rules, StatsGrowWithLevels) {
    // With growth 1 the value rises in equal steps: level 25 has done 24 of 49, so 100 + 900 * 24
    // / 49 = 540.8, and the fraction is cut. Levels past 50 stay at 1000.
    const auto stat = [](int level, float growth) {
        return LogicUtil::CalcParamByLevel(level, 1, 50, 100, 1000, growth);
    };
    EXPECT_EQ(stat(1, 1), 100);
    EXPECT_EQ(stat(25, 1), 540);
    EXPECT_EQ(stat(50, 1), 1000);
    EXPECT_EQ(stat(99, 1), 1000);
    EXPECT_EQ(stat(1, GrowthKind::GetValue(0)), 1000);
    EXPECT_EQ(LogicUtil::CalcParamByLevel(5, 5, 5, 10, 20, 1), 20) << "a card with one level only";

    // The extra 50 counts only at the last level: level 49 gives 981.6 cut to 981, level 50 gives
    // 1000 + 50. Potential 3 then doubles 1050 to 2100.
    const auto life = [](int level, int potential) {
        return LogicUtil::CalcHitpointByLevel(level, 1, 50, 100, 1000, 1, potential, 50, 0.5f);
    };
    EXPECT_EQ(life(49, 0), 981);
    EXPECT_EQ(life(50, 0), 1050);
    EXPECT_EQ(life(50, 3), 2100);
    EXPECT_THROW(GrowthKind::GetValue(6), std::out_of_range);
}

TEST(Rules, PricesAndCosts) {
    EXPECT_EQ(LogicUtil::CalcRequiredEnhacementMoney(3, 10, 1.5), 1260);
    // The price runs from the third argument to the fourth while the quantity goes from 1 to 3, so
    // quantity 2 is halfway. Below, 3.5 becomes 4 by the same rounding.
    EXPECT_EQ(LogicUtil::CalcPriceByQuantity(2, 3, 0, 5, 1), 2) << "2.5 goes to the even neighbour";
    EXPECT_EQ(LogicUtil::CalcPriceByQuantity(2, 3, 0, 7, 1), 4);
    // For a falling price the order of rounding shows: the change of -2.5 becomes -2 and 5 - 2 is
    // 3, while rounding the sum 2.5 would give 2.
    EXPECT_EQ(LogicUtil::CalcPriceByQuantity(2, 3, 5, 0, 1), 3);
    EXPECT_EQ(LogicUtil::CalcPriceByQuantity(9, 3, 10, 70, 1), 70);
    // A range of one quantity yields the start price, unlike the card with one level above, which
    // gets its maximum.
    EXPECT_EQ(LogicUtil::CalcPriceByQuantity(1, 1, 10, 70, 1), 10);

    const int64_t now = N7::Utils::UnixTime::Now();
    EXPECT_EQ(LogicUtil::CalcForceCompleteClubWorkingBillingPoint(now - 5), 0);
    // Every started 3600 costs 10. The times lie 100 to either side of that limit, so a clock tick
    // between Now and the call can't change the result.
    EXPECT_EQ(LogicUtil::CalcForceCompleteClubWorkingBillingPoint(now + 3500), 10);
    EXPECT_EQ(LogicUtil::CalcForceCompleteClubWorkingBillingPoint(now + 3700), 20);
}

TEST(Rules, FriendsHelpEachOther) {
    EXPECT_EQ(LogicUtil::CalcAssistBonus(0), std::pair(0, 0));
    EXPECT_EQ(LogicUtil::CalcAssistBonus(1), std::pair(202, 100));
    // The bonus stops growing at level 10000.
    EXPECT_EQ(LogicUtil::assist_level_hit_point_bonus(10001), LogicUtil::assist_level_hit_point_bonus(10000));

    Master master;
    std::vector<MasterFamiliarityLevelsData> levels(3);
    for (int i = 0; i < 3; ++i) {
        levels[i].id = levels[i].level = i + 1;
        // max_exp is a running total, so level 2 spans 100 to 200 and 150 is half of it. Level 3
        // repeats 200 and has no span to divide by; it must read as full.
        levels[i].max_exp = i < 2 ? 100 * (i + 1) : 200;
    }
    master.Set(&Container::familiarityLevels, levels);
    EXPECT_FLOAT_EQ(LogicUtil::GetFamiliarityPercentage(1, 25), 0.25f);
    EXPECT_FLOAT_EQ(LogicUtil::GetFamiliarityPercentage(2, 150), 0.5f);
    EXPECT_FLOAT_EQ(LogicUtil::GetFamiliarityPercentage(3, 150), 1);
}

TEST(Rules, ExperienceLeadsToLevels) {
    Master master;
    std::vector<MasterCardLevelData> levels(4);
    // The columns are level_category, level and max_exp. The row of category 2 stands in between
    // to show that other categories are skipped, and -1 leaves the last level without an upper
    // limit, so 999 still finds level 3.
    const int rows[][3] = {{1, 1, 100}, {2, 1, 7}, {1, 2, 300}, {1, 3, -1}};
    for (int i = 0; i < 4; ++i) {
        levels[i].id = i;
        levels[i].level_category = rows[i][0];
        levels[i].level = rows[i][1];
        levels[i].max_exp = rows[i][2];
    }
    master.Set(&Container::cardLevels, levels);
    // max_exp itself still belongs to the level: 100 is level 1 and 101 is level 2.
    EXPECT_EQ(LogicUtil::GetLevelFromExp(1, 100)->level, 1);
    EXPECT_EQ(LogicUtil::GetLevelFromExp(1, 101)->level, 2);
    EXPECT_EQ(LogicUtil::GetLevelFromExp(1, 999)->level, 3);
    EXPECT_FALSE(LogicUtil::GetLevelFromExp(3, 1));
    // The start of level 2 comes from the row before it in the same category: (200 - 100) / (300 -
    // 100) = 0.5.
    EXPECT_FLOAT_EQ(LogicUtil::GetLevelUpProgress(levels[2], 200), 0.5f);
    EXPECT_FLOAT_EQ(LogicUtil::GetLevelUpProgress(levels[3], 999), 1);
}

TEST(Rules, ItemsRaiseSkillsByChance) {
    Master master;
    // Skill 5 reaches its step row through category 2, and the current level 3 picks the row.
    auto skill = With<MasterActiveSkillData>([](auto& row) {
        row.id = 5;
        row.level_category = 2;
    });
    auto step = With<MasterActiveSkillLevelData>([](auto& row) {
        row.level_categoy = 2;
        row.level = 3;
        row.level_up_param = 400;
    });
    master.Set(&Container::activeSkills, {skill});
    master.Set(&Container::activeSkillsLevel, {step});
    EnhancementItemData food;
    food.active_skill_level_potential = 50;
    EXPECT_FLOAT_EQ(LogicUtil::CalcEnchancementSkillLevelUpChance(food, 5, 3, 4), 0.5f);
    // Level 4 has no step row and also equals the last argument, so there is nothing to gain. An
    // unknown skill id gives 0 as well instead of failing.
    EXPECT_EQ(LogicUtil::CalcEnchancementSkillLevelUpChance(food, 5, 4, 4), 0);
    EXPECT_EQ(LogicUtil::CalcEnchancementSkillLevelUpChance(food, 6, 3, 4), 0);
}

TEST(Rules, CardsOpenPlacesAsTheyEvolve) {
    Master master;
    const int rarities[] = {400, 500};
    std::vector<MasterCardData> rows(2);
    for (int i = 0; i < 2; ++i) {
        // Id and rarity are equal, so the id given to CardData also tells which rarity is tested.
        rows[i].id = rows[i].rarity = rarities[i];
        rows[i].evolution_level = 5;
    }
    master.Set(&Container::cards, rows);
    CardData card(500);
    // Read as bits, 47 is 32 + 15, so rarity 500 has one bit more than the 15 of rarity 400. At
    // evolution level 1 only the lowest bit is left.
    EXPECT_EQ(LogicUtil::CheckOpenSlotByEvolution(&card), 47);
    card.evolution_level = 1;
    EXPECT_EQ(LogicUtil::CheckOpenSlotByEvolution(&card), 1);
    card = CardData(400);
    EXPECT_EQ(LogicUtil::CheckOpenSlotByEvolution(&card), 15);
    EXPECT_EQ(LogicUtil::CheckOpenSlotByEvolution(nullptr), 0);
}

TEST(Rules, LettersStandForStats) {
    EXPECT_EQ(LogicUtil::ConvertWeightRank(40), "F-");
    EXPECT_EQ(LogicUtil::ConvertWeightRank(1008), "B+");
    // 1008 and 1009 are the two sides of one threshold, so moving it by one breaks a check.
    EXPECT_EQ(LogicUtil::ConvertWeightRank(1009), "A-");
    EXPECT_EQ(LogicUtil::ConvertAgilityRank(100000), "S+");
    EXPECT_EQ(LogicUtil::ConvertCriticalRank(103), "C-");
}

TEST(Rules, ResistanceTakesFromDamage) {
    using Battle::BattleMain::AttackType;
    using Battle::BattleMain::AttributeType;
    // Resistances are percentages, and fields left out are 0, which is why blue damage passes
    // unchanged.
    BattleAttrResistData resist{.element_red = 30, .element_purple = 150, .type_long = 50};
    EXPECT_EQ(resist.ResistDamage(1000, AttributeType::RED), 700);
    // Element and attack type multiply: 1000 * 0.7 * 0.5 = 350. Adding the percentages would give
    // 200.
    EXPECT_EQ(resist.ResistDamage(1000, AttributeType::RED, AttackType::LONG), 350);
    // Above 100 percent the result goes below zero and is not clamped: 1000 * (1 - 1.5) = -500.
    EXPECT_EQ(resist.ResistDamage(1000, AttributeType::PURPLE), -500);
    EXPECT_EQ(resist.ResistDamage(1000, AttributeType::BLUE), 1000);
}

TEST(Constants, MapToPicturesAndWords) {
    EXPECT_EQ(ConstsSettings::Element2Index(Element::All), 0);
    EXPECT_EQ(ConstsSettings::Element2Index(Element::Violet), 4);
    EXPECT_EQ(ConstsSettings::Rarity2Index(AccessoryRarity::All), 0);
    EXPECT_EQ(ConstsSettings::Rarity2Index(CardRarity::UR), 5);
    // A value outside the enum falls back to index 0, the same as All.
    EXPECT_EQ(ConstsSettings::Rarity2Index(static_cast<ItemRarity>(250)), 0);
    EXPECT_EQ(ConstsSettings::GetClubCharacterSuffix(31), "なの");
    EXPECT_EQ(ConstsSettings::GetClubCharacterSuffix(26), ConstsSettings::GetClubCharacterSuffix(999));
    EXPECT_EQ(ConstsSettings::GetCharaNameBoardColor(Battle::BattleMain::PlayerCharaType::CAST_58),
              ColorOf(0x63, 0xbf, 0xc5));
}

TEST(Constants, CharactersComeFromTowns) {
    ExpectErrors("no group pattern");
    using Battle::BattleMain::GroupType;
    using N7::Utils::CharacterUtil;
    const auto is = [](int character, GroupType town) {
        return CharacterUtil::CheckBattleGroupType(
            static_cast<Battle::BattleMain::PlayerCharaType>(character), town);
    };
    EXPECT_TRUE(is(15, GroupType::VORLA));
    EXPECT_FALSE(is(15, GroupType::MARSK));
    EXPECT_TRUE(is(18, GroupType::MARSK));
    // Group 107 has no pattern: the answer is false, and the error announced at the top of the
    // test is reported.
    EXPECT_FALSE(is(1, static_cast<GroupType>(107)));
    EXPECT_TRUE(CharacterUtil::CheckOfCollaborationCharacter(Battle::BattleMain::PlayerCharaType::CAST_50));
    EXPECT_FALSE(CharacterUtil::CheckOfCollaborationCharacter(Battle::BattleMain::PlayerCharaType::CAST_31));
}

TEST(Constants, BeginnersGainMoreInNormalChapters) {
    auto chapter = With<MasterChapterData>([](auto& row) { row.event_type = 2; });
    auto hard = With<MasterStageData>([](auto& row) { row.difficulty = 1; });
    // A null chapter or stage doesn't rule the campaign out. A chapter of event type 2 or a stage
    // of difficulty 1 does, each on its own.
    EXPECT_TRUE(ConstsSettings::CheckBeginnerCampaign(1, nullptr, nullptr));
    EXPECT_FALSE(ConstsSettings::CheckBeginnerCampaign(0, nullptr, nullptr));
    EXPECT_FALSE(ConstsSettings::CheckBeginnerCampaign(1, &chapter, nullptr));
    EXPECT_FALSE(ConstsSettings::CheckBeginnerCampaign(1, nullptr, &hard));
}
