/*
 * Lists the wares of the booths and trades them for their price. Booths and wares come from
 * tables, while each player's Trades keep by ware how much he took and of which stock. Listing and
 * ordering both read that through TradeOf, which counts from zero once the stock has come back. An
 * order first asks for the current count, then sends it along with the exchange, and so a repeated
 * call can be told from a new one. The closing times also go to the badge.
 */
#include "data/api/Exchange.h"
#include "data/master/CardTables.h"
#include "data/master/ItemTables.h"
#include "data/master/MasterDataStore.h"
#include "data/master/QuestTables.h"
#include "server/Calendar.h"
#include "server/Items.h"
#include "server/Table.h"
#include "server/home/Badge.h"
#include "server/quests/Progress.h"

// Booths trade exchange points, seeds and event items. Their stock comes back whenever they close, and each
// month where seeds are taken, which is always.

using namespace N7::ExchangeBooth;
using N7::Data::MasterDataStore;

namespace server {
namespace {

enum class BoothKind { Points, Seeds, Event };
ENUM_NAMES(BoothKind, Points, Seeds, Event)

struct Booth {
    int64_t id = 0;
    BoothKind kind{};
    int32_t special_chapter_id = 0;
    RECORD(Booth, id, kind, special_chapter_id)
};
const Table<Booth> booths{"exchange/booths"};

struct Ware {
    int64_t id = 0, booth_id = 0;
    Item item, price;
    // Counts exchanges, not pieces: with an item quantity of 10 and a stock of 3, a player can get
    // 30 pieces.
    int32_t stock = 0;
    RECORD(Ware, id, booth_id, item, price, stock)

