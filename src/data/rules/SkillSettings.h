#pragma once

#include "app/text/TextData.h"
#include "engine/base/OrderedMap.h"

namespace N7::Data {

enum class SkillCategory : int32_t { None, Leader, Active, Support };

struct SkillSettings {
    // Headings of the skill panels.
    static const engine::OrderedMap<SkillCategory, Utils::TextData::IDs> displayNames;
};

}  // namespace N7::Data
