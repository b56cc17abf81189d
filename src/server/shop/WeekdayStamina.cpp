/*
 * Refills weekday stamina for billing points: the first call checks and opens a transaction, the
 * second checks again, pays and adds the points. The points are worked out from the limit, the
 * seconds for one point and the time, so all uses of the stamina here must pass the same two
 * constants.
 */
#include "data/api/Shop.h"
#include "server/Items.h"
#include "server/Transaction.h"
#include "server/shop/PremiumShop.h"

// Premium points buy a whole measure of weekday stamina, on top of what is left.

using namespace N7::Entities;

namespace server {
namespace {

constexpr Item Price = WeekdayStaminaPrice;
constexpr int32_t Limit = Player::weekdayStaminaLimit, Seconds = Player::secondsPerWeekdayStamina;

struct WeekdayRefill {
    RECORD(WeekdayRefill)
};
using WeekdayRefills = Transaction<WeekdayRefill, "WeekdayRefill">;

void RefuseWhenFull(const Call& call) {
    if (call.player->weekdayStamina.Points(Limit, Seconds, call.now) >= Limit)
        throw Refusal(400, "A0120", "曜日スタミナは満タンです。");
}

Reply BeginRefill(Call& call) {
    RefuseWhenFull(call);
    Require(call, Price);
    WeekdayStaminaRecoveryTransactionCreate reply;
    reply.transaction.id = WeekdayRefills::Begin(call, {});
    return reply;
}

Reply Refill(Call& call, const WeekdayRefill&) {
    // Points come back while the transaction is open, so somebody who was short at the first step
    // may be full by now. This must run before he pays.
    RefuseWhenFull(call);
    Pay(call, Price);
    Stamina& stamina = call.player->weekdayStamina;
    // The first Limit is the amount to add, the second the maximum that the stamina is reckoned
    // with.
    stamina.Add(Limit, Limit, Seconds, call.now);
    WeekdayStaminaRecoveryTransactionUpdate reply;
    reply.weekday_stamina.current = stamina.Points(Limit, Seconds, call.now);
    reply.weekday_stamina.max = Limit;
    reply.weekday_stamina.full_recover_at = stamina.FullAt(Limit, Seconds);
    return reply;
}

const Calls refills{
    {"POST /billing_point_shop/weekday_stamina_recovery/transactions", BeginRefill},
    {"PUT /billing_point_shop/weekday_stamina_recovery/transactions/{id}", WeekdayRefills::Finish<Refill>}};

}  // namespace
}  // namespace server
