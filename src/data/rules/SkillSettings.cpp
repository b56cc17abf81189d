/*
 * Maps each skill category to the id of its heading text, so screens can look the wording up by
 * category.
 */
#include "data/rules/SkillSettings.h"

#include "app/text/TextIds.h"

namespace N7::Data {

using IDs = Utils::TextData::IDs;

const engine::OrderedMap<SkillCategory, IDs> SkillSettings::displayNames = {
    {SkillCategory::None, IDs::None},
    {SkillCategory::Leader, IDs::Leader_Skill},
    {SkillCategory::Active, IDs::Active_Skill},
    {SkillCategory::Support, IDs::Support_Skill}};

}  // namespace N7::Data
