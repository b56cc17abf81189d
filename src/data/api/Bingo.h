/*
 * Replies for bingo sheets, their opened squares, an exchange on a sheet, and cartoon chapters.
 * The squares and the exchange share one request, which names the sheet; the other two declare
 * none.
 */
#pragma once

#include "data/api/BaseEntity.h"
#include "data/player/BingoData.h"

// Bingo sheets, on which items open the frames of cartoons.

namespace N7::Entities {

struct BingoSheetEntity : BaseEntity<BingoSheetEntity> {
    engine::OrderedMap<std::string, engine::Shared<Data::BingoSheetData>> bingo_sheets;
    RECORD(BingoSheetEntity, bingo_sheets)
};

// A new member here would go into both calls that use it.
struct BingoSheetRequest {
    int64_t bingoSheetId = 0;  // of the master row
    RECORD(BingoSheetRequest, bingoSheetId)
};

struct OpenedBingoSquareEntity : BaseEntity<OpenedBingoSquareEntity> {
    using Request = BingoSheetRequest;
    engine::OrderedMap<std::string, engine::Shared<Data::BingoSquareData>> bingo_squares;
    RECORD(OpenedBingoSquareEntity, bingo_squares)
};

struct BingoSheetExchangeEntity : BaseEntity<BingoSheetExchangeEntity> {
    using Request = BingoSheetRequest;
    // Two separate lists, so code that shows what was won has to go through both.
    std::vector<BingoRewardItem> reward_items, completion_reward_items;
    BingoExecutedSheet sheet;
    RECORD(BingoSheetExchangeEntity, reward_items, completion_reward_items, sheet)
};

struct CartoonChapterEntity : BaseEntity<CartoonChapterEntity> {
    // Keyed by number and held by value, unlike the sheets and squares above.
    engine::OrderedMap<int64_t, Data::CartoonChapterData> cartoon_chapters;
    RECORD(CartoonChapterEntity, cartoon_chapters)
};

}  // namespace N7::Entities
