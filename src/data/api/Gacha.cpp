/*
 * Works out from a lineup's resource, price and the flags consumable and has_right how its button
 * behaves and what price it shows, and refuses the reply to a draw that holds no items. The
 * answers are computed anew at each call, so they follow a lineup whose fields have changed. The
 * ToString methods only format text.
 */
#include "data/api/Gacha.h"

#include "app/text/Format.h"
#include "data/master/GachaTables.h"
#include "data/master/MasterDataStore.h"

namespace N7::Gacha {

using enum ConsumptionResourceId;

void GachaTransactionUpdateEntity::OnReceived() const {
    // Only the items count here: a reply with items but without update_cards passes.
    if (gacha_results.items.empty())
        throw engine::DataError("the reply has no results");
}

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
    // A single draw for 1 unit of ConsumptionResource shows 250 instead of 1. With a lot_count of
    // 10 it shows its own amount, 1.
    return IsFreePlay() && lot_count == 1 ? 250 : consumption_amount;
}

bool Lineup::GachaButtonEnable() const {
    // These two need has_right when they are not consumable. BillingPoint needs neither flag, so
    // that the button still reacts when LacksPoints is true.
    if (IsPaidWith(DailyBillingPoint) || IsPaidWith(ConsumptionResource))
        return consumable || has_right;
    return consumable || IsPaidWith(BillingPoint);
}

Data::Row<MasterGachaTicketData> GachaTicketData::MasterData() const {
    return Data::MasterDataStore::GetGachaTicketData(master_id);
}

// Leaves id as it was, and gives the last three fields the same values for every item.
void AnimationItemData::SetParams(int64_t masterId, Data::ItemCategory category, bool isNew) {
    master_id = masterId;
    item_category_id = static_cast<int32_t>(category);
    is_new = isNew;
    initial_rarity_kind = 100;
    curtain_color = 1;
    visible_message_effect = 0;
}

// --- For logs

std::string Lineup::ToString() const {
    return ::Format("[Lineup] id:{0},consumable:{1},consumption_resource_id:{2},lot_count:{3}", id,
                    consumable, engine::WriteText(consumption_resource_id), lot_count);
}

std::string GachaProductData::ToString() const {
    return ::Format("[GachaProductData] {0},{1},{2}", id, name, engine::WriteText(kind));
}

std::string GachaTicketData::ToString() const {
    return ::Format("[GachaTicketData] id:{0},consume:{1}", id, engine::WriteText(consumption_resource_id));
}

std::string AnimationEffectData::ToString() const {
    return ::Format("back_effect:{0}, chara_appear:{1}, color_before:{2}, color_after:{3}", back_effect,
                    chara_appear, color_before, color_after);
}

std::string AnimationItemData::ToString() const {
    return ::Format("id:{0}, master_id:{1}, item_category_id:{2}, is_new:{3}", id, master_id,
                    item_category_id, is_new);
}

}  // namespace N7::Gacha
