/*
 * Works out the values of item records that take more than reading one field: a frame place from
 * the rarity, a stamina gain, and the chapter an event item belongs to.
 */
#include "data/master/ItemTables.h"

#include <cmath>

#include "data/master/MasterDataStore.h"
#include "data/master/QuestTables.h"
#include "data/rules/ConstsSettings.h"

namespace N7::Data {

int MasterEnhancementItemData::GetFrameIndex() const {
    return ConstsSettings::Rarity2Index(static_cast<ItemRarity>(rarity));
}

int32_t MasterStaminaItemData::Recovery(int32_t maxStamina) const {
    if (static_cast<StaminaItemType>(add_type) != StaminaItemType::Percent)
        return stamina;
    // Rounds up, so a fraction of a point counts in full: 50 percent of a maximum of 125 is 62.5
    // and gives 63.
    return static_cast<int32_t>(
        std::ceil(static_cast<float>(stamina) * 0.01f * static_cast<float>(maxStamina)));
}

int32_t MasterEventItemData::ChapterId() const {
    const auto chapter = MasterDataStore::GetChapterData(special_chapter_id, true);
    // Without a chapter row, or without a layout in it, the item's own chapter id serves.
    return chapter && chapter->layout_id ? static_cast<int32_t>(*chapter->layout_id) : special_chapter_id;
}

}  // namespace N7::Data
