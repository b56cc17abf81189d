/*
 * Works out three things about a deck: who leads it, whether its cards may enter a limited battle,
 * and how many support points a slot spends. Slots may be empty, so each is checked before use.
 */
#include "data/rules/DeckConstants.h"

#include "data/master/CardTables.h"
#include "data/master/QuestTables.h"
#include "data/player/DataStore.h"
#include "data/player/DeckData.h"

namespace N7::Deck {

using Data::DataStore;

engine::Shared<Data::CardDataWithSupport> DeckConstants::GetLeader(const Data::DeckData& deck) {
    for (const auto& pair : deck.cards)
        if (pair && pair->id == deck.leader_deck_card_id)
            return pair;
    // No slot matches the leader's id, so callers must expect null.
    return nullptr;
}

bool DeckConstants::KeepsLimit(const Data::DeckData& deck, const Data::MasterBattleLimitEntries& limit) {
    const auto allowed = limit.GetEnableId();
    const auto mayEnter = [&](const engine::Shared<Data::CardDataWithSupport>& card) {
        // Without a list of allowed characters everyone may enter. Empty places and cards with
        // master id 0 pass too.
        return !allowed || !card || card->master_id == 0 ||
               std::ranges::count(*allowed, card->MasterData()->character_id) > 0;
    };
    const auto leader = GetLeader(deck);
    // The assist is checked for the leader only; main and support cards are checked in every
    // filled slot.
    return (!leader || mayEnter(leader->assist)) && std::ranges::all_of(deck.cards, [&](const auto& pair) {
               return !pair || (mayEnter(pair) && mayEnter(pair->support));
           });
}

DeckConstants::SupportPoint DeckConstants::CalcSupportPoint(const Data::DeckCardData& d) {
    SupportPoint points;
    if (const auto main = DataStore::GetCardData(d.user_card_id)) {
        points.budget = main->support_point;
        // The friendship bonus lowers the use instead of raising the budget. With a bonus of 2, a
        // supporter costing 5 and accessories costing 3 and 1, used is -2 + 5 + 3 + 1 = 7.
        points.used = -main->ApplyFriendshipBonus(d.support_user_card_id).additional_support_point;
    }
    if (const auto supporter = DataStore::GetCardData(d.support_user_card_id))
        points.used += supporter->cost;
    for (const int64_t id : d.Accessories())
        if (const auto accessory = DataStore::GetAccessoryData(id))
            points.used += accessory->cost;
    return points;
}

}  // namespace N7::Deck
