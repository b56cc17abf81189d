/*
 * Turns the place of a reward box into its row by way of three optional ids, and a rarity into a
 * frame index.
 */
#include "data/master/ClubTables.h"

#include "data/master/MasterDataStore.h"
#include "data/rules/ConstsSettings.h"

namespace N7::Data {

Row<MasterClubWorkingOrderRewardBoxData> MasterClubWorkingOrderData::GetRewardBox(int index) const {
    const std::optional<int64_t> boxes[] = {reward_box_1_id, reward_box_2_id, reward_box_3_id};
    // The range is checked before the array is read, so -1 or 3 gives null, as does a place
    // without an id.
    return index >= 0 && index < std::ssize(boxes) ? GetRewardBox(boxes[index]) : nullptr;
}

Row<MasterClubWorkingOrderRewardBoxData> MasterClubWorkingOrderData::GetRewardBox(
    std::optional<int64_t> boxId) {
    return boxId ? MasterDataStore::GetClubWorkingOrderRewardBox(*boxId) : nullptr;
}

int MasterClubWorkingOrderData::GetFrameIndex() const {
    return ConstsSettings::Rarity2Index(static_cast<ItemRarity>(rarity));
}

}  // namespace N7::Data
