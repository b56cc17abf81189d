#pragma once

#include "data/master/BaseMasterData.h"

namespace N7::Data {

struct MasterClubWorkingOrderRewardBoxData : BaseMasterData {
    std::optional<std::string> title;
    int32_t item_category = 0;
    int64_t item_master_id = 0;
    int32_t has_question = 0;

    MEMBERS(MasterClubWorkingOrderRewardBoxData, BaseMasterData, title, item_category, item_master_id,
            has_question)
};

// An errand: how long it takes, until when it can be begun, and up to three boxes of rewards.
struct MasterClubWorkingOrderData : MasterItemData {
    std::optional<std::string> title, description;
    int32_t rarity = 0, duration = 0;
    std::optional<std::string> expired_at, background;
    std::optional<int64_t> reward_box_1_id, reward_box_2_id, reward_box_3_id;

    // The box in place 0, 1 or 2.
    Row<MasterClubWorkingOrderRewardBoxData> GetRewardBox(int index) const;
    static Row<MasterClubWorkingOrderRewardBoxData> GetRewardBox(std::optional<int64_t> boxId);
    // Place in the list of item frames.
    int GetFrameIndex() const;

    MEMBERS(MasterClubWorkingOrderData, MasterItemData, title, description, rarity, duration, expired_at,
            background, reward_box_1_id, reward_box_2_id, reward_box_3_id)
};

// Its title is its name.
struct MasterClubActivityData : MasterItemData {
    MEMBERS(MasterClubActivityData, MasterItemData, called(title, name), alias(name, name))
};

}  // namespace N7::Data
