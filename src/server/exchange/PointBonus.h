#pragma once

#include "server/Item.h"
#include "server/decks/Decks.h"

namespace server {

// The card as a reply shows it: with the exchange points that it adds.
N7::Data::CardData WithPointBonus(N7::Data::CardData card);
// The exchange points that the bonus cards of a party add to a stage that gives any.
Item PointBonusOf(const Player& player, const Deck& deck);

}  // namespace server
