/*
 * Reads the critical bonus through the shared status values and adds passive skills to the
 * character, looking up each record first so that the list holds no skill without one.
 */
#include "battle/pairs/PlayerCharaStatus.h"

#include "battle/skills/PassiveSkill.h"

namespace Battle {

float PlayerCharaStatus::criticalPlusRate() const {
    return Get(&BattleObjectStatus::criticalPlusRate);
}

void PlayerCharaStatus::AddPassiveSkill(int id, int level, bool isLeaderSkill, int64_t accessoryId,
                                        int64_t assistId) {
    if (id < 1)
        return;
    if (auto info = PassiveSkillInfo::Create(id, level, isLeaderSkill, accessoryId, assistId))
        PassiveSkills.push_back(engine::MakeShared<PassiveSkill>(std::move(info)));
}

}  // namespace Battle
