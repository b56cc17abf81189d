#include "battle/pairs/PlayerCharaStatus.h"

#include "battle/skills/PassiveSkill.h"
#include "data/rules/Rounding.h"

namespace Battle {

using N7::Data::ToInt;

int PlayerCharaStatus::maxHp() const {
    return ToInt(Get(&BattleObjectStatus::maxHp));
}

int PlayerCharaStatus::attack() const {
    return ToInt(Get(&BattleObjectStatus::attack));
}

int PlayerCharaStatus::defense() const {
    return ToInt(Get(&BattleObjectStatus::defense));
}

float PlayerCharaStatus::attackPace() const {
    return Get(&BattleObjectStatus::attackPace);
}

float PlayerCharaStatus::attackRadius() const {
    return Get(&BattleObjectStatus::attackRadius);
}

float PlayerCharaStatus::avoidRate() const {
    return Get(&BattleObjectStatus::avoidRate);
}

float PlayerCharaStatus::hitRate() const {
    return Get(&BattleObjectStatus::hitRate);
}

float PlayerCharaStatus::criticalRate() const {
    return Get(&BattleObjectStatus::criticalRate);
}

float PlayerCharaStatus::criticalPlusRate() const {
    return Get(&BattleObjectStatus::criticalPlusRate);
}

float PlayerCharaStatus::footing() const {
    return Get(&BattleObjectStatus::footing);
}

float PlayerCharaStatus::radius() const {
    return Get(&BattleObjectStatus::radius);
}

float PlayerCharaStatus::moveSpeed() const {
    return std::max(Get(&BattleObjectStatus::moveSpeed), 0.0f);
}

void PlayerCharaStatus::AddPassiveSkill(int id, int level, bool isLeaderSkill, int64_t accessoryId,
                                        int64_t assistId) {
    if (id < 1)
        return;
    if (auto info = PassiveSkillInfo::Create(id, level, isLeaderSkill, accessoryId, assistId))
        PassiveSkills.push_back(engine::MakeShared<PassiveSkill>(std::move(info)));
}

}  // namespace Battle
