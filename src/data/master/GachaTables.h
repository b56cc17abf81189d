#pragma once

#include "data/master/BaseMasterData.h"

namespace N7::Gacha {

using Data::BaseMasterData;
using Data::MasterItemData;

struct MasterGachaTicketData : MasterItemData {
    int32_t gacha_kind = 0;
    int64_t consumption_resource_id = 0;

    MEMBERS(MasterGachaTicketData, MasterItemData, gacha_kind, consumption_resource_id)
};

// What a gacha shows off: kinds ("Card", "Accessory") and ids, each separated by ";" and in the same order.
struct MasterGachas : BaseMasterData {
    std::optional<std::string> pickup_type, pickup_id, no_display_end_at;
    int32_t special_save_rarity = 0;

    MEMBERS(MasterGachas, BaseMasterData, pickup_type, pickup_id, no_display_end_at, special_save_rarity)
};

}  // namespace N7::Gacha
