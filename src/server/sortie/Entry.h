#pragma once

#include "data/master/QuestTables.h"
#include "server/Calls.h"

namespace server {

// Refuses the call when the player has no such deck, nobody stands in it, or the stage forbids one who does.
void RequireEntry(Call& call, const N7::Data::AbstractMasterStageData& stage, int64_t deckId);

}  // namespace server
