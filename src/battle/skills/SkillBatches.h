#pragma once

#include <functional>
#include <span>

#include "battle/skills/SkillTypes.h"

namespace Battle {

// The parts between two waits of a skill.
using SkillBatch = std::span<const engine::Shared<SkillPartInfo>>;

// Hands over the first batch at once and each further one after its wait, until the user falls.
void RunInBatches(BattleObject& user, SkillParts parts, std::function<void(SkillBatch)> run);

}  // namespace Battle
