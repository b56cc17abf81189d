/*
 * Follows the id links between cartoon chapters, stories, frames and bingo squares by asking
 * MasterDataStore at the time of the call. A link to a single row is a lookup by id. The lists of
 * a chapter's stories and a story's frames start from the whole table, which InOrder cuts down to
 * one parent's children and sorts.
 */
#include "data/master/CartoonTables.h"

#include "data/master/ItemTables.h"
#include "data/master/MasterDataStore.h"

namespace N7::Data {
namespace {

// Works on its own by-value list. Rows are dereferenced unchecked, so the list must hold no nulls.
// A parent without children gives an empty list.
template <class T, class Number>
Rows<T> InOrder(Rows<T> rows, int64_t T::*parent, int64_t id, Number T::*number) {
    std::erase_if(rows, [&](const auto& row) { return (*row).*parent != id; });
    // Stable, so rows that share a number keep the order in which the store gave them.
    std::ranges::stable_sort(rows, {}, [&](const auto& row) { return (*row).*number; });
    return rows;
}

}  // namespace

Row<MasterCartoonStoryData> MasterCartoonFrameData::GetCartoonStory() const {
    return MasterDataStore::GetCartoonStoryData(cartoon_story_id);
}

Rows<MasterCartoonFrameData> MasterCartoonStoryData::GetCartoonFrameData() const {
    return InOrder(MasterDataStore::GetCartoonFrameData(), &MasterCartoonFrameData::cartoon_story_id, id,
                   &MasterCartoonFrameData::frame_num);
}

Row<MasterCartoonChapterData> MasterCartoonStoryData::GetCartoonChapterData() const {
    return MasterDataStore::GetCartoonChapterData(cartoon_chapter_id);
}

Row<MasterCartoonChapterData> MasterCartoonChapterData::GetCartoonChapterData(int64_t chapterId) {
    return MasterDataStore::GetCartoonChapterData(chapterId);
}

Rows<MasterCartoonStoryData> MasterCartoonChapterData::GetCartoonStories() const {
    return InOrder(MasterDataStore::GetCartoonStoryData(), &MasterCartoonStoryData::cartoon_chapter_id, id,
                   &MasterCartoonStoryData::story_num);
}

Row<MasterBingoOpenItemData> MasterBingoSquareData::GetBingoOpenItemData() const {
    return MasterDataStore::GetBingoOpenItemData(bingo_open_item_id);
}

Row<MasterCartoonFrameData> MasterBingoSquareData::GetCartoonFrameData() const {
    return MasterDataStore::GetCartoonFrameData(cartoon_frame_id);
}

// Not sorted here by `position`: the squares come in the store's order.
Rows<MasterBingoSquareData> MasterBingoSheetData::GetBingoSquareData() const {
    return MasterDataStore::GetBingoSquareDataByBingoSheetId(id);
}

}  // namespace N7::Data
