#pragma once

#include "battle/skills/SkillTypes.h"

namespace Battle {
class StatusManager;
}

// The parts that put something on their targets, or take it off again.
namespace Battle::SkillBuffs {

// For those who pass the part's filters and do not resist it. A character stands for its pair.
void Buff(BattleObject& user, const engine::Shared<SkillPartInfo>& part, const SkillTargets& targets);
// Gives the next normal attacks extra hits.
void MultistageAtttack(const SkillPartInfo& part, const SkillTargets& targets);
// Any of the three kinds of cure.
void Recover(const SkillPartInfo& part, const SkillTargets& targets);

// The chance that the holder shrugs the part off. A resistance's value is the share that still gets through;
// outside of 0 to 1 nothing does.
float CheckResistanceBuff(const StatusManager& status, const SkillPartInfo& part);
bool IsDebuffSkillPart(const SkillPartInfo& part);

}  // namespace Battle::SkillBuffs
