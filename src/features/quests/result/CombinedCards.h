#pragma once

#include <vector>

#include "data/player/CardData.h"
#include "engine/scene/Routine.h"

namespace Battle::BattleResult {

// Reads the player's cards anew, and leaves to the combining cut-scene how duplicates have raised them:
// `before` are the cards as the cache held them, `newTwice` the rows of new ones that came more than once.
// A failure is told, and leaves nothing.
engine::Routine ReadCombinedCards(std::vector<engine::Shared<N7::Data::CardData>> before,
                                  std::vector<int64_t> newTwice = {});

// The first of the player's cards that is a form of this one; empty when he has none.
engine::Shared<N7::Data::CardData> OwnedFormOf(int64_t masterId);

}  // namespace Battle::BattleResult
