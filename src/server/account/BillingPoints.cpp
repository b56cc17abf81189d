// Premium points: those that were bought, and the others.
#include "data/api/BillingPoints.h"

#include "server/Calls.h"

namespace server {
namespace {

Reply GetPoints(Call& call) {
    const Player& player = *call.player;
    return N7::Entities::IABItemStatsEntity{
        .paid_point = static_cast<int32_t>(player.paidPoint),
        .free_point = static_cast<int32_t>(player.billingPoint - player.paidPoint)};
}

const Calls points{{"GET /my/billing_point", GetPoints}};

}  // namespace
}  // namespace server
