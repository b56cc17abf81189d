#pragma once

#include <optional>
#include <string>

#include "data/master/MasterEnumerations.h"
#include "data/player/DeckData.h"
#include "data/rules/DeckConstants.h"

// What views and editors ask about the player's cards in a pair. An id that he doesn't own counts as none.
namespace N7::Deck {

using CardId = std::optional<int64_t>;

int64_t CharacterOf(CardId card);      // 0 for none
Data::Element ElementOf(CardId card);  // All for none
bool IsSlotOpen(CardId mainCard, DeckConstants::SlotType slot);
// In a word, for a slot that is still closed.
std::string WhatOpens(CardId mainCard, DeckConstants::SlotType slot);
// Another card of the main card's character, below UR.
bool CanHelp(const Data::CardData& card, CardId mainCard);
// Needs no list of accessories for an empty id.
engine::Shared<Data::AccessoryData> AccessoryOf(std::optional<int64_t> id);

// The pairs of a deck as they are, ready to be sent back.
std::vector<Data::DeckCardData> PairsOf(const Data::DeckData& deck);

struct PairStats {
    int32_t hitPoint = 0, attack = 0;
};
// Main card, supporter and accessories added up.
PairStats PlainStats(const Data::DeckCardData& pair);
// With what familiarity and the assist add. Leaves the supporter's bonus on the main card's record.
PairStats FullStats(const Data::DeckCardData& pair);

}  // namespace N7::Deck
