#pragma once

#include <vector>

#include "battle/kernel/BattleObject.h"
#include "engine/scene/Layout.h"

namespace Battle {

class AbilityZoneArea;
struct ZoneSkillInfo;

// The zones that go along with one character or enemy, each until its time is over.
class AbilityZoneController : public engine::Component {
public:
    // pc is a PlayerChara or an Enemy. A record without a part or a shape makes no zone.
    void Add(BattleObject& pc, const engine::Shared<ZoneSkillInfo>& info);
    void RemoveAll();
    void ShowRender();  // those that may be seen
    void HideRender();

    void OnUpdate() override;

    std::vector<engine::Template> abilityZones;  // by the record's areaType
    MEMBERS(AbilityZoneController, Component, abilityZones)

private:
    struct ZoneSet {
        float endTime;
        engine::Ref<AbilityZoneArea> area;
    };
    std::vector<ZoneSet> zones;
};

}  // namespace Battle
