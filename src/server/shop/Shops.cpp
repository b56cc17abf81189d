/*
 * Runs shops whose stock is counted for each player and sale period. The list shows every stall
 * with its current period and puts each ware into its stall. A purchase first has its order
 * checked and priced by PriceOf and stored; the second step prices the stored order afresh, pays,
 * and books it in the player's tally. That tally decides both how much of the limit is left and
 * what the next unit costs.
 */
#include <array>

#include "data/api/Shop.h"
#include "server/Items.h"
#include "server/Table.h"
#include "server/Transaction.h"
#include "server/shop/Stock.h"

// The three shops whose prices rise with each unit, until they are restocked.

using namespace N7::Entities;

namespace server {
namespace {

struct Stall {
    const char* name;
    // On game day 705 a stall of 7 days is in period 705 / 7 = 100, so the first one has the id
    // cards-100. From day 707 on it is cards-101.
    int32_t days;

    // It changes with the period: nobody buys at the prices of a window that is out of date.
    std::string Id(int64_t now) const { return name + ("-" + std::to_string(SalePeriod(days, now).number)); }
};
// A ware names its stall by its index here, so the order of the entries must match the product
// table.
constexpr std::array<Stall, 3> Stalls{{{"cards", 7}, {"charms", 7}, {"items", 1}}};

struct Ware {
    int64_t id = 0;
    int32_t shop = 0;
    Item item;
    int32_t limit = 0, currency = 0, min_price = 0, max_price = 0, growth_kind = 0;
    RECORD(Ware, id, shop, item, limit, currency, min_price, max_price, growth_kind)

    SalePeriod Sale(int64_t now) const { return {Stalls.at(shop).days, now}; }
    void Check() const {
        // The result is dropped on purpose: at throws for an index outside the stalls, and the
        // other lookups by shop build on that.
        Stalls.at(shop);
        // The item's quantity must be 1 because Purchase gives the ordered count as it is, without
        // multiplying.
        if (item.quantity != 1 || limit < 1 || min_price < 1 || max_price < min_price || growth_kind < 1 ||
            growth_kind > 5)
            throw engine::DataError("a product is one item, with a limit and prices that don't fall");
        using enum ItemCategory;
        if (!std::ranges::count(std::array{Card, Accessory, EnhancementItem, EvolutionItem}, item.category))
            throw engine::DataError("the shelves can't show that: sell it in a package");
    }
};
const Table<Ware> wares{"shop/products"};

struct WareOrder {
    std::string shop;
    int64_t product = 0;
    int32_t count = 0;
    RECORD(WareOrder, shop, product, count)
};
using WareOrders = Transaction<WareOrder, "WareOrder">;

// A ware that was never bought gets an empty tally here, so even looking at the shops adds entries
// to the player's purchases.
Tally& TallyOf(Call& call, const Ware& ware) {
    return call.player->Part<Purchases>().products[ware.id];
}

// PriceOf uses this description too, so the price charged comes from the same numbers that the
// player was shown. A tally from an earlier period counts as 0.
ShopEntity::ShopItem Describe(Call& call, const Ware& ware) {
    return {.id = ware.id,
            .item_category_id = ware.item.category,
            .item_master_id = ware.item.id,
            .order = static_cast<int32_t>(ware.id),
            .purchased_quantity = TallyOf(call, ware).In(ware.Sale(call.now)),
            .purchase_limit_quantity = ware.limit,
            .consumption_resource_id = static_cast<N7::Data::ConsumptionResourceId>(ware.currency),
            .min_price = ware.min_price,
            .max_price = ware.max_price,
            .growth_kind = ware.growth_kind};
}

Reply GetShops(Call& call) {
    ShopEntity reply;
    for (const Stall& stall : Stalls) {
        const SalePeriod sale(stall.days, call.now);
        reply.shops.push_back({.id = stall.Id(call.now), .start_at = sale.Start(), .end_at = sale.End()});
    }
    // The index fits the reply because the loop above pushed one shop for each stall, in the same
    // order.
    for (const Ware& ware : wares)
        reply.shops.at(ware.shop).products[std::to_string(ware.id)] =
            engine::MakeShared<ShopEntity::ShopItem>(Describe(call, ware));
    return reply;
}

// Refuses an order that can't be filled now.
Item PriceOf(Call& call, const WareOrder& order) {
    const Ware* ware = wares.Find(order.product);
    // The shop's id holds the period, so this refuses a ware of another stall as well as an order
    // that was carried over a restock.
    if (!ware || Stalls.at(ware->shop).Id(call.now) != order.shop)
        throw SaleIsOver();
    if (order.count < 1)
        throw engine::DataError("nothing is ordered");
    const ShopEntity::ShopItem product = Describe(call, *ware);
    const int32_t bought = product.purchased_quantity;
    // The tally is taken from the limit, not added to the count, so a huge count can't overflow.
    if (order.count > ware->limit - bought)
        throw SoldOut();
    if (order.count > RoomFor(*call.player, ware->item))
        throw Refusal(400, "A0120", "持ちきれないため、購入できません。");
    // Units are numbered from 1. With 3 bought and 2 ordered, the price is that of units 4 to 5.
    return Item::Resource(ware->currency, product.AllPrice(bought + 1, bought + order.count));
}

Reply BeginPurchase(Call& call) {
    const auto request = call.Read<ShopProductTransactionCreateEntity::Request>();
    // The first id in the path is the stall's with its period, the second the product's.
    const WareOrder order{call.ids.at(0), call.Id(1), request.transaction.purchase_count};
    Require(call, PriceOf(call, order));
    return ShopProductTransactionCreateEntity{
        .transaction = {WareOrders::Begin(call, order), order.shop, order.product}};
}

Reply Purchase(Call& call, const WareOrder& order) {
    // The price must be worked out before the tally grows, or the ordered units would count as
    // bought already. PriceOf also repeats its refusals, since the period, the tally or the room
    // may have changed after the first step.
    Pay(call, PriceOf(call, order));
    const Ware& ware = wares.At(order.product);
    TallyOf(call, ware).Add(ware.Sale(call.now), order.count);
    Give(call, Item{ware.item.category, ware.item.id, order.count});
    Did(call, Deed::Buy, 1, ware.item.id);
    return ShopProductTransactionUpdateEntity{.shop_id = order.shop,
                                              .product = {ware.id, TallyOf(call, ware).count}};
}

const Calls shops{{"GET /shops", GetShops},
                  {"POST /shops/{id}/products/{id}/transactions", BeginPurchase},
                  {"PUT /shops/{id}/products/{id}/transactions/{id}", WareOrders::Finish<Purchase>}};

}  // namespace
}  // namespace server
