#pragma once

#include <vector>

#include "features/decks/PairParts.h"

namespace N7::Deck {

// What the lists of the pair editor mark, and what they refuse. A mark of use only informs: a card that
// stands in another pair can be taken from there. What is greyed cannot be chosen.
struct PairRules {
    static constexpr int64_t RemoveEntry = -1;

    DeckConstants::EditType type = DeckConstants::EditType::Main;
    std::vector<Data::DeckCardData> stored;  // the party as the server has it
    Data::DeckCardData edited;               // as its editor has it now
    bool isLeader = false;

    // Whether the editor's list offers this card at all.
    bool Offers(const Data::CardData& card) const;
    CardId Current() const;  // in the slot that the card list fills

    // Whether it must stay as it is, whatever is marked: only the remove entry, for the leader's main card.
    bool CheckIfInUse(int64_t id) const;
    bool IsCardInUse(int64_t id) const;
    bool IsAccessoryInUse(int64_t id) const;
    bool CheckCharacterCollision(int64_t id) const;
    // True when the accessory's element is *not* the main card's.
    bool CheckIfSameElement(int64_t id) const;

private:
    std::vector<Data::DeckCardData> Party() const;
    bool CollidesAsMainCard(int64_t id) const;
};

}  // namespace N7::Deck
