/*
 * Turns master rows of zone and area skills into objects for the field. Both Create methods look
 * up their row, let Read fill what the two kinds share, and then add their own id and, for a zone,
 * the part that opened it.
 */
#include "battle/skills/FieldSkillInfo.h"

#include "battle/skills/SkillPartInfo.h"
#include "data/master/MasterDataStore.h"
#include "data/master/SkillTables.h"
#include "engine/base/Log.h"

using namespace engine;
using namespace N7::Data;

namespace Battle {
namespace {

template <class Info>
Shared<Info> Read(const FieldSkillMasterData& row, int skillLevel) {
    auto info = MakeShared<Info>();
    info->skillLevel = skillLevel;
    info->name = OrEmpty(row.name);
    info->templateName = OrEmpty(row.prefab_name);
    // The same column means different things: 1 is FORWARD_COL for a zone and LEFT for an area.
    // The braces do not check it, so a number beyond the named ones is kept as it is.
    info->areaType = typename Info::AreaType{row.area_type};
    info->isAreaRender = row.area_render_hide == 0;
    info->part = SkillPartInfo::Create(row.partId(), skillLevel);
    return info;
}

}  // namespace

Shared<ZoneSkillInfo> ZoneSkillInfo::Create(Shared<SkillPartInfo> parentPart, int zoneSkillId,
                                            int skillLevel) {
    const auto row = MasterDataStore::GetZoneSkillData(zoneSkillId);
    if (!row) {
        LogError("Get Master ZoneSkill Error. zoneSkillId:" + std::to_string(zoneSkillId));
        return {};
    }
    auto zone = Read<ZoneSkillInfo>(*row, skillLevel);
    zone->zoneSkillId = zoneSkillId;
    zone->parentPart = std::move(parentPart);
    return zone;
}

Shared<AreaSkillInfo> AreaSkillInfo::Create(int areaSkillId, int skillLevel) {
    const auto row = MasterDataStore::GetAreaSkillData(areaSkillId);
    if (!row) {
        LogError("Get Master AreaSkill Error. SkillId:" + std::to_string(areaSkillId));
        return {};
    }
    auto area = Read<AreaSkillInfo>(*row, skillLevel);
    area->areaSkillId = areaSkillId;
    return area;
}

}  // namespace Battle
