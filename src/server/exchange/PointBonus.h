#pragma once

#include "server/Item.h"
#include "server/decks/Decks.h"

namespace server {

// The exchange points that the bonus cards of a party add to a stage that gives any.
Item PointBonusOf(const Player& player, const Deck& deck);

}  // namespace server
