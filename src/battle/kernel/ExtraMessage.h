#pragma once

#include <optional>

#include "battle/kernel/BattleEnums.h"
#include "engine/base/Math.h"
#include "engine/scene/Ref.h"

namespace Battle {

class Enemy;
class PlayerChara;

// What a telegram carries: {.enemy = target}. TelegramType tells which fields each kind uses.
struct ExtraMessage {
    engine::Vec2 TargetPos;
    int targetGameX = 0, targetGameY = 0;
    engine::Ref<Enemy> enemy;
    engine::Ref<PlayerChara> playerChara;
    float skillPointDiff = 0;
    int HitCount = 0;
    int FixedDamage = 0;
    int SkillId = 0;
    AttackCompatibitityType FixedCompatibitity = AttackCompatibitityType::GOOD;
    int HealAmount = 0;
    float AddValue = 0;
    EnemySendAliveStatus enemyAlive = EnemySendAliveStatus::NONE;
    AttributeType enemyAttributeType = AttributeType::NONE;
    int enemyExp = 0;
    int enemyExpPerAttack = 0;
    std::optional<float> MultipleDamage;  // absent means 1
    int enemyId = 0;                      // of a kill: the enemy may be gone when its experience arrives
};

}  // namespace Battle
