/*
 * Gives each of the four panels its COMPONENT line; they have no methods to define.
 */
#include "debug/battle/BattlePanels.h"

namespace Battle {

COMPONENT(BattleDebug)
COMPONENT(BattleDebugAbility)
COMPONENT(BattleDebugSummon)
COMPONENT(BattleEnemy)

}  // namespace Battle
