#pragma once

#include "server/battle/Sortie.h"

namespace server {

struct Victory {
    Sortie sortie;
    N7::Data::BattleResultData report;  // as the game tells it: goals, the best pair, levels
    std::vector<Drop> drops;            // of those who were defeated, each once
    int64_t defeated = 0;               // how many of the stage's enemies
};

// Gives the player all that a won stage brings, and tells it. Runs once for each battle.
N7::Entities::QuestResult Clear(Call& call, const Victory& victory);
// The same for a stage whose story was read.
N7::Entities::QuestResult ClearWithoutBattle(Call& call, int64_t stageId);

}  // namespace server
