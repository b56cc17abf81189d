#pragma once

#include <optional>
#include <vector>

#include "data/player/DeckData.h"

namespace N7::Deck {

// The best party that the player's cards and accessories make, as three pairs for this deck; the strongest
// one leads. `priority` is an element, or 0 for the figures alone. With `allowed` only those characters go.
// Empty for a deck that has no three pairs, and when nobody may go.
std::vector<Data::DeckCardData> FormAutomatically(const Data::DeckData& deck, int priority,
                                                  const std::optional<std::vector<int32_t>>& allowed = {});

}  // namespace N7::Deck
