#pragma once

#include <vector>

#include "features/decks/PairParts.h"

namespace N7::Deck {

// What editing one pair does to the others. A card or accessory stands in a party only once, so the pair that
// had it loses it. What was only tried, and then replaced or taken out again, stays where it was.
class PartyChanges {
public:
    using Pairs = std::vector<Data::DeckCardData>;

    PartyChanges() = default;
    // `offered` are the cards of the editor's list, among which the leader finds a substitute.
    PartyChanges(const Data::DeckData& party, int64_t editedId, DeckConstants::EditType type,
                 std::vector<int64_t> offered);

    // The card goes into the edited pair, where the stored party has `previous`. Another pair's main card
    // trades places with a main card, each with its company but without assists. False, and nothing changes,
    // when the leader would be left without a main card.
    bool CheckOtherDeck(int64_t id, CardId previous);
    void DataToChangeReset();  // the edited pair takes no card from another

    // The whole party as it is to be saved: the edited pair, the changed ones, the rest.
    Pairs Collect(Data::DeckCardData edited) const;

private:
    bool TakeCard(int64_t id, CardId previous);
    bool TakeMainCard(Data::DeckCardData& from, CardId previous);
    void Swap(Data::DeckCardData& other);
    CardId FindSubstitute(int64_t taken, CardId previous) const;

    Pairs stored;
    Pairs dataToChange;  // `setId` is 0 until a pair has changed
    int64_t editedId = 0;
    std::optional<int64_t> leaderId;
    DeckConstants::EditType type = DeckConstants::EditType::Main;
    std::vector<int64_t> offered;
};

}  // namespace N7::Deck
