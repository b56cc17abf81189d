/*
 * Holds one grant of extra hits: a new call replaces the earlier grant in full and restarts its
 * time, and attacks then use it up one by one.
 */
#include "battle/status/MultistageAttacker.h"

#include "battle/kernel/GameTime.h"

namespace Battle {

void MultistageAttacker::SetMultiStageAttackSkill(int plusAttackCount, int attackLimitCount, float timer,
                                                  float delayTime) {
    PlusMultistageAttackCount = plusAttackCount;
    MultistageAttackLimitCount = attackLimitCount;
    MultistageAttackTimeer = timer;
    MultistageAttackDelay = delayTime;
    MultistageAttackSetTime = GameTime::BattleTime();
}

int MultistageAttacker::TakeExtraHits() {
    // Set at 10 with a timer of 5, the grant serves an attack at 14.9 but not one at 15.
    const bool lasts = GameTime::BattleTime() < MultistageAttackSetTime + MultistageAttackTimeer;
    if (!lasts || MultistageAttackLimitCount <= 0 || PlusMultistageAttackCount <= 0)
        return 0;
    --MultistageAttackLimitCount;
    return PlusMultistageAttackCount;
}

}  // namespace Battle
