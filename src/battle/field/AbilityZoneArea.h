#pragma once

#include <vector>

#include "battle/kernel/BattleObject.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Areas.h"
#include "engine/scene/Layout.h"

namespace Battle {

class StatusManager;
struct ZoneSkillInfo;

// A zone: gives its part to each unit of one side that comes in, and takes it back when the unit leaves or
// the zone ends.
class AbilityZoneArea : public engine::Component, public engine::IAreaContact {
public:
    // From the one of the shapes that the record names; null without that shape or without a part.
    static AbilityZoneArea* Create(const std::vector<engine::Template>& shapes, engine::Node& parent,
                                   const BattleObject& owner, const engine::Shared<ZoneSkillInfo>& info);
    void End();  // destroys it

    void Show();  // unless its record hides it
    void Hide();

    void OnStart() override;
    void OnAreaEnter(engine::Node& other) override;
    void OnAreaStay(engine::Node& other) override { OnAreaEnter(other); }
    void OnAreaExit(engine::Node& other) override;

    bool LockCenterY = false;  // stays on the middle line, whichever its owner is on
    engine::Sprite buffSprite, debuffSprite;
    MEMBERS(AbilityZoneArea, Component, LockCenterY, buffSprite, debuffSprite)

private:
    struct Guest {
        engine::Ref<engine::Node> unit;
        engine::Ref<StatusManager> status;
    };

    void SetSprite();
    StatusManager* Admit(const engine::Node& unit) const;
    engine::Routine KeepToMiddleLine();

    bool isPlayer = false;  // the owner
    engine::Shared<ZoneSkillInfo> zoneSkillInfo;
    engine::Ref<engine::SpriteRenderer> render;
    std::vector<Guest> guests;
};

}  // namespace Battle