    void Check() const { booths.At(booth_id); }
};
const Table<Ware> wares{"exchange/products"};

struct Trade {
    int64_t until = 0;  // when the stock of which it took was to come back
    int32_t count = 0;
    int32_t latest = 0;       // the share of the last call, by which its repetition is known
    bool lackedRoom = false;  // the last call's goods did
    RECORD(Trade, until, count, latest, lackedRoom)
};
struct Trades {
    static constexpr auto key = "exchange";
    std::map<int64_t, Trade> byWare;
    RECORD(Trades, byWare)
};

int64_t StartOfNextMonth(int64_t now) {
    // Starts with tomorrow, so that on the first of a month the search runs on to the next month
    // instead of stopping at once.
    int32_t day = GameDay(now) + 1;
    while (LocalTime(StartOfGameDay(day)).tm_mday != 1)
        ++day;
    return StartOfGameDay(day);
}

// 0: never.
int64_t ClosingTime(const Call& call, const Booth& booth) {
    if (booth.kind == BoothKind::Event)
        return DescribeChapter(call, booth.special_chapter_id).end_at;
    // One less than the start of the month, so the time still belongs to the month that ends.
    return booth.kind == BoothKind::Points ? StartOfNextMonth(call.now) - 1 : 0;
}

// 0: never. A card can be had for seeds only once.
int64_t RestockTime(const Call& call, const Ware& ware) {
    const Booth& booth = booths.At(ware.booth_id);
    if (booth.kind != BoothKind::Seeds)
        return ClosingTime(call, booth);
    return ware.item.category == ItemCategory::Card ? 0 : StartOfNextMonth(call.now) - 1;
}

bool IsTrading(const Call& call, const Booth& booth) {
    const auto event = MasterDataStore::GetChapterData(booth.special_chapter_id, true);
    // Only event booths depend on a chapter; one whose chapter isn't found is closed.
    return booth.kind != BoothKind::Event || (event && IsRunning(call, *event));
}

Trade TradeOf(const Call& call, const Ware& ware) {
    const int64_t until = RestockTime(call, ware);
    const Booth& booth = booths.At(ware.booth_id);
    const auto isOfThisStock = [&](const Trade& trade) {
        // The restock time serves as the name of the stock. What was taken in May bears the end of
        // May; in June the time differs and the count begins anew. A card for seeds has 0 each
        // time, so its count stays for good.
        return trade.until == until ||
               (booth.kind == BoothKind::Event && IsOfOnlySeason(booth.special_chapter_id, trade.until));
    };
    const auto& made = call.player->Part<Trades>().byWare;
    const auto trade = made.find(ware.id);
    // Gives a copy and stores nothing, so merely listing a booth leaves an outdated record in
    // place, by which a late repetition can still be known.
    return trade != made.end() && isOfThisStock(trade->second) ? trade->second : Trade{until};
}

int32_t CurrencyOf(const Item& price) {
    if (price.category == ItemCategory::EventItem)
        return MasterDataStore::GetEventItemData(price.id)->content_id;
    return price.category == ItemCategory::ExchangePoint ? POINT_ID : SEED_ID;
}

// A book that the player holds can't be had again, whatever stock is left: the list marks it and
// Exchange refuses it.
bool HasStory(const Call& call, const Ware& ware) {
    return ware.item.category == ItemCategory::AdventureBook && Held(*call.player, ware.item) > 0;
}

// A card goes by its character: the row tells the card's own name below.
std::string NameOf(const Item& item) {
    if (item.category != ItemCategory::Card)
        return item.Name().value_or("");
    const auto card = MasterDataStore::GetCardData(item.id);
    return MasterDataStore::GetCharacterCardData(card->character_id)->name.value_or("");
}

ExchangeItemListEntity::Result Describe(const Call& call, const Booth& booth) {
    ExchangeItemListEntity::Result shown{.exchange_id = booth.id,
                                         .end_at = ClosingTime(call, booth),
                                         .special_chapter_id = booth.special_chapter_id};
    for (const Ware& ware : wares.Where(&Ware::booth_id, booth.id))
        if (ware.item.Name() && ware.price.Name())
            shown.products[std::to_string(ware.id)] = {.id = ware.id,
                                                       .master_id = ware.item.id,
                                                       .special_chapter_id = booth.special_chapter_id,
                                                       .from_content_id = CurrencyOf(ware.price),
                                                       .item_category = ware.item.category,
                                                       .purchased_quantity = TradeOf(call, ware).count,
                                                       .purchase_limit_quantity = ware.stock,
                                                       .point = static_cast<int32_t>(ware.price.quantity),
                                                       .have_story = HasStory(call, ware),
                                                       .name = NameOf(ware.item),
                                                       .quantity = static_cast<int32_t>(ware.item.quantity)};
    return shown;
}

Reply GetPointBooth(Call& call) {
    // Shows the first booth of this kind; the table must have one.
    return ExchangeItemListEntity{.exchange =
                                      Describe(call, booths.Where(&Booth::kind, BoothKind::Points).at(0))};
}

Reply GetSeedBooth(Call& call) {
    return TradeBoothsEntity{.exchange = Describe(call, booths.Where(&Booth::kind, BoothKind::Seeds).at(0))};
}

Reply GetEventBooths(Call& call) {
    EventItemBoothsEntity reply;
    for (const Booth& booth : booths.Where(&Booth::kind, BoothKind::Event))
        if (IsTrading(call, booth))
            reply.exchange.push_back(Describe(call, booth));
    return reply;
}

const Ware& WareOf(const Call& call) {
    const Ware* ware = wares.Find(call.Id(1));
    // The path names the booth first and then the ware; both must belong together. The null test
    // has to stand first, since the others read the ware.
    if (!ware || ware->booth_id != call.Id(0) || !IsTrading(call, booths.At(ware->booth_id)))
        throw Refusal(400, "A0120", "この品物は、いまは交換できません。");
    return *ware;
}

// Each order begins with this question. Until it comes, the last order may be repeated, also after a restock.
Reply GetCurrentCount(Call& call) {
    const Ware& ware = WareOf(call);
    Trade& trade = call.player->Part<Trades>().byWare[ware.id];
    // Drops the count of an earlier stock. Within the same stock the record stays whole, including
    // its latest share.
    trade = TradeOf(call, ware);
    return ExchangeItemCreateEntity{.exchange = {{ware.id, trade.count}}};
}

bool IsRepeated(const Trade& trade, const ExchangeItemUpdateEntity::Request& order) {
    // After orders of 3 and 2 the count is 5 and the latest 2. The second order sent again says 2
    // after 3, which matches 5 - 2; a new order for 2 says 2 after 5 and doesn't.
    return order.count == trade.latest && order.before_count == trade.count - trade.latest;
}

Item Times(Item item, int32_t count) {
    item.quantity *= count;
    return item;
}

Reply Exchange(Call& call) {
    const auto order = call.Read<ExchangeItemUpdateEntity::Request>();
    // A count of 0 would pass for a repetition of a fresh record, whose latest is 0, and a
    // negative one would turn price and goods negative.
    if (order.count < 1)
        throw engine::DataError("nothing to exchange");
    const Ware& ware = WareOf(call);
    Trade& made = call.player->Part<Trades>().byWare[ware.id];
    // Works on a copy, so the record keeps its old state if paying or giving throws.
    Trade trade = made;
    // Compares with the stored record, not with TradeOf, which would have forgotten the last order
    // after a restock. A repetition pays and gives nothing and gets the same answer again.
    if (!IsRepeated(made, order)) {
        trade = TradeOf(call, ware);
        // With 1 taken of a stock of 3, an order for 2 passes and one for 3 doesn't. An order
        // based on an outdated count is refused as well.
        if (order.before_count != trade.count || order.count > ware.stock - trade.count ||
            HasStory(call, ware))
            throw Refusal(400, "A0120", "交換できる回数をこえています。");
        Pay(call, Times(ware.price, order.count));
        trade.lackedRoom = Give(call, Times(ware.item, order.count)).lackedRoom;
        trade.count += order.count;
        trade.latest = order.count;
        made = trade;
        Did(call, Deed::Exchange, order.count, ware.id);
    }
    return ExchangeItemUpdateEntity{.exchange = {{ware.id, trade.count, trade.lackedRoom}}};
}

// Picks the badge's field for the sort of event. The chapter must exist, which IsTrading has made
// sure of for the caller. A chapter with another's layout is a rerun: id 205 with layout 105 is
// one, but without a layout it counts as its own.
int64_t& EndOfEvent(Badge& badge, const Booth& booth) {
    const auto event = MasterDataStore::GetChapterData(booth.special_chapter_id, true);
    if (event->IsCollabEvent())
        return badge.end_at_collab_event;
    const bool isRerun = event->layout_id.value_or(event->id) != event->id;
    return isRerun ? badge.end_at_playback_event : badge.end_at_event;
}

// The door to the booths counts down to the first that closes.
void TellClosingTimes(Call& call, Badge& badge) {
    for (const Booth& booth : booths) {
        // Seed booths have the closing time 0, which would be taken for the earliest below.
        if (booth.kind == BoothKind::Seeds || !IsTrading(call, booth))
            continue;
        const int64_t closing = ClosingTime(call, booth);
        int64_t& first = badge.end_at_exchange;
        // Here 0 means that no time is set yet; a plain minimum would stay at 0.
        first = first ? std::min(first, closing) : closing;
        if (booth.kind == BoothKind::Event) {
            int64_t& end = EndOfEvent(badge, booth);
            // Events of one sort share a field, which takes the latest end: with closings at 100
            // and 200 it shows 200, while the door above shows 100.
            end = std::max(end, closing);
        }
    }
}

const OnBadge closingTimes{TellClosingTimes};
const Calls trading{{"GET /exchange_booths", GetPointBooth},
                    {"GET /trade_booths", GetSeedBooth},
                    {"GET /event_item_booths", GetEventBooths},
                    {"GET /exchange_booths/{id}/exchange_item/{id}/current", GetCurrentCount},
                    {"POST /exchange_booths/{id}/exchange_item/{id}/exchange", Exchange}};

}  // namespace
}  // namespace server
