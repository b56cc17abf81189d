/*
 * Describes the rows of skills, of the parts they are made of and of their level tables. A skill
 * holds ten places for parts, each an id with its values at both ends of the level range, and
 * offers them as a list without the unused places. SqlDataStore fills the rows by the names in the
 * MEMBERS lists, so these names have to agree with the columns of the tables. The methods compute
 * from the row alone and change nothing.
 */
#pragma once

#include "data/master/BaseMasterData.h"

namespace N7::Data {

// One part of a skill: its value at the lowest and at the highest level.
struct SkillPartSet {
    // Zero or less marks an unused place, which partIds leaves out.
    int64_t part = 0;
    float min = 0, max = 0;

    RECORD(SkillPartSet, part, min, max)
};

// A sound that plays some seconds into a skill.
struct SkillSeSet {
    // Absent or empty text marks an unused place, which skillSe leaves out together with its
    // delay.
    std::optional<std::string> se_name;
    float se_delay = 0;

    RECORD(SkillSeSet, se_name, se_delay)
};

// What a pair does when the player calls on it. `part_1` to `part_10` are its parts; 0 is none.
struct MasterActiveSkillData : BaseMasterData {
    std::optional<std::string> name, detail;
    float cost = 0;
    std::optional<std::string> icon_name, prefab_name, ur_cutscene_prefab;
    int32_t attack_effect_size = 0;
    // The odd spelling is also the column's name, as it is for `remine_time` below; a member
    // renamed without its column would no longer be filled.
    float prefab_scall = 0, delete_duration = 0;
    int32_t cutin_type = 0;
    float prefab_move_x = 0;
    int32_t skill_type = 0;
    float cool_time = 0, remine_time = 0;
    // AllParts in SkillTables.cpp names these columns one by one. An eleventh part would have to
    // be added there too, and it would move the cost and the cool time one place back for the
    // texts of ReplaceInfo.
    int64_t part_1 = 0;
    float part_1_min = 0, part_1_max = 0;
    int64_t part_2 = 0;
    float part_2_min = 0, part_2_max = 0;
    int64_t part_3 = 0;
    float part_3_min = 0, part_3_max = 0;
    int64_t part_4 = 0;
    float part_4_min = 0, part_4_max = 0;
    int64_t part_5 = 0;
    float part_5_min = 0, part_5_max = 0;
    int64_t part_6 = 0;
    float part_6_min = 0, part_6_max = 0;
    int64_t part_7 = 0;
    float part_7_min = 0, part_7_max = 0;
    int64_t part_8 = 0;
    float part_8_min = 0, part_8_max = 0;
    int64_t part_9 = 0;
    float part_9_min = 0, part_9_max = 0;
    int64_t part_10 = 0;
    float part_10_min = 0, part_10_max = 0;
    int32_t level_category = 0, area_render_hide = 0;
    float enemy_first_interval = 0;
    int32_t enemy_stop_count = 0;
    std::optional<std::string> se_1_name, se_2_name, se_3_name;
    float se_1_delay = 0, se_2_delay = 0, se_3_delay = 0;

    // The template that computes the values reads this from the skill's type, so both kinds of
    // skill need a constant of this name.
    static constexpr int32_t level_max = 20;

    // Builds a new list on each call, in column order and without the places whose part is 0 or
    // less.
    std::vector<SkillPartSet> partIds() const;
    std::vector<SkillSeSet> skillSe() const;
    // A name or description with its numbers for a level.
    std::string ReplaceInfo(const std::optional<std::string>& info, int skillLevel) const;

    // A column whose name is not listed here is skipped when the table is read, and a listed
    // member without a column keeps its starting value. A NULL makes a number 0 and leaves an
    // optional text absent.
    MEMBERS(MasterActiveSkillData, BaseMasterData, name, detail, cost, icon_name, prefab_name,
            ur_cutscene_prefab, attack_effect_size, prefab_scall, delete_duration, cutin_type, prefab_move_x,
            skill_type, cool_time, remine_time, part_1, part_1_min, part_1_max, part_2, part_2_min,
            part_2_max, part_3, part_3_min, part_3_max, part_4, part_4_min, part_4_max, part_5, part_5_min,
            part_5_max, part_6, part_6_min, part_6_max, part_7, part_7_min, part_7_max, part_8, part_8_min,
            part_8_max, part_9, part_9_min, part_9_max, part_10, part_10_min, part_10_max, level_category,
            area_render_hide, enemy_first_interval, enemy_stop_count, se_1_name, se_2_name, se_3_name,
            se_1_delay, se_2_delay, se_3_delay)
};

// A skill of a leader, a supporter or an accessory, which fires by itself.
struct MasterPassiveSkillData : BaseMasterData {
    std::optional<std::string> name, detail;
    int32_t triger_type = 0;
    float triger_par = 0, triger_value = 0;
    int32_t triger_count = 0;
    std::optional<std::string> prefab_name;
    float prefab_size = 0, delete_duration = 0;
    int32_t cutin_type = 0;
    // Names and order match those of MasterActiveSkillData, because one template reads both types.
    int64_t part_1 = 0;
    float part_1_min = 0, part_1_max = 0;
    int64_t part_2 = 0;
    float part_2_min = 0, part_2_max = 0;
    int64_t part_3 = 0;
    float part_3_min = 0, part_3_max = 0;
    int64_t part_4 = 0;
    float part_4_min = 0, part_4_max = 0;
    int64_t part_5 = 0;
    float part_5_min = 0, part_5_max = 0;
    int64_t part_6 = 0;
    float part_6_min = 0, part_6_max = 0;
    int64_t part_7 = 0;
    float part_7_min = 0, part_7_max = 0;
    int64_t part_8 = 0;
    float part_8_min = 0, part_8_max = 0;
    int64_t part_9 = 0;
    float part_9_min = 0, part_9_max = 0;
    int64_t part_10 = 0;
    float part_10_min = 0, part_10_max = 0;
    int32_t area_render_hide = 0;

