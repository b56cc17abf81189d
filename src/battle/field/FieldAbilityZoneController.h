#pragma once

#include <vector>

#include "battle/kernel/BattleObject.h"
#include "engine/scene/Layout.h"

namespace Battle {

class AbilityZoneArea;
struct SkillPartInfo;
struct ZoneSkillInfo;

// The zones that lie at a fixed place of the field. The part that opened one decides its life by its
// effectTime: above 0 it lasts that long, else as long as the zone's own part says; only at 0 it also ends
// with its owner.
class FieldAbilityZoneController : public engine::Component {
public:
    static constexpr float defultPosx = -0.6f;  // the middle of the field
    static constexpr float gridX = 2.4f;

    // pc is a PlayerChara or an Enemy. A record without a part or a shape makes no zone.
    void Add(BattleObject& pc, const engine::Shared<ZoneSkillInfo>& info);
    void RemoveAll(const BattleObject& pc);  // those that end with it
    void ShowRender(const BattleObject& pc);
    void HideRender(const BattleObject& pc);
    void HideRenderAll();

    void OnUpdate() override;

    std::vector<engine::Template> abilityZones;  // by the record's areaType
    MEMBERS(FieldAbilityZoneController, Component, abilityZones)

private:
    struct FieldZoneSet {
        engine::Ref<BattleObject> owner;
        float endTime;
        engine::Ref<AbilityZoneArea> area;
        bool ownerDelete;
    };
    void MoveSetPos(engine::Node& obj, const SkillPartInfo& part);
    void EndWhere(const std::function<bool(const FieldZoneSet&)>& isOver);

    std::vector<FieldZoneSet> zones;
};

}  // namespace Battle
