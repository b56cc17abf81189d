#include "data/api/DataUtil.h"

#include "data/api/Cards.h"
#include "data/api/Items.h"
#include "data/api/ScreenServices.h"
#include "data/player/DataStore.h"

namespace N7::Utils {

using Data::DataStore;
using Data::ItemCategory;
using namespace Entities;

void DataUtil::UpdateDataByItemCategory(std::span<const ItemCategory> items, bool updateHeader,
                                        bool updateCard, const APIClient::Failed& errorCallback,
                                        const APIClient::Timeout& timeoutCallback) {
    const auto got = [&](auto... kinds) {
        return std::ranges::any_of(items, [=](ItemCategory item) { return ((item == kinds) || ...); });
    };
    using enum ItemCategory;
    if (updateHeader && got(GameCoinPoint, FriendPoint, BillingPoint, BraveCoin))
        ScreenServices::Current().reloadHeader();
    if (got(Accessory))
        AccessoryListEntity::Get(&DataStore::UpdateAccessoryData, errorCallback, timeoutCallback);
    if (got(EvolutionItem))
        EvolutionItemsEntity::Get(&DataStore::UpdateEvolutionItems, errorCallback, timeoutCallback);
    if (got(StaminaItem))
        StaminaItemsEntity::Get(&DataStore::UpdateStaminaItemData, errorCallback, timeoutCallback);
    if (got(EnhancementItem))
        EnhancementItemsEntity::Get(&DataStore::UpdateEnhancementItems, errorCallback, timeoutCallback);
    if (updateCard && got(Card))
        CardsEntity::Get([](const CardsEntity& reply) { DataStore::UpdateCardData(reply); }, errorCallback,
                         timeoutCallback);
}

}  // namespace N7::Utils
