/*
 * Decides for an entry of the pair editor's lists whether it is offered, marked as in use or
 * greyed. The answers come from the stored party and the edited pair, and asking changes neither.
 * Marks of use look at the party with the edited pair's present state put in, while the check of a
 * main card goes through the pairs as stored. An id of 0 or less stands for the entry that removes
 * a card.
 */
#include "features/decks/editing/PairRules.h"

#include "data/master/CardTables.h"

namespace N7::Deck {

using Data::DeckCardData;
using EditType = DeckConstants::EditType;

bool PairRules::Offers(const Data::CardData& card) const {
    // Assist cards go to the assist editor alone, and it gets no others.
    if (card.IsAssist() != (type == EditType::Assist))
        return false;
    return type != EditType::SupportHelper || CanHelp(card, edited.user_card_id);
}

CardId PairRules::Current() const {
    switch (type) {
        case EditType::Main:
            return edited.user_card_id;
        case EditType::Support:
            return edited.support_user_card_id;
        case EditType::Assist:
            return edited.assist_user_card_id;
        case EditType::SupportHelper:
            return edited.support_user_card_2_id;
    }
    return std::nullopt;
}

// The stored party, with the edited pair as it is now.
std::vector<DeckCardData> PairRules::Party() const {
    // A copy, in which the pair whose deck_card_id equals the edited pair's setId is replaced.
    // Without a match the party stays as stored.
    auto pairs = stored;
    for (DeckCardData& pair : pairs)
        if (pair.deck_card_id == edited.setId)
            pair = edited;
    return pairs;
}

bool PairRules::CheckIfInUse(int64_t id) const {
    return id <= 0 && type == EditType::Main && isLeader;
}

bool PairRules::IsCardInUse(int64_t id) const {
    // The remove entry is marked where the leader's main card must stay, and where there is no
    // main card to remove.
    if (id <= 0)
        return CheckIfInUse(id) || (type == EditType::Main && !edited.user_card_id);
    if (id == Current())
        return true;
    // An assist is marked only for the edited pair; its use in other pairs is not shown.
    if (type == EditType::Assist)
        return false;
    return std::ranges::any_of(Party(), [&](const DeckCardData& pair) {
        return id == pair.user_card_id || id == pair.support_user_card_id ||
               (id == pair.support_user_card_2_id && type != EditType::SupportHelper);
    });
}

bool PairRules::IsAccessoryInUse(int64_t id) const {
    return std::ranges::any_of(Party(), [id](const DeckCardData& pair) {
        return id == pair.AccessoryAt(0) || id == pair.AccessoryAt(1);
    });
}

bool PairRules::CheckCharacterCollision(int64_t id) const {
    if (id <= 0 || type == EditType::SupportHelper)
        return false;
    // The present supporter cannot be chosen again, nor can a card of the main card's character.
    if (type == EditType::Support)
        return id == edited.support_user_card_id || CharacterOf(id) == CharacterOf(edited.user_card_id);
    return CollidesAsMainCard(id);
}

bool PairRules::CollidesAsMainCard(int64_t id) const {
    if (id == edited.user_card_id)
        return true;
    const int64_t character = CharacterOf(id);
    for (const DeckCardData& pair : stored) {
        // A card that leads a stored pair can be taken from there, so it is not greyed. This has
        // to precede the next test, where the card would match its own pair by character.
        if (id == pair.user_card_id)
            return false;
        if (id == pair.support_user_card_2_id ||
            (pair.user_card_id != edited.user_card_id && CharacterOf(pair.user_card_id) == character))
            return true;
    }
    return character != CharacterOf(edited.user_card_id) &&
           character == CharacterOf(edited.support_user_card_id);
}

// Without a main card, or when the accessory isn't found, there is nothing to compare and the
// answer is false.
bool PairRules::CheckIfSameElement(int64_t id) const {
    const auto accessory = AccessoryOf(id);
    return accessory && edited.user_card_id &&
           static_cast<Data::Element>(accessory->MasterData()->element) != ElementOf(edited.user_card_id);
}

}  // namespace N7::Deck
