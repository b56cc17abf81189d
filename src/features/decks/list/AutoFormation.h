#pragma once

#include <vector>

#include "data/player/DeckData.h"

namespace N7::Deck {

// The best party that the player's cards and accessories make, as three pairs for this deck; the strongest
// one leads. `priority` is an element, or 0 for the figures alone. Empty for a deck that has no three pairs.
std::vector<Data::DeckCardData> FormAutomatically(const Data::DeckData& deck, int priority);

}  // namespace N7::Deck
