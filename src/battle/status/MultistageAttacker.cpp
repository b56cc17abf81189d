#include "battle/status/MultistageAttacker.h"

#include <algorithm>

#include "battle/kernel/GameTime.h"

namespace Battle {

void MultistageAttacker::SetMultiStageAttackSkill(int plusAttackCount, int attackLimitCount, float timer,
                                                  float delayTime) {
    const int left = AttacksLeft();
    PlusMultistageAttackCount =
        left > 0 ? std::max(PlusMultistageAttackCount, plusAttackCount) : plusAttackCount;
    MultistageAttackLimitCount = left + attackLimitCount;
    MultistageAttackTimeer = timer;
    MultistageAttackDelay = delayTime;
    MultistageAttackSetTime = GameTime::BattleTime();
}

int MultistageAttacker::AttacksLeft() const {
    const bool lasts = GameTime::BattleTime() < MultistageAttackSetTime + MultistageAttackTimeer;
    return lasts && PlusMultistageAttackCount > 0 ? std::max(MultistageAttackLimitCount, 0) : 0;
}

int MultistageAttacker::TakeExtraHits() {
    if (AttacksLeft() == 0)
        return 0;
    --MultistageAttackLimitCount;
    return PlusMultistageAttackCount;
}

}  // namespace Battle
