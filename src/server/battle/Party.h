#pragma once

#include "data/player/BattleSetUp.h"
#include "data/player/DeckData.h"

// How cards become fighters.

namespace server {

// The leader stands first; places without a card stay at home.
N7::Data::BattleDeck PartyOf(const N7::Data::DeckData& deck);

// At the fourth place. Only a friend brings his leader's skill. The pair's id must be none of the party's.
void AddSupporter(N7::Data::BattleDeck& party, const N7::Data::CardDataWithSupport& pair,
                  Battle::BattleMain::FriendType type);

}  // namespace server
