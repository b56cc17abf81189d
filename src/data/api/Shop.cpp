/*
 * Prices the units of a coin shop's item, finds its master row and refuses replies without
 * content. Prices depend on the unit's number, so a sum must go through the units one by one. The
 * refusals throw from the OnReceived hooks of the update calls.
 */
#include "data/api/Shop.h"

#include "data/master/MasterDataStore.h"
#include "data/rules/GameConstants.h"
#include "data/rules/LogicUtil.h"

namespace N7::Entities {

using Data::MasterDataStore;

void StaminaData::RefuseEmpty() const {
    // A field that the reply left at zero counts as missing, and so does a negative one.
    if (max <= 0)
        throw engine::DataError("the reply has no stamina");
}

void BoxCapacityTransactionUpdateEntity::OnReceived() const {
    if (enhancement_item_capacity <= 0)
        throw engine::DataError("the reply has no capacity");
}

int ShopEntity::ShopItem::Price(int quantity) const {
    return Utils::LogicUtil::CalcPriceByQuantity(quantity, purchase_limit_quantity, min_price, max_price,
                                                 Data::GrowthKind::GetValue(growth_kind));
}

int64_t ShopEntity::ShopItem::AllPrice(int start, int end) const {
    int64_t sum = 0;
    // With 2 bought of 5, the range 3 to 5 adds three prices; with 5 of 5 it is 6 to 5, which
    // gives 0.
    for (int quantity = start; quantity <= end; ++quantity)
        sum += Price(quantity);
    return sum;
}

Data::Row<Data::MasterEvolutionItemData> ShopEntity::ShopItem::GetEvolutionItemData() const {
    return MasterDataStore::GetEvolutionItemData(item_master_id);
}

Data::Row<Data::MasterEnhancementItemData> ShopEntity::ShopItem::GetEnhancementItemData() const {
    return MasterDataStore::GetEnhancementItemData(item_master_id);
}

Data::Row<Data::MasterRoomItemData> ShopEntity::ShopItem::MasterRoomData() const {
    return MasterDataStore::GetRoomItemData(item_master_id);
}

Data::Row<Data::MasterAutoClearTicketData> ShopEntity::ShopItem::GetAutoClearTicketData() const {
    return MasterDataStore::GetAutoClearTicketData(item_master_id);
}

}  // namespace N7::Entities
