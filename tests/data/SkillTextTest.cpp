/*
 * Checks how placeholders in skill descriptions become numbers, and how a skill row lists its
 * parts, sounds and status icon. ReplaceParamedPlacement works on a plain array of values, while
 * ReplaceInfo first works out the values for a level and also knows the cost and cool time.
 */
#include <gtest/gtest.h>

#include "data/master/SkillTables.h"
#include "data/rules/SkillText.h"

using namespace N7::Data;

TEST(SkillText, FillsInNumbers) {
    const float values[] = {0.15f, 25, 123.456f, 12.345f, 3.14159f, 5, -0.5f, 2.5f, 3.5f, 0};
    // Names count from 1, and filters run from left to right: 25 / 100 = 0.25, whose inverse is 4.
    // A placeholder starts at 1 and unknown words are skipped, so [minus] gives -1 and the name
    // with a trailing space gives 100. If no word is known, the text stays as it is. Results keep
    // three significant digits.
    const std::pair<const char*, const char*> cases[] = {
        {"[part_1_value|percent]%", "15%"},
        {"[part_1_value]", "0.15"},
        {"[part_2_value|div10]", "2.5"},
        {"[part_2_value|div100]", "0.25"},
        {"[part_2_value|div100|inv]", "4"},
        {"[part_3_value] [part_4_value] [part_5_value] [part_6_value] [part_7_value]",
         "123 12.3 3.14 5 -0.5"},
        {"[part_8_value|round][part_9_value|round]", "24"},
        {"[part_7_value|ceil]", "0"},
        {"[mul100|part_1_value]", "0.15"},
        {"[part_10_value|inv] [abs] [minus]", "1 1 -1"},
        {"[part_1_value |percent]", "100"},
        {"[part_6_value] and [part_6_value]", "5 and 5"},
        {"[] [what] [cost]", "[] [what] [cost]"},
        {"[part_1\n[part_6_value]", "[part_1\n5"},
        {"[\n[part_6_value]", "[\n5"},
        {"[", "["},
    };
    for (const auto& [text, expected] : cases)
        EXPECT_EQ(ReplaceParamedPlacement(text, values), expected) << text;
}

TEST(SkillText, FollowsTheLevelOfTheSkill) {
    MasterActiveSkillData skill;
    // The value grows by 1 per level from 10, so level 10 gives 19; it stops at 29.
    skill.part_1_min = 10;
    skill.part_1_max = 29;
    skill.cost = 2.5f;
    skill.cool_time = 12;
    const std::string text = "[part_1_value], [cost], [cool_time]";
    EXPECT_EQ(skill.ReplaceInfo(text, 1), "10, 2.5, 12");
    EXPECT_EQ(skill.ReplaceInfo(text, 10), "19, 2.5, 12");
    EXPECT_EQ(skill.ReplaceInfo(text, 30), "29, 2.5, 12");
    EXPECT_EQ(skill.ReplaceInfo({}, 1), "");
}

TEST(Skills, ListThePartsAndSoundsTheyHave) {
    MasterActiveSkillData skill;
    skill.part_1 = 4;
    skill.part_2 = -1;
    skill.part_3 = 6;
    skill.part_3_max = 2;
    skill.se_2_name = "hit";
    skill.se_2_delay = 0.5f;
    // Unused slots leave no gap, so part_3 is found at index 1 and the second sound at index 0.
    // The size is asserted first because indexing past the end would be undefined.
    ASSERT_EQ(skill.partIds().size(), 2);
    EXPECT_EQ(skill.partIds()[1].part, 6);
    EXPECT_EQ(skill.partIds()[1].max, 2);
    ASSERT_EQ(skill.skillSe().size(), 1);
    EXPECT_EQ(skill.skillSe()[0].se_delay, 0.5f);

    MasterSkillPartData part;
    part.part_type = 4;
    part.buff_status = 1;
    EXPECT_EQ(part.GetStatusIconNo(0), 2);
    part.buff_status = 3;
    EXPECT_EQ(part.GetStatusIconNo(1), 5);
}
