#pragma once

#include <string>

#include "battle/skills/SkillTypes.h"

namespace Battle {

// What a skill leaves on the field: a part that works on whoever stands there.
struct FieldSkillInfo {
    int skillLevel = 0;
    std::string name;
    engine::Shared<SkillPartInfo> part;  // empty when its row is missing
    bool isAreaRender = true;
    std::string templateName;
};

// A shape around its owner, or across the field.
struct ZoneSkillInfo : FieldSkillInfo {
    enum class AreaType : int32_t {
        NONE,
        FORWARD_COL,
        CENTER_COL,
        FORWARD_ONE,
        CENTER_CIRCLE,
        LINE_FRONT,
        AREA_BACK,
        AREA_FRONT,
    };

    // Empty, and reported, when the table has no such row.
    static engine::Shared<ZoneSkillInfo> Create(engine::Shared<SkillPartInfo> parentPart, int zoneSkillId,
                                                int skillLevel);

    engine::Shared<SkillPartInfo> parentPart;  // the part that opened it
    int zoneSkillId = 0;
    AreaType areaType = AreaType::NONE;
};

// For one of the field's three fixed areas.
struct AreaSkillInfo : FieldSkillInfo {
    enum class AreaType : int32_t { NONE, LEFT, CENTER, RIGHT };

    // Empty, and reported, when the table has no such row.
    static engine::Shared<AreaSkillInfo> Create(int areaSkillId, int skillLevel);

    int areaSkillId = 0;
    AreaType areaType = AreaType::NONE;
};

}  // namespace Battle
