#pragma once

#include "data/api/Growth.h"
#include "data/player/ItemData.h"

namespace N7::Card::Enhancement {

// The card that is to eat, and the store's record of what.
struct SettingModel {
    engine::Shared<Data::CardData> cardData;
    engine::Shared<Data::EnhancementItemData> itemData;
};

// What came of it.
struct ResultModel {
    EnhancementResultTransactionUpdateEntity result;
    Data::CardData oldCard;
    engine::Shared<Data::EnhancementItemData> sourceItem;
    int32_t itemQuantity = 0;
};

}  // namespace N7::Card::Enhancement
