#pragma once

#include "battle/kernel/BattleObject.h"
#include "battle/status/BattleObjectStatus.h"
#include "data/rules/BattleTypes.h"

namespace Battle {

class ActiveSkill;
class PassiveSkill;

// A character's own values, before the buffs of its pair.
class PlayerCharaStatus : public BattleObject, public UnitStatus {
public:
    float criticalPlusRate() const;

    // An id below 1, or one without a record, adds nothing.
    void AddPassiveSkill(int id, int level, bool isLeaderSkill = false, int64_t accessoryId = 0,
                         int64_t assistId = 0);

    bool isLeader = false;
    int64_t cardId = 0;  // of the master card
    int deckOrder = 0;
    bool differentLineAttack = false;
    PlayerCharaType charaType{};
    int rarity = 0;
    int charaVoiceType = 0;
    AttackType attackType{};
    engine::Shared<ActiveSkill> activeSkill;  // empty at the back, and when the skill has no record
    std::vector<engine::Shared<PassiveSkill>> PassiveSkills;  // each has a record
};

}  // namespace Battle
