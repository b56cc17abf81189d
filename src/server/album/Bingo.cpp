/*
 * Each player has a Progress for each sheet, and NextSquare compares it with the sheet's squares
 * to find what can be opened next. Listing, badge and exchange all go by its answer, and an empty
 * one means that the sheet is full. Exchange first pays for squares until the items or the squares
 * run out, then gives prizes, so one call can fill a sheet and complete several laps.
 */
#include "data/api/Bingo.h"

#include "data/master/CartoonTables.h"
#include "data/master/MasterDataStore.h"
#include "server/Items.h"
#include "server/Table.h"
#include "server/home/Badge.h"

// Bingo sheets. An exchange opens as many squares as the player's items pay for, in the order of their
// positions. A full sheet gives its prize, and gives it again for each further number of items.

using namespace N7::Data;
using namespace N7::Entities;

namespace server {
namespace {

// `prize` is what a full sheet gives; `again` is the price of each time after the first.
struct Prize {
    int64_t id = 0;  // of the sheet
    Item prize, again;
    RECORD(Prize, id, prize, again)
};
const Table<Prize> prizes{"album/bingo_prizes"};

// `opened` keeps the order of opening and is not emptied by a new lap. `laps` counts the prizes
// given.
struct Progress {
    std::vector<int64_t> opened;
    int32_t laps = 0;
    RECORD(Progress, opened, laps)
};

struct Sheets {
    static constexpr auto key = "bingo_sheets";
    std::map<int64_t, Progress> progress;
    RECORD(Sheets, progress)
};

// Makes an empty Progress at the first look at a sheet. Entries of a std::map stay where they are,
// so Exchange may hold its reference while NextSquare comes back here.
Progress& ProgressOf(Player& player, const Prize& sheet) {
    return player.Part<Sheets>().progress[sheet.id];
}

// Empty when all are open.
Row<MasterBingoSquareData> NextSquare(Player& player, const Prize& sheet) {
    auto squares = MasterDataStore::GetBingoSquareDataByBingoSheetId(sheet.id);
    // Squares with equal positions keep the order in which the tables give them.
    std::ranges::stable_sort(squares, {}, [](const auto& square) { return square->position; });
    for (const auto& square : squares)
        if (std::ranges::count(ProgressOf(player, sheet).opened, square->id) == 0)
            return square;
    return {};
}

Item PriceOf(const MasterBingoSquareData& square) {
    return {ItemCategory::BingoOpenItem, square.bingo_open_item_id, square.bingo_open_item_num};
}

bool Affords(const Player& player, const Item& price) {
    return Held(player, price) >= price.quantity;
}

engine::Shared<BingoSheetData> Describe(Player& player, const Prize& sheet) {
    const auto next = NextSquare(player, sheet);
    const auto described = engine::MakeShared<BingoSheetData>();
    described->id = described->bingo_sheet_id = sheet.id;
    // This and the next flag are never both true: one needs a closed square, the other needs that
    // there is none.
    described->is_openable = next && Affords(player, PriceOf(*next));
    described->is_card_gettable = !next && Affords(player, sheet.again);
    return described;
}

const Prize& SheetOf(const Call& call) {
    for (const Prize& sheet : prizes)
        if (sheet.id == call.Id())
            return sheet;
    throw Refusal(404, "A0120", "このシートは見つかりません。");
}

Reply ListSheets(Call& call) {
    BingoSheetEntity list;
    for (const Prize& sheet : prizes)
        list.bingo_sheets[std::to_string(sheet.id)] = Describe(*call.player, sheet);
    return list;
}

Reply ListOpened(Call& call) {
    OpenedBingoSquareEntity list;
    for (const int64_t id : ProgressOf(*call.player, SheetOf(call)).opened) {
        const auto known = MasterDataStore::GetBingoSquareData(id);
        // A square whose row or frame is gone from the tables is left out of the answer, but stays
        // opened in the player's progress.
        const auto frame = known ? known->GetCartoonFrameData() : nullptr;
        if (!frame)
            continue;
        auto& square = list.bingo_squares[std::to_string(id)];
        square = engine::MakeShared<BingoSquareData>(id, frame->cartoon_story_id, true);
        square->id = id;
    }
    return list;
}

Reply Exchange(Call& call) {
    Player& player = *call.player;
    const Prize& sheet = SheetOf(call);
    Progress& progress = ProgressOf(player, sheet);
    BingoSheetExchangeEntity reply;
    auto next = NextSquare(player, sheet);
    // NextSquare is asked again after each push_back, because it skips what is in `opened`. With 7
    // items and squares at 3 each, two are opened and 1 item is left.
    for (; next && Affords(player, PriceOf(*next)); next = NextSquare(player, sheet)) {
        Pay(call, PriceOf(*next));
        progress.opened.push_back(next->id);
        reply.sheet.open_bingo_squares.push_back({next->id});
    }
    Did(call, Deed::OpenBingoSquare, std::ssize(reply.sheet.open_bingo_squares));
    // The first prize costs nothing more. If `again` takes 5 and 12 are left, the full sheet gives
    // three prizes, two of them paid, and 2 items remain. Only paying ends this loop, so `again`
    // needs a quantity above 0.
    for (; !next && (progress.laps == 0 || Affords(player, sheet.again)); ++progress.laps) {
        if (progress.laps > 0)
            Pay(call, sheet.again);
        Give(call, sheet.prize);
        reply.completion_reward_items.push_back({static_cast<int32_t>(sheet.prize.category), sheet.prize.id,
                                                 static_cast<int32_t>(sheet.prize.quantity)});
    }
    // These include the squares opened just now, which are also listed on their own.
    for (const int64_t id : progress.opened)
        reply.sheet.opened_bingo_squares.push_back({id});
    reply.sheet.lap_count = progress.laps;
    reply.sheet.required_item_quantity = static_cast<int32_t>(sheet.again.quantity);
    reply.sheet.current_item_quantity = static_cast<int32_t>(Held(player, sheet.again));
    return reply;
}

void TellSheets(Call& call, Badge& badge) {
    for (const Prize& sheet : prizes)
        badge.has_exchangeable_bingo |= Describe(*call.player, sheet)->IsUpdateAvailable();
}

const OnBadge badge{TellSheets};
const Calls bingo{{"GET /my/bingo_sheets", ListSheets},
                  {"GET /my/bingo_sheets/{id}/opened_bingo_squares", ListOpened},
                  {"POST /my/bingo_sheets/{id}/exchanges", Exchange}};

}  // namespace
}  // namespace server
