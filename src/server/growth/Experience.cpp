/*
 * Converts between levels and total experience, and raises a card's level when its experience
 * allows.
 */
#include "server/growth/Experience.h"

#include <algorithm>

#include "data/master/CardTables.h"
#include "data/player/CardData.h"
#include "data/rules/LogicUtil.h"

using N7::Utils::LogicUtil;

namespace server {

int32_t ExperienceAt(const N7::Data::MasterCardData& master, int32_t level) {
    // A level starts one point after the previous one ends: if level 4 ends at 500, level 5 starts
    // at 501. Without a previous row it starts at 0.
    const auto before = LogicUtil::GetExpFromLevel(master.level_category, level - 1);
    return before ? before->max_exp + 1 : 0;
}

void GainExperience(N7::Data::CardData& card, int32_t exp) {
    const auto master = card.MasterData();
    // Done before the return below, so that a card at its last level is put right too.
    card.exp = std::max(card.exp, ExperienceAt(*master, card.level));
    if (card.level >= master->max_level)
        return;
    // The cap is where the last level starts, not where it ends.
    card.exp = std::min(card.exp + exp, ExperienceAt(*master, master->max_level));
    const int32_t reached = LogicUtil::GetLevelFromExp(master->level_category, card.exp)->level;
    if (reached <= card.level)
        return;
    card.level = reached;
    card.UpdateParams();
}

}  // namespace server
