/*
 * Turns the reply to an exchange into a sheet whose squares carry two states, now and before, so
 * that a view can play the difference. Master rows give the squares and their order, and the reply
 * tells which are open. Unlocking comes last, since it reads the open flags of a whole row.
 */
#include "features/album/bingo/BingoSheet.h"

#include <span>

#include "data/master/CartoonTables.h"
#include "data/master/MasterDataStore.h"

namespace N7::Cartoon {

using Data::BingoSquareData;
using Square = engine::Shared<BingoSquareData>;

namespace {

bool Holds(const std::vector<BingoExecutedSheet::BingoSquare>& squares, int64_t id) {
    return std::ranges::count(squares, id, &BingoExecutedSheet::BingoSquare::id) > 0;
}

// The two states are judged separately: three squares open before and four now give wasFull false
// and isFull true.
void UnlockStory(std::span<const Square> row) {
    const bool isFull = std::ranges::all_of(row, [](const Square& one) { return one->opened; });
    const bool wasFull = std::ranges::all_of(row, [](const Square& one) { return one->before_data->opened; });
    for (const Square& square : row) {
        square->story_unlocked = isFull;
        square->before_data->story_unlocked = wasFull;
    }
}

}  // namespace

void BuildSheet(Data::BingoSheetData& sheet, const Entities::BingoSheetExchangeEntity& execResult) {
    sheet.completion_reward_items = execResult.completion_reward_items;
    sheet.reward_items = execResult.reward_items;
    sheet.sheet = execResult.sheet;
    sheet.bingo_squares.clear();

    auto masters = Data::MasterDataStore::GetBingoSquareDataByBingoSheetId(sheet.bingo_sheet_id);
    std::ranges::stable_sort(masters, {}, [](const auto& master) { return master->position; });
    for (const auto& master : masters) {
        const auto frame = master->GetCartoonFrameData();
        if (!frame)
            continue;
        const bool isOpen = Holds(sheet.sheet.opened_bingo_squares, master->id);
        // An id in both lists was opened by this exchange: isOpen is true and wasOpen false. An id
        // in opened_bingo_squares alone was open already.
        const bool wasOpen = isOpen && !Holds(sheet.sheet.open_bingo_squares, master->id);
        const auto square = engine::MakeShared<BingoSquareData>(master->id, frame->cartoon_story_id, isOpen);
        square->before_data =
            engine::MakeShared<BingoSquareData>(master->id, frame->cartoon_story_id, wasOpen);
        sheet.bingo_squares.push_back(square);
    }
    // Needs the squares sorted by position, because a row is simply four neighbours in the list.
    // Sixteen squares give rows at 0, 4, 8 and 12.
    for (size_t first = 0; first + SquaresInRow <= sheet.bingo_squares.size(); first += SquaresInRow)
        UnlockStory(std::span(sheet.bingo_squares).subspan(first, SquaresInRow));
}

}  // namespace N7::Cartoon
