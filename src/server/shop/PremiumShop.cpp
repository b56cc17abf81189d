/*
 * Sells stamina refills and extra holding room for billing points, each as a transaction of two
 * steps: a POST checks the order and opens it, and a PUT with its id checks again, pays and hands
 * over the goods. The price list and the checks and payments read the same price constants, so a
 * change to one of those changes both.
 */
#include "server/shop/PremiumShop.h"

#include "server/Items.h"
#include "server/Transaction.h"

// What premium points buy besides goods: stamina, and room for noodles.

using namespace N7::Entities;

namespace server {
namespace {

constexpr int32_t AddedCapacity = 10, MostCapacity = 200;

// Neither kind of order has fields: what is bought and its price are fixed, so there is nothing to
// remember between the two steps.
struct StaminaRefill {
    RECORD(StaminaRefill)
};
using StaminaRefills = Transaction<StaminaRefill, "StaminaRefill">;
struct MoreRoom {
    RECORD(MoreRoom)
};
using RoomOrders = Transaction<MoreRoom, "MoreRoom">;

Reply GetOffers(Call& call) {
    BillingPointShopEntity reply;
    auto& offers = reply.billing_point_shop;
    offers.stamina_recovery.point_amount = StaminaPrice.quantity;
    offers.weekday_stamina_recovery.point_amount = WeekdayStaminaPrice.quantity;
    offers.enhancement_item_capacity.point_amount = CapacityPrice.quantity;
    offers.enhancement_item_capacity.added_capacity = AddedCapacity;
    offers.enhancement_item_capacity.max_capacity = MostCapacity;
    offers.package_items =
        engine::MakeShared<BillingPointShopEntity::ShopPackageItemData>(PackagesOnSale(call));
    return reply;
}

void CheckRefill(const Call& call) {
    // A player who is one point short passes and pays the full price.
    if (call.player->StaminaAt(call.now) >= call.player->MaxStamina())
        throw Refusal(400, "A0120", "スタミナは満タンです。");
    Require(call, StaminaPrice);
}

Reply BeginRefill(Call& call) {
    CheckRefill(call);
    return StaminaRecoveryTransactionCreateEntity{.transaction = {StaminaRefills::Begin(call, {})}};
}

Reply Refill(Call& call, const StaminaRefill&) {
    const Player& player = *call.player;
    // Between the two calls stamina comes back and points may be spent, so the check made at the
    // first step can't be relied on here. It has to stand before the payment.
    CheckRefill(call);
    Pay(call, StaminaPrice);
    GiveStamina(call, player.MaxStamina());
    Did(call, Deed::Buy);
    return StaminaRecoveryTransactionUpdateEntity{.stamina = {.current = player.StaminaAt(call.now),
                                                              .max = player.MaxStamina(),
                                                              .full_recover_at = player.StaminaFullAt()}};
}

void CheckWidening(const Call& call) {
    // This counts the bought room alone, not the player's whole capacity.
    if (call.player->extraCapacity >= MostCapacity)
        throw Refusal(400, "A0120", "所持枠はこれ以上広げられません。");
    Require(call, CapacityPrice);
}

Reply BeginWidening(Call& call) {
    CheckWidening(call);
    return BoxCapacityTransactionCreateEntity{.transaction = {RoomOrders::Begin(call, {})}};
}

Reply Widen(Call& call, const MoreRoom&) {
    Player& player = *call.player;
    CheckWidening(call);
    Pay(call, CapacityPrice);
    // From 190 a purchase leads to 200, and the next one is refused by CheckWidening. The minimum
    // keeps the cap also for a value between the steps: 195 becomes 200, not 205.
    player.extraCapacity = std::min(player.extraCapacity + AddedCapacity, MostCapacity);
    Did(call, Deed::Buy);
    // The reply carries the whole capacity, not just the bought part.
    return BoxCapacityTransactionUpdateEntity{.enhancement_item_capacity = player.Capacity()};
}

const Calls services{
    {"GET /billing_point_shop", GetOffers},
    {"POST /billing_point_shop/stamina_recovery/transactions", BeginRefill},
    {"PUT /billing_point_shop/stamina_recovery/transactions/{id}", StaminaRefills::Finish<Refill>},
    {"POST /billing_point_shop/enhancement_item_capacity/transactions", BeginWidening},
    {"PUT /billing_point_shop/enhancement_item_capacity/transactions/{id}", RoomOrders::Finish<Widen>}};

}  // namespace
}  // namespace server
