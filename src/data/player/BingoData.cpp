/*
 * Links the player's bingo and cartoon records to their master rows, which are looked up by id at
 * each call and not kept. From a sheet the path runs over its master row to the cartoon chapter
 * and on to the chapter's stories.
 */
#include "data/player/BingoData.h"

#include "data/master/CartoonTables.h"
#include "data/master/MasterDataStore.h"

namespace N7::Data {

Row<MasterBingoSquareData> BingoSquareData::MasterData() const {
    return MasterDataStore::GetBingoSquareData(master_id);
}

Row<MasterCartoonStoryData> BingoSquareData::GetCartoonStoryData() const {
    return MasterDataStore::GetCartoonStoryData(cartoon_story_id);
}

Row<MasterBingoSheetData> BingoSheetData::MasterData() const {
    return MasterDataStore::GetBingoSheetData(bingo_sheet_id);
}

Row<MasterCartoonChapterData> BingoSheetData::GetCartoonChapter() const {
    const auto sheet = MasterData();
    // A sheet without a master row yields null here, which GetCartoonStories() turns into an empty
    // list.
    return sheet ? MasterDataStore::GetCartoonChapterData(sheet->cartoon_chapter_id) : nullptr;
}

Rows<MasterCartoonStoryData> BingoSheetData::GetCartoonStories() const {
    const auto chapter = GetCartoonChapter();
    return chapter ? chapter->GetCartoonStories() : Rows<MasterCartoonStoryData>();
}

Row<MasterCartoonChapterData> CartoonChapterData::MasterData() const {
    return MasterDataStore::GetCartoonChapterData(cartoon_chapter_id);
}

}  // namespace N7::Data
