/*
 * Answers a player's request for the club orders with one reply record for each kind held and its
 * quantity.
 */
#include "data/api/ClubWorking.h"
#include "data/player/ClubWorkingData.h"
#include "server/Calls.h"
#include "server/Item.h"

// The orders for errands that a player holds.

namespace server {
namespace {

Reply GetOrders(Call& call) {
    N7::ClubWorking::ClubWorkingOrderEntity reply;
    for (const auto& [id, quantity] : call.player->items[ItemCategory::ClubWoirkingOrder]) {
        const auto order = engine::MakeShared<N7::Data::ClubWorkingOrderData>();
        // Orders are held as a count by kind, so the item's id has to serve as both ids.
        order->id = order->master_id = id;
        order->quantity = static_cast<int32_t>(quantity);
        reply.club_orders.push_back(order);
    }
    return reply;
}

const Calls orders{{"GET /my/club_working/orders", GetOrders}};

}  // namespace
}  // namespace server
