#pragma once

#include <array>

#include "battle/field/BattleAbilityArea.h"

namespace Battle {

// The field's three fixed areas, to which skills give parts for whoever stands there.
class BattleAbilityAreaController : public engine::Component {
public:
    static const engine::Ref<BattleAbilityAreaController>& Instance();  // empty outside a battle
    void Initialize();

    // ownerId is a pair's or an enemy's. A record without a part or an area is ignored.
    void SetAreaSkill(bool isPlayer, int ownerId, bool isFront, const engine::Shared<AreaSkillInfo>& area);
    void RemoveArea(bool isPlayer, int ownerId);
    // Lights the areas in which this owner helps or harms.
    void ShowBattleArea(bool isPlayer, int pairId);
    void HideBattleArea();

    engine::Ref<BattleAbilityArea> leftArea, centerArea, rightArea;
    MEMBERS(BattleAbilityAreaController, Component, leftArea, centerArea, rightArea)

private:
    std::array<BattleAbilityArea*, 3> Areas() const;
};

}  // namespace Battle
