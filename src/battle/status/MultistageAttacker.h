#pragma once

namespace Battle {

// A fighter whose attacks a skill can give extra hits.
class MultistageAttacker {
public:
    // For `timer` seconds, at most `attackLimitCount` attacks get extra hits, `delayTime` apart.
    void SetMultiStageAttackSkill(int plusAttackCount, int attackLimitCount, float timer, float delayTime);

protected:
    // Those of the attack that begins now, which counts against the limit when it gets any.
    int TakeExtraHits();

    float MultistageAttackDelay = 0.1f;

private:
    int PlusMultistageAttackCount = 2;
    int MultistageAttackLimitCount = 0;
    float MultistageAttackSetTime = 0, MultistageAttackTimeer = 0;
};

}  // namespace Battle
