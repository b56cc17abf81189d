#pragma once

#include "battle/skills/SkillBatches.h"

// The parts that strike, heal or move their targets. Each target has dealt with its share before the next is
// looked at; those that are gone meanwhile are skipped.
namespace Battle::SkillHits {

void Attack(BattleObject& user, const SkillPartInfo& part, const SkillTargets& targets);
float LastBlowOf(SkillBatch batch);  // after so many seconds
void Heal(BattleObject& user, const SkillPartInfo& part, const SkillTargets& targets);
// Takes HP past any defence, and leaves the part's `hitMin`.
void HpCost(BattleObject& user, const SkillPartInfo& part, const SkillTargets& targets);
void Stan(BattleObject& user, const SkillPartInfo& part, const SkillTargets& targets);
void LevelUp(BattleObject& user, const SkillPartInfo& part, const SkillTargets& targets);

// In each line the one with most room behind it goes first, so that the others find their way free.
void Knockback(BattleObject& user, const SkillTargets& targets, int cells);
// One cell more for each level that the user is above the target.
void RelativeKnockback(BattleObject& user, const SkillTargets& targets, int cells);

}  // namespace Battle::SkillHits
