/*
 * Keeps the zones that lie on the field, each with its owner, end time and area. Add() creates,
 * places and records a zone; OnUpdate() and RemoveAll() pick those that are over and leave the
 * ending to EndWhere().
 */
#include "battle/field/FieldAbilityZoneController.h"

#include "battle/field/AbilityZoneArea.h"
#include "battle/kernel/GameTime.h"
#include "battle/skills/FieldSkillInfo.h"
#include "battle/skills/SkillPartInfo.h"

namespace Battle {

using engine::Vec3;

COMPONENT(FieldAbilityZoneController)

void FieldAbilityZoneController::Add(BattleObject& pc, const engine::Shared<ZoneSkillInfo>& info) {
    if (!info || !info->parentPart)
        return;
    AbilityZoneArea* area = AbilityZoneArea::Create(abilityZones, *node, pc, info);
    if (!area)
        return;
    const SkillPartInfo& opener = *info->parentPart;
    MoveSetPos(*area->node, opener);
    // With the zone's own part at 8 and battle time 20, an opener of 5 ends at 25. An opener of 0
    // or -1 ends at 28, but 0 also ties the zone to its owner.
    const float duration = opener.effectTime > 0 ? opener.effectTime : info->part->effectTime;
    zones.push_back({&pc, GameTime::BattleTime() + duration, area, opener.effectTime == 0});
}

void FieldAbilityZoneController::MoveSetPos(engine::Node& obj, const SkillPartInfo& part) {
    // Multiplies the scale the zone already has, so it must run once per zone.
    obj.SetScale(obj.Scale() * Vec3(part.width, part.height, 1));
    obj.SetRotation({obj.Rotation().x, obj.Rotation().y, part.angle});
    const Vec3 place = node->WorldPosition();
    // The controller's own node goes to the middle first; the shift is then added to the zone's
    // world position, so moveX 2 adds 4.8.
    node->SetWorldPosition({defultPosx, place.y, place.z});
    obj.SetWorldPosition(obj.WorldPosition() + Vec3(part.moveX * gridX, 0));
}

void FieldAbilityZoneController::OnUpdate() {
    EndWhere([](const FieldZoneSet& zone) { return zone.endTime <= GameTime::BattleTime(); });
}

void FieldAbilityZoneController::RemoveAll(const BattleObject& pc) {
    EndWhere([&](const FieldZoneSet& zone) { return zone.ownerDelete && zone.owner == &pc; });
}

void FieldAbilityZoneController::EndWhere(const std::function<bool(const FieldZoneSet&)>& isOver) {
    for (const FieldZoneSet& zone : zones)
        if (zone.area && isOver(zone))
            zone.area->End();
    // Drops entries by their empty area, not by isOver, so a zone whose area vanished by other
    // means goes too.
    std::erase_if(zones, [](const FieldZoneSet& zone) { return !zone.area; });
}

void FieldAbilityZoneController::ShowRender(const BattleObject& pc) {
    for (const FieldZoneSet& zone : zones)
        if (zone.owner == &pc)
            zone.area->Show();
}

void FieldAbilityZoneController::HideRender(const BattleObject& pc) {
    for (const FieldZoneSet& zone : zones)
        if (zone.owner == &pc)
            zone.area->Hide();
}

void FieldAbilityZoneController::HideRenderAll() {
    for (const FieldZoneSet& zone : zones)
        zone.area->Hide();
}

}  // namespace Battle
