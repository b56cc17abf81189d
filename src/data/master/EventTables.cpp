/*
 * Resolves a player's special attacks to their master rows, and works out the item category of an
 * event reward from its text and content id.
 */
#include "data/master/EventTables.h"

#include "data/master/MasterDataStore.h"

using N7::Data::ItemCategory;

namespace N7::Data {

Row<MasterSpecialAttackCardsData> SpecialAttackCardsData::MasterData() const {
    return MasterDataStore::GetSpecialAttackCardsData(master_id);
}

Row<MasterSpecialAttackCharactersData> SpecialAttackCharactersData::MasterData() const {
    return MasterDataStore::GetSpecialAttackCharactersData(master_id);
}

}  // namespace N7::Data

ItemCategory N7::Event::RewardData::ContentTypeToItemCategory() const {
    auto category = ItemCategory::None;
    // The content id matters just for consumption resources; other categories are returned as
    // read.
    if (!engine::ReadText(category, Data::OrEmpty(content_type)) ||
        category != ItemCategory::ConsumptionResourceItem)
        return category;
    // Splits the resource by id: 8 becomes BraveCoin, while an unlisted id such as 2 stays
    // ConsumptionResourceItem.
    switch (static_cast<int32_t>(content_id)) {
        case 1:
            return ItemCategory::BillingPoint;
        case 3:
            return ItemCategory::FriendPoint;
        case 4:
            return ItemCategory::GameCoinPoint;
        case 8:
            return ItemCategory::BraveCoin;
        case 41:
            return ItemCategory::RecordTitle;
        default:
            return category;
    }
}
