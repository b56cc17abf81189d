/*
 * Fetches the player's decks with the lists they refer to, and sends changes back. Load brings
 * cards and accessories before the decks, so that the ids in a deck can be looked up at once. Save
 * and ChangeLeader both send a request, wait, and put the deck of the reply into the cache, which
 * then holds the server's answer and not what was sent.
 */
#include "features/decks/PlayerDecks.h"

#include "data/api/Ask.h"
#include "data/api/Decks.h"
#include "data/api/PlayerLists.h"
#include "data/player/DataStore.h"
#include "data/player/UserManager.h"
#include "features/decks/PairParts.h"
#include "ui/tutorial/TutorialRootController.h"

namespace N7::Deck {

using Data::DataStore;

namespace {

// What came on another device, and was put into a party there.
bool HasUnknownMembers(const Data::DeckData& deck) {
    // Zero counts as empty, like a missing value, so only a real id without a record is unknown.
    const auto isUnknown = [](CardId card) { return card.value_or(0) != 0 && !DataStore::GetCardData(card); };
    return std::ranges::any_of(PairsOf(deck), [&](const Data::DeckCardData& pair) {
        for (size_t slot = 0; slot < DeckConstants::AccessorySize; ++slot)
            if (const auto charm = pair.AccessoryAt(slot); charm.value_or(0) != 0 && !AccessoryOf(charm))
                return true;
        return isUnknown(pair.user_card_id) || isUnknown(pair.support_user_card_id) ||
               isUnknown(pair.assist_user_card_id) || isUnknown(pair.support_user_card_2_id);
    });
}

}  // namespace

engine::Routine PlayerDecks::Load() {
    using enum Data::PlayerList;
    const Busy busy;
    co_await Have(Cards, Accessories);
    co_await Renew(Familiarities);
    if (Tutorial::TutorialRootController::Tutee())
        co_return;
    co_await Renew(Decks);
    // Have fetched cards and accessories only where they were missing, so lists that were already
    // there may lack what the new decks name.
    if (std::ranges::any_of(*DataStore::DeckData(),
                            [](const auto& entry) { return HasUnknownMembers(*entry.second); }))
        co_await Renew(Cards, Accessories);
}

engine::Routine PlayerDecks::Save(int64_t deckId, std::vector<Data::DeckCardData> pairs,
                                  std::optional<std::string> name, std::function<void()> undo) {
    Remember(deckId);
    // Pairs and name are moved into the request and cannot be read after this line.
    const DeckUpdateEntity::Request request{{std::move(pairs), deckId, std::move(name)}};
    const auto reply = co_await AskPut<DeckUpdateEntity>(request).AfterError(std::move(undo));
    DataStore::KeepDeck(reply.deck);
}

engine::Routine PlayerDecks::ChangeLeader(int64_t deckId, int64_t pairId) {
    const DeckEntity::Request request{deckId, {pairId}};
    const auto reply = co_await AskPut<DeckEntity>(request);
    DataStore::KeepDeck(reply.deck);
}

void PlayerDecks::Remember(int64_t deckId) {
    UserManager::Cache().LastBattleDeck = deckId;
    UserManager::SaveCache();
}

}  // namespace N7::Deck
