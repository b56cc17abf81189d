/*
 * Row types for the scenarios of the story album and for items that bundle several books. Columns
 * reach the members by name through MEMBERS, so a new column needs both a member and a place in
 * that list.
 */
#pragma once

#include "data/master/BaseMasterData.h"

namespace N7::Data {

// The order matters: category_id holds these values as numbers, from None as 0 to Birthday as 5.
enum class AdventureCategory : int32_t { None, Story, Day, Event, Chara, Birthday };
ENUM_NAMES(AdventureCategory, None, Story, Day, Event, Chara, Birthday)

// A scenario in the story album.
struct MasterAdventureData : MasterItemData {
    std::optional<std::string> file_id, category;
    int64_t category_id = 0;
    std::optional<std::string> sub_category;
    int64_t sub_category_id = 0;
    std::optional<std::string> episode;
    int64_t episode_id = 0;
    std::optional<std::string> label, display_name, chapter_name;

    // The cast checks nothing: 1 gives Story, but 6 gives a value without a name, so a switch over
    // the result needs a default.
    AdventureCategory GetCategoryId() const {
        return static_cast<AdventureCategory>(static_cast<int32_t>(category_id));
    }

    MEMBERS(MasterAdventureData, MasterItemData, file_id, category, category_id, sub_category,
            sub_category_id, episode, episode_id, label, display_name, chapter_name)
};

// Up to seven books that one item holds.
struct MasterBundleAdventureData : MasterItemData {
    int64_t adventure_book_1_id = 0, adventure_book_2_id = 0, adventure_book_3_id = 0,
            adventure_book_4_id = 0, adventure_book_5_id = 0, adventure_book_6_id = 0,
            adventure_book_7_id = 0;

    MEMBERS(MasterBundleAdventureData, MasterItemData, adventure_book_1_id, adventure_book_2_id,
            adventure_book_3_id, adventure_book_4_id, adventure_book_5_id, adventure_book_6_id,
            adventure_book_7_id)
};

}  // namespace N7::Data
