#include "features/decks/PlayerDecks.h"

#include "data/api/Ask.h"
#include "data/api/Cards.h"
#include "data/api/Decks.h"
#include "data/player/DataStore.h"
#include "data/player/UserManager.h"
#include "engine/scene/World.h"
#include "features/common/PlayerCards.h"
#include "ui/tutorial/TutorialRootController.h"

namespace N7::Deck {

using Data::DataStore;

namespace {

engine::Global<DeckHandover> handover;

void Keep(const Data::DeckData& deck) {
    if (const auto decks = DataStore::DeckData())
        (*decks)[deck.id] = engine::MakeShared<Data::DeckData>(deck);
}

}  // namespace

engine::Routine PlayerDecks::Load() {
    const Busy busy;
    if (!DataStore::CardData())
        co_await Card::PlayerCards::Load();
    if (!DataStore::AccessoryData())
        DataStore::UpdateAccessoryData(co_await Ask<Entities::AccessoryListEntity>());
    DataStore::UpdateFamiliarData(co_await Ask<CharacterFamiliarityEntity>());
    if (Tutorial::TutorialRootController::Tutee())
        co_return;
    const auto reply = co_await Ask<DeckEntity>();
    DataStore::SetDeckData(engine::MakeShared<DataStore::Records<Data::DeckData>>());
    for (const Data::DeckData& deck : reply.decks)
        Keep(deck);
}

engine::Routine PlayerDecks::Save(int64_t deckId, std::vector<Data::DeckCardData> pairs,
                                  std::optional<std::string> name, std::function<void()> undo) {
    Remember(deckId);
    const DeckUpdateEntity::Request request{{std::move(pairs), deckId, std::move(name)}};
    const auto reply = co_await AskPut<DeckUpdateEntity>(request).AfterError(std::move(undo));
    Keep(reply.deck);
}

engine::Routine PlayerDecks::ChangeLeader(int64_t deckId, int64_t pairId) {
    const DeckEntity::Request request{deckId, {pairId}};
    const auto reply = co_await AskPut<DeckEntity>(request);
    Keep(reply.deck);
}

void PlayerDecks::Remember(int64_t deckId) {
    UserManager::Cache().LastBattleDeck = deckId;
    UserManager::SaveCache();
}

DeckHandover& DeckHandover::Get() {
    return *handover;
}

}  // namespace N7::Deck
