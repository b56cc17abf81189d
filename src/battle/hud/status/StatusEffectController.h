#pragma once

#include <array>
#include <bitset>

#include "battle/enemies/EnemyTypes.h"
#include "battle/hud/status/StatusIcon.h"
#include "engine/scene/Node.h"

namespace Battle {

class BattleObject;

// Keeps an effect where its target is.
class BattleStatusEffectPositionUpdate : public engine::Component {
public:
    void Init(engine::Node& followed) { target = &followed; }
    void OnLateUpdate() override;
    MEMBERS(BattleStatusEffectPositionUpdate, Component)

private:
    engine::Ref<engine::Node> target;
};

// Lets the buffs and ailments of the pair or enemy above it shine, bubble and circle on it.
class StatusEffectController : public engine::Component {
public:
    // Empty for a status without an effect.
    static std::string GetTemplateName(StatusIcon::Icon icon, bool isPlayer, EnemySizeType size);

    void OnStart() override;
    void OnUpdate() override;
    MEMBERS(StatusEffectController, Component)

private:
    void ChangeStatus(StatusIcon::Icon icon);
    engine::Node* ShowEffect(StatusIcon::Icon icon);
    engine::Node& ParentFor(StatusIcon::Icon icon) const;

    engine::Ref<BattleObject> bobj;
    engine::Ref<StatusManager> statusMgr;
    std::bitset<StatusIcon::Count> statusFlg;
    std::array<engine::Ref<engine::Node>, StatusIcon::Count> statusEffects;
};

}  // namespace Battle
