/*
 * Pairs the player's cards from before a renewal with those after it, for the combining cut-scene.
 */
#include "features/quests/result/CombinedCards.h"

#include "data/api/PlayerLists.h"
#include "data/master/CardTables.h"
#include "data/master/MasterDataStore.h"
#include "data/player/DataStore.h"
#include "features/common/cutscenes/CardAutoCombineController.h"

using namespace N7::Data;

namespace Battle::BattleResult {

engine::Shared<CardData> OwnedFormOf(int64_t masterId) {
    if (MasterDataStore::LacksCard(masterId))
        return {};
    const auto row = MasterDataStore::GetCardData(masterId);
    // Forms of one card share base_card_id, so the match may have another master id than the one
    // asked for.
    if (const auto owned = DataStore::CardData(); owned && row)
        for (const auto& [id, card] : *owned)
            if (card->MasterData()->base_card_id == row->base_card_id)
                return card;
    return {};
}

engine::Routine ReadCombinedCards(std::vector<engine::Shared<CardData>> before,
                                  std::vector<int64_t> newTwice) {
    co_await Renew(PlayerList::Cards);
    // New cards are looked up after the renewal, when the cache can hold them. Their earlier state
    // is made here from id and row.
    for (const int64_t masterId : newTwice)
        if (const auto card = OwnedFormOf(masterId))
            before.push_back(engine::MakeShared<CardData>(card->id, card->master_id, -1));
    if (before.empty())
        co_return;
    CardAutoCombineController::Compositions combined;
    // Keyed by id, so a card listed twice counts once; one that is gone after the renewal is left
    // out.
    for (const auto& card : before)
        if (const auto after = DataStore::GetCardData(card->id))
            combined[card->id] = {card, after};
    CardAutoCombineController::SetData(combined);
}

}  // namespace Battle::BattleResult
