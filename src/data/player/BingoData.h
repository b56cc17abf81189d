#pragma once

#include "data/master/BaseMasterData.h"

struct BingoRewardItem {
    int32_t item_category = 0;  // an ItemCategory
    int64_t item_master_id = 0;
    int32_t quantity = 0;
    RECORD(BingoRewardItem, item_category, item_master_id, quantity)
};

// A sheet after items were exchanged on it.
struct BingoExecutedSheet {
    struct BingoSquare {
        int64_t id = 0;  // of the master row
        RECORD(BingoSquare, id)
    };
    std::vector<BingoSquare> open_bingo_squares;    // by this exchange
    std::vector<BingoSquare> opened_bingo_squares;  // by now
    int32_t required_item_quantity = 0, current_item_quantity = 0;
    int32_t lap_count = 0;  // how often the sheet was completed
    RECORD(BingoExecutedSheet, open_bingo_squares, opened_bingo_squares, required_item_quantity,
           current_item_quantity, lap_count)
};

namespace N7::Data {

struct MasterBingoSheetData;
struct MasterBingoSquareData;
struct MasterCartoonChapterData;
struct MasterCartoonStoryData;

// A square of a sheet: it reveals a frame of a cartoon.
struct BingoSquareData {
    BingoSquareData() = default;
    BingoSquareData(int64_t masterId, int64_t cartoonStoryId, bool isOpened)
        : master_id(masterId), cartoon_story_id(cartoonStoryId), opened(isOpened) {}

    int64_t id = 0, master_id = 0, cartoon_story_id = 0;
    bool opened = false, story_unlocked = false;
    engine::Shared<BingoSquareData> before_data;  // the square before the last exchange

    int64_t ID() const { return id; }
    Row<MasterBingoSquareData> MasterData() const;
    Row<MasterCartoonStoryData> GetCartoonStoryData() const;
    // By the last exchange; these need `before_data`.
    bool IsOpenNow() const { return opened && !before_data->opened; }
    bool IsStoryUnlockNow() const { return story_unlocked && !before_data->story_unlocked; }
    RECORD(BingoSquareData, id, master_id, cartoon_story_id, opened, story_unlocked, hidden(before_data))
};

struct BingoSheetData {
    int64_t id = 0, bingo_sheet_id = 0;
    bool is_openable = false, is_card_gettable = false;
    std::vector<BingoRewardItem> reward_items, completion_reward_items;  // of the last exchange
    BingoExecutedSheet sheet;
    std::vector<engine::Shared<BingoSquareData>> bingo_squares;  // by position, made by the bingo screen

    int64_t ID() const { return id; }
    Row<MasterBingoSheetData> MasterData() const;
    Row<MasterCartoonChapterData> GetCartoonChapter() const;
    Rows<MasterCartoonStoryData> GetCartoonStories() const;
    // There is something to do on the sheet, until the player has seen it.
    bool IsUpdateAvailable() const { return is_openable || is_card_gettable; }
    void SetUpdateAvailable(bool available) { is_openable = is_card_gettable = available; }
    RECORD(BingoSheetData, id, bingo_sheet_id, is_openable, is_card_gettable, reward_items,
           completion_reward_items, sheet, hidden(bingo_squares))
};

// What the bingo scene opens with.
struct BingoSceneTransferData {
    std::vector<engine::Shared<BingoSheetData>> bingoSheets;
    engine::Shared<BingoSheetData> selectedSheet;
};

struct CartoonChapterData {
    int64_t id = 0, cartoon_chapter_id = 0;
    bool watched = false;
    std::string title;

    int64_t ID() const { return id; }
    Row<MasterCartoonChapterData> MasterData() const;
    RECORD(CartoonChapterData, id, cartoon_chapter_id, watched, title)
};

}  // namespace N7::Data
