#include "features/common/PlayerCards.h"

#include "data/api/Ask.h"
#include "data/api/Cards.h"
#include "data/player/DataStore.h"

namespace N7::Card {

using Data::DataStore;

engine::Routine PlayerCards::Load() {
    const auto cards = co_await Ask<Entities::CardsEntity>().Quietly();
    const auto bonusCards = co_await Ask<Data::EventBonusCardsEntity>().Quietly();
    const auto bonusCharacters = co_await Ask<Data::EventBonusCharacterCardsEntity>().Quietly();
    DataStore::UpdateCardData(cards, &bonusCards, &bonusCharacters);
    DataStore::UpdateAccessoryData(co_await Ask<Entities::AccessoryListEntity>().Quietly());
}

}  // namespace N7::Card
