#pragma once

#include "app/time/DateTime.h"
#include "data/player/ItemData.h"

namespace N7::Data {

struct CardData;
struct MasterClubWorkingOrderData;

// Tickets for an errand.
struct ClubWorkingOrderData : BaseItemData {
    Row<MasterClubWorkingOrderData> MasterData() const;
    // When its tickets lose their worth, in local time; nothing for never.
    std::optional<DateTime> ExpiredAt() const;
    bool IsAvailable() const;
    std::string ToString() const;
    MEMBERS(ClubWorkingOrderData, BaseItemData)
};

// A place where two cards run an errand.
struct ClubWorkingSlotData {
    int64_t id = 0;
    std::optional<int64_t> club_working_id;  // nothing in a free place
    std::optional<int64_t> club_order_master_id;
    std::optional<int64_t> finishment_time;  // Unix seconds
    std::optional<int64_t> primary_user_card_id, secondary_user_card_id;
    bool available = false;
    engine::Shared<ClubWorkingOrderData> order;  // chosen for the next errand

    void SetOrderData(const engine::Shared<ClubWorkingOrderData>& data);
    Row<MasterClubWorkingOrderData> GetOrderMasterData() const;
    int64_t GetOrderId() const { return order->id; }
    int32_t GetOrderQuantity() const { return order->quantity; }

    void SetCardPair(const CardData& primary, const CardData& secondery);
    // The characters of the two cards; 0 for none. They are remembered, since the cards may leave the player.
    int64_t GetPrimaryCharaId();
    int64_t GetSecondaryCharaId();

    bool IsCompleted() const;
    std::string ToString() const;
    RECORD(ClubWorkingSlotData, id, club_working_id, club_order_master_id, finishment_time,
           primary_user_card_id, secondary_user_card_id, available)

private:
    std::optional<int64_t> primary_chara_id, secondary_chara_id;
};

struct ClubWorkingRewardItemData {
    enum class BoxTye : int32_t { Black, Silver, Gold };

    int32_t id = 0;
    ItemCategory item_category{};
    int64_t item_master_id = 0;
    int32_t quantity = 0;
    BoxTye reward_box_type{};

    bool IsBlackTreatureBox() const { return reward_box_type == BoxTye::Black; }
    bool IsSliverTreatureBox() const { return reward_box_type == BoxTye::Silver; }
    bool IsGoldTreatureBox() const { return reward_box_type == BoxTye::Gold; }
    RECORD(ClubWorkingRewardItemData, id, item_category, item_master_id, quantity, reward_box_type)
};

// What an errand did for the friendship of the two.
struct ClubWorkingFamiliarityResult {
    int32_t familiarity = 0, before_familiarity = 0;
    int32_t rank = 0, before_rank = 0;
    int32_t assist_level = 0, before_assist_level = 0;
    RECORD(ClubWorkingFamiliarityResult, familiarity, before_familiarity, rank, before_rank, assist_level,
           before_assist_level)
};

struct ClubWorkingRewardResult {
    std::vector<ClubWorkingRewardItemData> reward_items;
    bool big_hit = false;
    ClubWorkingFamiliarityResult character_familiarity;
    bool lacked_room = false;  // some of the rewards wait in the present box
    RECORD(ClubWorkingRewardResult, reward_items, big_hit, character_familiarity, lacked_room)
};

}  // namespace N7::Data
