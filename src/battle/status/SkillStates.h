#pragma once

#include <vector>

#include "battle/status/StatusTypes.h"
#include "engine/scene/Component.h"

// The ailments that work over time. Each component sits beside the StatusManager of a pair or an enemy.
namespace Battle {

class Enemy;
class PlayerPair;
class StatusManager;

// An ailment that acts every so many seconds. Parts of one id act together, on a clock of their own.
class SkillState : public engine::Component {
public:
    void OnStart() override;

    MEMBERS(SkillState, Component)

protected:
    // The summed value of each id whose turn has come. `emptyValue` stands in for a value of 0.
    std::vector<float> TakeDue(AilmentType type, float emptyValue = 0);
    // For the ailments with one fixed pace: whether `timer` has run out; winds it up again when it has.
    bool TakeTurn(AilmentType type, float& timer) const;
    float MaxHp() const;

    // The unit is one of the two.
    engine::Ref<PlayerPair> pair;
    engine::Ref<Enemy> enemy;

private:
    struct Timer {
        int64_t id = 0;
        float due = 0;  // battle time
    };

    engine::Ref<StatusManager> statusMgr;
    std::vector<Timer> timerList;
};

class SkillStateHeal : public SkillState {
public:
    void OnUpdate() override;
    MEMBERS(SkillStateHeal, SkillState)

private:
    void Heal(float share);
    float ptimer = 0;
};

class SkillStatePoison : public SkillState {
public:
    void OnUpdate() override;
    MEMBERS(SkillStatePoison, SkillState)

private:
    void Poison();
    void Damage(int amount, bool isDeadly);
    float poizonTimer = 0;
};

// These two do nothing on an enemy.
class SkillStateSPChageUp : public SkillState {
public:
    void OnUpdate() override;
    MEMBERS(SkillStateSPChageUp, SkillState)
};

class SkillStateSPChageDown : public SkillState {
public:
    void OnUpdate() override;
    MEMBERS(SkillStateSPChageDown, SkillState)
};

}  // namespace Battle