    static constexpr int32_t level_max = 20;

    std::vector<SkillPartSet> partIds() const;
    // Offers the text the ten part values alone; a passive skill has no cost or cool time to
    // follow them.
    std::string ReplaceInfo(const std::optional<std::string>& info, int skillLevel) const;

    MEMBERS(MasterPassiveSkillData, BaseMasterData, name, detail, triger_type, triger_par, triger_value,
            triger_count, prefab_name, prefab_size, delete_duration, cutin_type, part_1, part_1_min,
            part_1_max, part_2, part_2_min, part_2_max, part_3, part_3_min, part_3_max, part_4, part_4_min,
            part_4_max, part_5, part_5_min, part_5_max, part_6, part_6_min, part_6_max, part_7, part_7_min,
            part_7_max, part_8, part_8_min, part_8_max, part_9, part_9_min, part_9_max, part_10, part_10_min,
            part_10_max, area_render_hide)
};

// One effect, and whom it reaches.
struct MasterSkillPartData : BaseMasterData {
    std::optional<std::string> name;
    // GetStatusIconNo gives an icon for type 4 alone, and then for a `buff_status` from 1 to 3.
    int32_t part_type = 0, attribute = 0, add_sp_attribute = 0;
    float add_sp_value = 0;
    int32_t attack_type = 0, character_type = 0, rarity_type = 0, area_type = 0, target_side = 0,
            buff_type = 0, buff_status = 0, value_type = 0;
    // The parameter of GetStatusIconNo has the same name and hides this member there: the icon
    // depends on the number the caller passes, not on this column.
    float value = 0;
    int32_t hit_min = 0, hit_max = 0;
    float width = 0, height = 0, angle = 0, move_x = 0;
    int32_t bg_effect = 0;
    float effect_time = 0;
    int32_t zoon_id = 0, area_id = 0, overlap_type = 0, overlap_limit = 0;

    // The icon over a fighter whose values this part changes; 0 for none.
    int GetStatusIconNo(float value) const;

    MEMBERS(MasterSkillPartData, BaseMasterData, name, part_type, attribute, add_sp_attribute, add_sp_value,
            attack_type, character_type, rarity_type, area_type, target_side, buff_type, buff_status,
            value_type, value, hit_min, hit_max, width, height, angle, move_x, bg_effect, effect_time,
            zoon_id, area_id, overlap_type, overlap_limit)
};

// A part that works on more than its target.
struct FieldSkillMasterData : BaseMasterData {
    std::optional<std::string> name, detail, prefab_name;
    int32_t area_type = 0;
    // There is one place for a part here, so its columns carry no number.
    int64_t part = 0;
    float part_min = 0, part_max = 0;
    int32_t area_render_hide = 0;

    // Unlike partIds, this drops nothing: a part of 0 comes back as it is.
    SkillPartSet partId() const { return {part, part_min, part_max}; }

    MEMBERS(FieldSkillMasterData, BaseMasterData, name, detail, prefab_name, area_type, part, part_min,
            part_max, area_render_hide)
};

// On a place of the field.
struct MasterAreaSkillData : FieldSkillMasterData {
    // Adds no column, but is a type of its own because SqlDataStore finds the table of a record by
    // the record's class. Area and zone skills in one type could not be told apart.
    MEMBERS(MasterAreaSkillData, FieldSkillMasterData)
};

// On a zone around a fighter.
struct MasterZoonSkillData : FieldSkillMasterData {
    MEMBERS(MasterZoonSkillData, FieldSkillMasterData)
};

// The higher the parameter, the rarer a level-up.
struct MasterActiveSkillLevelData : BaseMasterData {
    // Spelled without the `r`, unlike `level_category` in MasterActiveSkillData; each follows its
    // own table's column.
    int64_t level_categoy = 0;
    int32_t level = 0;
    int64_t level_up_param = 0;

    MEMBERS(MasterActiveSkillLevelData, BaseMasterData, level_categoy, level, level_up_param)
};

// Has the shape of MasterActiveSkillLevelData but another name for the category column, and since
// columns are matched by name the two cannot share one list of members.
struct MasterSupportSkillLevelData : BaseMasterData {
    int64_t support_skill_level_category = 0;
    int32_t level = 0;
    int64_t level_up_param = 0;

    MEMBERS(MasterSupportSkillLevelData, BaseMasterData, support_skill_level_category, level, level_up_param)
};

}  // namespace N7::Data
