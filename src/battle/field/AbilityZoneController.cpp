/*
 * Hangs zones on its own node and ends each when its time is over. Add creates the zone, places it
 * and notes its end time; OnUpdate compares those times with the battle clock. The zones
 * themselves deal with the units inside, so ending one here also takes its part back from them.
 */
#include "battle/field/AbilityZoneController.h"

#include "battle/field/AbilityZoneArea.h"
#include "battle/kernel/GameTime.h"
#include "battle/pairs/PlayerChara.h"
#include "battle/pairs/PlayerPair.h"
#include "battle/skills/FieldSkillInfo.h"
#include "battle/skills/SkillPartInfo.h"

namespace Battle {

COMPONENT(AbilityZoneController)

void AbilityZoneController::Add(BattleObject& pc, const engine::Shared<ZoneSkillInfo>& info) {
    AbilityZoneArea* area = AbilityZoneArea::Create(abilityZones, *node, pc, info);
    if (!area)
        return;
    const auto* chara = dynamic_cast<const PlayerChara*>(&pc);
    // A character's zones lie where its pair is, not where the character itself is.
    node->SetWorldPosition(chara ? chara->Pair->Position() : pc.Position());
    // The shapes are laid out for pairs, who face left.
    if (!chara)
        area->node->SetPosition(area->node->Position() * engine::Vec3(-1, 1, 1));
    // The end is a point on the battle clock: added at 30 with an effect time of 10, the zone ends
    // in the first update at 40 or later.
    zones.push_back({GameTime::BattleTime() + info->part->effectTime, area});
}

void AbilityZoneController::OnUpdate() {
    if (zones.empty())
        return;
    for (const ZoneSet& zone : zones)
        if (zone.area && zone.endTime <= GameTime::BattleTime())
            zone.area->End();
    // Drops every entry whose zone is gone, also one that was destroyed by other means than its
    // time.
    std::erase_if(zones, [](const ZoneSet& zone) { return !zone.area; });
}

void AbilityZoneController::RemoveAll() {
    for (const ZoneSet& zone : std::exchange(zones, {}))
        if (zone.area)
            zone.area->End();
}

void AbilityZoneController::ShowRender() {
    for (const ZoneSet& zone : zones)
        zone.area->Show();
}

void AbilityZoneController::HideRender() {
    for (const ZoneSet& zone : zones)
        zone.area->Hide();
}

}  // namespace Battle
