/*
 * Describes the rows of two trees that meet at the frames: chapters hold stories and stories hold
 * frames, while bingo sheets hold squares that point to a frame. Children carry their parent's id
 * and parents keep no list of children, so the getters search or look up when they are called.
 */
#pragma once

#include "data/master/BaseMasterData.h"

namespace N7::Data {

// Declared ahead because a frame's getter names the story, while the story's getters name the
// frame and the chapter.
struct MasterCartoonStoryData;
struct MasterCartoonChapterData;
struct MasterBingoOpenItemData;

struct MasterCartoonFrameData : BaseMasterData {
    int64_t cartoon_story_id = 0;
    // Sorts the frames within one story; it need not be unique.
    int32_t frame_num = 0;

    Row<MasterCartoonStoryData> GetCartoonStory() const;

    MEMBERS(MasterCartoonFrameData, BaseMasterData, cartoon_story_id, frame_num)
};

struct MasterCartoonStoryData : BaseMasterData {
    int64_t cartoon_chapter_id = 0;
    std::optional<std::string> title;
    int32_t story_num = 0;

    // In the order of their numbers.
    Rows<MasterCartoonFrameData> GetCartoonFrameData() const;
    Row<MasterCartoonChapterData> GetCartoonChapterData() const;

    MEMBERS(MasterCartoonStoryData, BaseMasterData, cartoon_chapter_id, title, story_num)
};

struct MasterCartoonChapterData : BaseMasterData {
    std::optional<std::string> title;
    int32_t chapter_num = 0;

    // Static, for callers that have an id but no row in hand.
    static Row<MasterCartoonChapterData> GetCartoonChapterData(int64_t chapterId);
    // In the order of their numbers.
    Rows<MasterCartoonStoryData> GetCartoonStories() const;

    MEMBERS(MasterCartoonChapterData, BaseMasterData, title, chapter_num)
};

// A square of a bingo sheet: so many of an item open it, and it reveals a frame.
struct MasterBingoSquareData : BaseMasterData {
    int64_t bingo_sheet_id = 0;
    int32_t position = 0;
    int64_t bingo_open_item_id = 0;
    int32_t bingo_open_item_num = 0;
    int64_t cartoon_frame_id = 0;

    Row<MasterBingoOpenItemData> GetBingoOpenItemData() const;
    Row<MasterCartoonFrameData> GetCartoonFrameData() const;

    MEMBERS(MasterBingoSquareData, BaseMasterData, bingo_sheet_id, position, bingo_open_item_id,
            bingo_open_item_num, cartoon_frame_id)
};

struct MasterBingoSheetData : BaseMasterData {
    int32_t priority = 0;
    // Has no getter here; the static MasterCartoonChapterData::GetCartoonChapterData takes such an
    // id.
    int64_t cartoon_chapter_id = 0;

    Rows<MasterBingoSquareData> GetBingoSquareData() const;

    MEMBERS(MasterBingoSheetData, BaseMasterData, priority, cartoon_chapter_id)
};

}  // namespace N7::Data
