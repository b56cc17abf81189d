#pragma once

#include "battle/skills/SkillTypes.h"

namespace Battle {

class StatusManager;

// Runs one part of a skill for its user, a character or an enemy. Keeps nothing: blows, heals and pushes go
// out as telegrams, buffs into the targets' status managers, zones to their controllers.
struct SkillPart {
    // `lastTargets` are those whom the part before reached.
    static SkillTargets GetTargets(BattleObject* skillUser, const SkillPartInfo& part,
                                   const SkillTargets& lastTargets);

    // Returns whom the part reached. Blows, heals, pushes, stuns, cures and level-ups take whoever is in the
    // part's own search area, not `targets`.
    static SkillTargets PartActivateNew(BattleObject* skillUser, const engine::Shared<SkillPartInfo>& part,
                                        const SkillTargets& targets, int skillLevel);

    // Whether the holder dodges this hit of a skill; a dodge uses up one escape.
    static bool CheckEscape(StatusManager* statusMgr);
};

}  // namespace Battle
