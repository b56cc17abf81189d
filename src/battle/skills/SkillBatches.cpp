/*
 * Splits a skill's parts at its waits and runs the batches one after another in a routine on the
 * user.
 */
#include "battle/skills/SkillBatches.h"

#include <algorithm>

#include "battle/skills/SkillPartInfo.h"
#include "battle/skills/SkillUnits.h"

using namespace engine;

namespace Battle {
namespace {

bool IsWait(const Shared<SkillPartInfo>& part) {
    return part->type == SkillPartType::SKILL_PARTS_WAIT;
}

// The routine owns `parts`, which the batches point into.
Routine Run(Ref<BattleObject> user, SkillParts parts, std::function<void(SkillBatch)> run) {
    auto first = parts.cbegin();
    do {
        const auto wait = std::find_if(first, parts.cend(), IsWait);
        run({first, wait});
        // Nothing follows when no wait was found (0) or the wait is the last part (1), so a
        // closing wait is not waited out.
        if (parts.cend() - wait <= 1)
            co_return;
        co_await Seconds((*wait)->effectTime);
        first = wait + 1;
    } while (!HasFallen(user));
}

}  // namespace

void RunInBatches(BattleObject& user, SkillParts parts, std::function<void(SkillBatch)> run) {
    user.Start(Run(&user, std::move(parts), std::move(run)));
}

}  // namespace Battle
