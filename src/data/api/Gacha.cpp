#include "data/api/Gacha.h"

#include "data/master/GachaTables.h"
#include "data/master/MasterDataStore.h"

namespace N7::Gacha {

using enum ConsumptionResourceId;

bool Lineup::IsFreePlay() const {
    return consumption_amount == 1 && IsPaidWith(ConsumptionResource);
}

bool Lineup::TakesTickets() const {
    return IsPaidWith(TicketSingle) || IsPaidWith(TicketMulti);
}

bool Lineup::LacksPoints() const {
    return !consumable && (IsPaidWith(BillingPoint) || IsPaidWith(DailyBillingPoint));
}

int Lineup::DisplayConsumptionAmount() const {
    return IsFreePlay() && lot_count == 1 ? 250 : consumption_amount;
}

bool Lineup::GachaButtonEnable() const {
    if (IsPaidWith(DailyBillingPoint) || IsPaidWith(ConsumptionResource))
        return consumable || has_right;
    return consumable || IsPaidWith(BillingPoint);
}

Data::Row<MasterGachaTicketData> GachaTicketData::MasterData() const {
    return Data::MasterDataStore::GetGachaTicketData(master_id);
}

void AnimationItemData::SetParams(int64_t masterId, Data::ItemCategory category, bool isNew) {
    master_id = masterId;
    item_category_id = static_cast<int32_t>(category);
    is_new = isNew;
    initial_rarity_kind = 100;
    curtain_color = 1;
    visible_message_effect = 0;
}

}  // namespace N7::Gacha
