#include "data/rules/DeckConstants.h"

#include "data/player/DataStore.h"
#include "data/player/DeckData.h"

namespace N7::Deck {

using Data::DataStore;

engine::Shared<Data::CardDataWithSupport> DeckConstants::GetLeader(const Data::DeckData& deck) {
    for (const auto& pair : deck.cards)
        if (pair && pair->id == deck.leader_deck_card_id)
            return pair;
    return nullptr;
}

DeckConstants::SupportPoint DeckConstants::CalcSupportPoint(const Data::DeckCardData& d) {
    SupportPoint points;
    if (const auto main = DataStore::GetCardData(d.user_card_id)) {
        points.budget = main->support_point;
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
