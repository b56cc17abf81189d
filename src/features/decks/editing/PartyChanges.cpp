/*
 * Works out what becomes of a party when a card for the edited pair is taken from another pair.
 * CheckOtherDeck starts from the stored party and clears, replaces or swaps cards on a working
 * copy; Collect then joins that copy with the edited pair. A changed pair carries its own id in
 * setId, and Collect reads these marks to order the pairs and to notice a swap.
 */
#include "features/decks/editing/PartyChanges.h"

namespace N7::Deck {

using Data::DeckCardData;
using EditType = DeckConstants::EditType;

namespace {

void Mark(DeckCardData& pair) {
    pair.setId = *pair.deck_card_id;
}

void TakeAccessories(DeckCardData& from, const std::vector<int64_t>& taken) {
    if (!from.accessory_ids)
        return;
    auto kept = *from.accessory_ids;
    const auto isTaken = [&](std::optional<int64_t> id) {
        return std::ranges::count(taken, id.value_or(0)) > 0;
    };
    // With 5 and 8 in the pair and 5 taken, 8 alone is left. A pair that loses nothing stays
    // unmarked.
    if (std::erase_if(kept, isTaken) == 0)
        return;
    from.SetAccessories(kept);
    Mark(from);
}

}  // namespace

// Members are initialised in the order of their declaration, so stored has to be declared before
// dataToChange, which copies it. The order of offered matters too: FindSubstitute takes the first
// card that fits.
PartyChanges::PartyChanges(const Data::DeckData& party, int64_t editedId, EditType type,
                           std::vector<int64_t> offered)
    : stored(PairsOf(party)),
      dataToChange(stored),
      editedId(editedId),
      leaderId(party.leader_deck_card_id),
      type(type),
      offered(std::move(offered)) {}

void PartyChanges::DataToChangeReset() {
    dataToChange = stored;
}

bool PartyChanges::CheckOtherDeck(int64_t id, CardId previous) {
    // Each check begins with the stored party, so that choices don't pile up. If the card cannot
    // be had, the former changes come back, even when TakeCard has already altered some pairs.
    Pairs before = std::exchange(dataToChange, stored);
    if (TakeCard(id, previous))
        return true;
    dataToChange = std::move(before);
    return false;
}

bool PartyChanges::TakeCard(int64_t id, CardId previous) {
    for (DeckCardData& pair : dataToChange) {
        if (pair.deck_card_id == editedId)
            continue;
        if (pair.user_card_id == id)
            return TakeMainCard(pair, previous);
        for (CardId* slot :
             {&pair.support_user_card_id, &pair.assist_user_card_id, &pair.support_user_card_2_id})
            if (*slot == id) {
                // The search goes on after this, so the card is cleared from later pairs as well.
                slot->reset();
                Mark(pair);
            }
    }
    return true;
}

bool PartyChanges::TakeMainCard(DeckCardData& from, CardId previous) {
    if (previous && type == EditType::Main) {
        Swap(from);
        return true;
    }
    // The pair keeps its place but loses supporter and accessories along with its main card. Only
    // the leader's pair needs a new main card; if none is found, the pair is left as it was.
    DeckCardData left;
    left.deck_card_id = from.deck_card_id;
    if (previous)
        left.assist_user_card_id = from.assist_user_card_id;
    if (from.deck_card_id == leaderId) {
        left.user_card_id = FindSubstitute(*from.user_card_id, previous);
        if (!left.user_card_id)
            return false;
    }
    from = left;
    Mark(from);
    return true;
}

void PartyChanges::Swap(DeckCardData& other) {
    // editedId must belong to a pair of this party.
    DeckCardData& own =
        *std::ranges::find(dataToChange, std::optional(editedId), &DeckCardData::deck_card_id);
    std::swap(own, other);
    // Gives the ids back, so that contents move and places stay: if pair 1 is led by A and pair 2
    // by B, pair 1 ends with B and B's supporter and accessories, pair 2 with A's. Both lose their
    // assist.
    std::swap(own.deck_card_id, other.deck_card_id);
    for (DeckCardData* pair : {&own, &other}) {
        pair->assist_user_card_id.reset();
        Mark(*pair);
    }
}

// The first card that is free, or the one that has just become so, of a character that leads no other pair.
CardId PartyChanges::FindSubstitute(int64_t taken, CardId previous) const {
    const auto qualifies = [&](int64_t id) {
        const int64_t character = CharacterOf(id);
        // This card is just leaving the edited pair, so its use there doesn't count. The leader's
        // pair is passed over because its main card is the one being replaced.
        if (id == previous)
            return std::ranges::none_of(dataToChange, [&](const DeckCardData& pair) {
                return pair.deck_card_id != leaderId && CharacterOf(pair.user_card_id) == character;
            });
        // A card that is only an assist somewhere still counts as free.
        return id != taken && std::ranges::none_of(stored, [&](const DeckCardData& pair) {
                   return CharacterOf(pair.user_card_id) == character || id == pair.support_user_card_id ||
                          id == pair.support_user_card_2_id;
               });
    };
    const auto found = std::ranges::find_if(offered, qualifies);
    return found == offered.end() ? std::nullopt : CardId(*found);
}

PartyChanges::Pairs PartyChanges::Collect(DeckCardData edited) const {
    edited.deck_card_id = editedId;
    Pairs others;
    // Of the steps above only Swap marks the edited pair's own entry. A mark there means that the
    // swapped pair replaces the one passed in.
    for (const DeckCardData& pair : dataToChange) {
        if (pair.deck_card_id != editedId)
            others.push_back(pair);
        else if (pair.setId != 0)
            edited = pair;
    }
    // Has to follow the loop, which may have replaced the edited pair, and to precede the
    // partition, because losing an accessory marks further pairs.
    for (DeckCardData& pair : others)
        TakeAccessories(pair, edited.Accessories());
    std::ranges::stable_partition(others, [](const DeckCardData& pair) { return pair.setId != 0; });
    // The edited pair leads, then come the marked ones, then the rest in their old order. Of pairs
    // 1 to 4, with 3 edited and 4 marked, the result is 3, 4, 1, 2.
    others.insert(others.begin(), edited);
    return others;
}

}  // namespace N7::Deck
