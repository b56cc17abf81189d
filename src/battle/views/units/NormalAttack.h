#pragma once

#include <string>

#include "battle/kernel/BattleEnums.h"
#include "engine/scene/Node.h"

namespace Battle {

// The names of a character's normal attack; empty for what it doesn't have.
struct AttackResourcesName {
    std::string effect, mirrored, startCue, endCue;
};
AttackResourcesName GetAttackResourcesName(PlayerCharaType playerCharaType);

// The effect and the sounds of a character's normal attack.
struct NormalAttack {
    static constexpr float BATTLE_ATTACK_COMMON_EFFECT_DEATH_TIMER = 1;

    static NormalAttack Load(PlayerCharaType type);

    // A copy that ends by itself; null when the character has no effect.
    engine::Node* Show(bool facesRight, engine::Vec2 place, engine::Node* parent) const;
    void PlayStart() const;
    void PlayEnd() const;

    engine::Ref<engine::Node> prefObj, prefObjFlip;  // facing left, and right
    std::string startAttack, endAttack;
};

}  // namespace Battle
