#include "battle/enemies/EnemyStatus.h"

#include "data/rules/Rounding.h"

namespace Battle {

using N7::Data::ToInt;

int EnemyStatus::maxHp() const {
    return ToInt(Get(&BattleObjectStatus::maxHp));
}

int EnemyStatus::attack() const {
    return ToInt(Get(&BattleObjectStatus::attack));
}

float EnemyStatus::attackPace() const {
    return Get(&BattleObjectStatus::attackPace);
}

float EnemyStatus::attackRadius() const {
    return Get(&BattleObjectStatus::attackRadius);
}

int EnemyStatus::defense() const {
    return ToInt(Get(&BattleObjectStatus::defense));
}

float EnemyStatus::moveSpeed() const {
    return std::max(0.0f, Get(&BattleObjectStatus::moveSpeed));
}

float EnemyStatus::avoidRate() const {
    return Get(&BattleObjectStatus::avoidRate);
}

float EnemyStatus::hitRate() const {
    return Get(&BattleObjectStatus::hitRate);
}

float EnemyStatus::criticalRate() const {
    return Get(&BattleObjectStatus::criticalRate);
}

float EnemyStatus::footing() const {
    return Get(&BattleObjectStatus::footing);
}

float EnemyStatus::kikiDamageStopRate() const {
    return Get(&BattleObjectStatus::kikiDamageStopRate);
}

float EnemyStatus::radius() const {
    return Get(&BattleObjectStatus::radius);
}

}  // namespace Battle
