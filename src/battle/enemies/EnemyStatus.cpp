/*
 * Reads a status value through Get, by pointer to member.
 */
#include "battle/enemies/EnemyStatus.h"

namespace Battle {

float EnemyStatus::kikiDamageStopRate() const {
    return Get(&BattleObjectStatus::kikiDamageStopRate);
}

}  // namespace Battle
