#pragma once

#include "data/api/Bingo.h"

namespace N7::Cartoon {

constexpr size_t SquaresInRow = 4, SquaresInSheet = 16;

// Gives the sheet what an exchange has told, and its squares as they are now and were before. A row whose
// squares are all open unlocks its story; columns unlock nothing. A square without a frame is left out.
void BuildSheet(Data::BingoSheetData& sheet, const Entities::BingoSheetExchangeEntity& execResult);

}  // namespace N7::Cartoon
