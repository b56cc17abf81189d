/*
 * Turns the numbered columns of a skill row into lists and fills the numbers of a level into its
 * texts. Active and passive skills share the templates here, which need the same column names and
 * a `level_max` in both types. The list of parts leaves out unused places, but the list of values
 * keeps them.
 */
#include "data/master/SkillTables.h"

#include "data/rules/LogicUtil.h"
#include "data/rules/SkillText.h"

namespace N7::Data {
namespace {

// Active and passive skills have the same thirty part columns.
template <class Skill>
std::vector<SkillPartSet> AllParts(const Skill& s) {
    return {{s.part_1, s.part_1_min, s.part_1_max}, {s.part_2, s.part_2_min, s.part_2_max},
            {s.part_3, s.part_3_min, s.part_3_max}, {s.part_4, s.part_4_min, s.part_4_max},
            {s.part_5, s.part_5_min, s.part_5_max}, {s.part_6, s.part_6_min, s.part_6_max},
            {s.part_7, s.part_7_min, s.part_7_max}, {s.part_8, s.part_8_min, s.part_8_max},
            {s.part_9, s.part_9_min, s.part_9_max}, {s.part_10, s.part_10_min, s.part_10_max}};
}

template <class Skill>
std::vector<SkillPartSet> Parts(const Skill& skill) {
    auto parts = AllParts(skill);
    // Later parts move up, so an index in the result is not the column's number.
    std::erase_if(parts, [](const SkillPartSet& set) { return set.part <= 0; });
    return parts;
}

template <class Skill>
std::vector<float> Values(const Skill& skill, int level) {
    std::vector<float> values;
    // All ten places stay, so that the value of part 3 is at index 2 even if part 2 is unused.
    for (const SkillPartSet& set : AllParts(skill))
        values.push_back(Utils::LogicUtil::CalcValuePassiveSkill(level, Skill::level_max, set.min, set.max));
    return values;
}

}  // namespace

std::vector<SkillPartSet> MasterActiveSkillData::partIds() const {
    return Parts(*this);
}

std::vector<SkillSeSet> MasterActiveSkillData::skillSe() const {
    std::vector<SkillSeSet> sounds = {
        {se_1_name, se_1_delay}, {se_2_name, se_2_delay}, {se_3_name, se_3_delay}};
    std::erase_if(sounds, [](const SkillSeSet& sound) { return OrEmpty(sound.se_name).empty(); });
    return sounds;
}

std::string MasterActiveSkillData::ReplaceInfo(const std::optional<std::string>& info, int skillLevel) const {
    auto values = Values(*this, skillLevel);
    // Follows the ten part values: the cost is at index 10 and the cool time at 11.
    values.insert(values.end(), {cost, cool_time});
    return ReplaceParamedPlacement(OrEmpty(info), values);
}

std::vector<SkillPartSet> MasterPassiveSkillData::partIds() const {
    return Parts(*this);
}

std::string MasterPassiveSkillData::ReplaceInfo(const std::optional<std::string>& info,
                                                int skillLevel) const {
    return ReplaceParamedPlacement(OrEmpty(info), Values(*this, skillLevel));
}

int MasterSkillPartData::GetStatusIconNo(float value) const {
    // Icons run from 1 to 6 in pairs: status 2 gives 3 for a value above zero and 4 otherwise,
    // zero included.
    if (part_type != 4 || buff_status < 1 || buff_status > 3)
        return 0;
    return buff_status * 2 - (value > 0 ? 1 : 0);
}

}  // namespace N7::Data
