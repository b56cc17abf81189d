/*
 * Runs errands from setting out to coming home. SetOut takes an order and books two cards in a
 * slot until the end time. Collect, once the time is up, or Hasten, for billing points, leads to
 * ComeHome, which opens the boxes, brings the two closer, frees the slot and keeps the result. All
 * of it lives in the player's Errands part, which ErrandsOf tidies before an errand is shown,
 * started or finished. Two hooks note arriving orders and light the badge.
 */
#include "app/time/TimeUtil.h"
#include "app/time/UnixTime.h"
#include "data/api/ClubWorking.h"
#include "data/master/CardTables.h"
#include "data/master/ClubTables.h"
#include "data/master/MasterDataStore.h"
#include "data/rules/ConstsSettings.h"
#include "server/Calendar.h"
#include "server/Items.h"
#include "server/Table.h"
#include "server/Transaction.h"
#include "server/familiarity/Familiarities.h"
#include "server/home/Badge.h"

// Two cards take an order, are away for its time, and come back with boxes.

using namespace N7::ClubWorking;
using namespace N7::Data;

namespace server {
namespace {

using Working = ClubWorkingStartEntity::Working;
using Haste = ClubWorkingForceCompleteTransactionCreateEntity::Request;
using HasteOrders = Transaction<Haste, "ClubWorkingForceCompleteTransactionCreateEntity::Request">;
using BoxTye = ClubWorkingRewardItemData::BoxTye;

constexpr int64_t SlotCount = 3;
constexpr double BigHitChance = 0.15;  // it doubles what the two bring home
// An errand of 3600 seconds brings 120 points, and 240 with a big hit.
constexpr int32_t SecondsPerFamiliarity = 30;

// One of the things that a box may hold.
struct Find {
    int64_t box = 0;
    Item item;
    // OpenBox casts look to a BoxTye, which is why Check keeps it between 0 and Gold.
    int32_t look = 0, weight = 1;
    RECORD(Find, box, item, look, weight)

    void Check() const {
        if (!MasterDataStore::GetClubWorkingOrderRewardBox(box) || look < 0 ||
            look > static_cast<int>(BoxTye::Gold))
            throw engine::DataError("there is no such box");
    }
};
const Table<Find> finds{"club/boxes"};

struct Errand {
    int64_t id = 0, endsAt = 0;
    Working working;
    RECORD(Errand, id, endsAt, working)
};

// What an errand has brought: told again when the reply got lost.
struct Report {
    int64_t errand = 0;
    ClubWorkingRewardResult result;
    RECORD(Report, errand, result)
};

struct Errands {
    static constexpr auto key = "errands";
    // The source of errand ids: the first is 1, and none is given twice.
    int64_t begun = 0;
    std::map<int64_t, Errand> running;    // by slot
    // The next errand to finish in a slot replaces the report, and the one before can't be told
    // again.
    std::map<int64_t, Report> latest;     // by slot
    std::map<int64_t, int64_t> arrivals;  // by order: its place among all that came
    // Only counts up, so whatever came later has the higher place.
    int64_t lastArrival = 0;
    RECORD(Errands, begun, running, latest, arrivals, lastArrival)

    const Errand& Running(int64_t id) const {
        // The map is keyed by slot while the calls name an errand, so this has to search.
        for (const auto& [slot, errand] : running)
            if (errand.id == id)
                return errand;
        throw Refusal(400, "A0120", "この部活動はもう終わっています。");
    }
    // Null if the errand hasn't finished, or if a later one in its slot has replaced its report.
    const ClubWorkingRewardResult* ResultOf(int64_t id) const {
        for (const auto& [slot, report] : latest)
            if (report.errand == id)
                return &report.result;
        return nullptr;
    }
};

bool IsKnown(const Player& player, const Working& working) {
    return !MasterDataStore::Lacks(ItemCategory::ClubWoirkingOrder, working.user_club_order_id) &&
           player.cards.contains(working.primary_user_card_id) &&
           player.cards.contains(working.secondary_user_card_id);
}

// An errand whose order or members the tables no longer know is called off, and its order comes back. Who set
// out by a clock that ran ahead, and was put right since, is back: nobody knows how long he has been away.
Errands& ErrandsOf(Call& call) {
    Errands& errands = call.player->Part<Errands>();
    // The predicate also gives the order back. It runs once for each slot, so no order comes back
    // twice.
    std::erase_if(errands.running, [&](const auto& slot) {
        const Working& working = slot.second.working;
        const bool isOff = !IsKnown(*call.player, working);
        if (isOff)
            ++call.player->items[ItemCategory::ClubWoirkingOrder][working.user_club_order_id];
        return isOff;
    });
    // An errand of 4 hours can have at most 4 hours left. If more than 5 remain, the clock has
    // been set back, and the errand ends now; the extra hour lets small corrections pass.
    for (auto& [slot, errand] : errands.running)
        if (const auto order = MasterDataStore::GetClubWorkingOrder(errand.working.user_club_order_id))
            if (errand.endsAt > call.now + order->duration + Hour)
                errand.endsAt = call.now;
    return errands;
}

Refusal Refused(const std::string& reason) {
    return {400, "A0120", reason};
}

// Doubles as the test of ownership: a card that the player doesn't hold is refused.
int64_t CharacterOf(const Player& player, int64_t cardId) {
    const auto card = player.cards.find(cardId);
    if (card == player.cards.end())
        throw Refused("そのカードは持っていません。");
    return card->second.MasterData()->character_id;
}

engine::Shared<ClubWorkingSlotData> SlotOf(const Errands& errands, int64_t id) {
    const auto slot = engine::MakeShared<ClubWorkingSlotData>();
    slot->id = id;
    slot->available = !errands.running.contains(id);
    // A free slot tells nothing but its id; the other fields keep their defaults.
    if (slot->available)
        return slot;
    const Errand& errand = errands.running.at(id);
    slot->club_working_id = errand.id;
    slot->club_order_master_id = errand.working.user_club_order_id;
    slot->finishment_time = errand.endsAt;
    slot->primary_user_card_id = errand.working.primary_user_card_id;
    slot->secondary_user_card_id = errand.working.secondary_user_card_id;
    return slot;
}

Reply GetSlots(Call& call) {
    ClubWorkingSlotEntity reply;
    for (int64_t id = 1; id <= SlotCount; ++id)
        reply.club_working_slots.push_back(SlotOf(ErrandsOf(call), id));
    return reply;
}

// A stack's id tells when the latest order of it came, and which one it is.
constexpr int64_t PerArrival = 1'000'000;

// Order 12, if it was the seventh to arrive, has the stack id 7000012, and the remainder gives 12
// again. This holds only while order ids stay below PerArrival.
int64_t OrderOf(int64_t stackId) {
    return stackId % PerArrival;
}

void NoteArrival(Call& call, const Item& item) {
    if (item.category != ItemCategory::ClubWoirkingOrder)
        return;
    Errands& errands = call.player->Part<Errands>();
    errands.arrivals[item.id] = ++errands.lastArrival;
}

Reply GetOrders(Call& call) {
    auto& arrivals = call.player->Part<Errands>().arrivals;
    ClubWorkingOrderEntity reply;
    for (const auto& [id, quantity] : call.player->items[ItemCategory::ClubWoirkingOrder]) {
        if (quantity < 1)
            continue;
        const auto order = engine::MakeShared<ClubWorkingOrderData>();
        // An order whose arrival was never noted gets place 0 here. Its stack id is then the plain
        // order id, which OrderOf reads just as well.
        order->id = arrivals[id] * PerArrival + id;
        order->master_id = id;
        order->quantity = quantity;
        reply.club_orders.push_back(order);
    }
    return reply;
}

// --- Setting out

void CheckPair(const Player& player, const Working& working) {
    const int64_t first = CharacterOf(player, working.primary_user_card_id);
    const int64_t second = CharacterOf(player, working.secondary_user_card_id);
    // Characters are compared and not cards, so two different cards of one character don't make a
    // pair.
    if (first == second)
        throw Refused("別々のキャラクターをふたり選んでください。");
    // SetOut has called ErrandsOf by now, so the cards of all running errands are still held, and
    // CharacterOf won't refuse the call on their account.
    for (const auto& [slot, errand] : player.Part<Errands>().running)
        for (const int64_t card :
             {errand.working.primary_user_card_id, errand.working.secondary_user_card_id})
            if (const int64_t away = CharacterOf(player, card); away == first || away == second)
                throw Refused("ほかの部活動に参加しているキャラクターがいます。");
}

void TakeOrder(Call& call, const Working& working) {
    const Item order{ItemCategory::ClubWoirkingOrder, working.user_club_order_id};
    const int64_t held = Held(*call.player, order);
    // The count must be the one the player saw when choosing. If he saw 5 and holds 4, his list is
    // out of date, and he has to choose again.
    if (held < 1 || held != working.user_club_order_before_quantity)
        throw Refused("依頼書の数が合いません。もう一度選びなおしてください。");
    // This stack is made only to ask when the order expires; an order without an end passes.
    ClubWorkingOrderData stack;
    stack.master_id = order.id;
    if (const auto end = stack.ExpiredAt(); end && N7::Utils::UnixTime::FromDateTime(*end) < call.now)
        throw Refused("この依頼書は使用期限が過ぎています。");
    Pay(call, order);
}

// Whoever didn't hear the answer may have counted his orders since, and they are one fewer.
bool IsSame(const Working& errand, Working repeated) {
    repeated.user_club_order_before_quantity = errand.user_club_order_before_quantity;
    return errand == repeated;
}

Reply SetOut(Call& call) {
    Working working = call.Read<ClubWorkingStartEntity::Request>().club_working;
    // The device sends a stack id. From here on the errand carries the plain order id, which is
    // what the tables, the stock and the comparison with a running errand need.
    working.user_club_order_id = OrderOf(working.user_club_order_id);
    const int64_t slot = working.user_club_working_slot_id;
    Errands& errands = ErrandsOf(call);
    const auto there = errands.running.find(slot);
    // Must come before the test for a free slot: a repeated call finds its own errand there and
    // would otherwise be refused.
    if (there != errands.running.end() && IsSame(there->second.working, working))
        return ClubWorkingStartEntity{.club_working_slot = SlotOf(errands, slot)};
    if (there != errands.running.end() || slot < 1 || slot > SlotCount)
        throw Refused("この活動枠は使えません。");
    // The pair is checked first, so a refusal costs no order.
    CheckPair(*call.player, working);
    TakeOrder(call, working);
    const int32_t duration = MasterDataStore::GetClubWorkingOrder(working.user_club_order_id)->duration;
    errands.running[slot] = {++errands.begun, call.now + duration, working};
    return ClubWorkingStartEntity{.club_working_slot = SlotOf(errands, slot)};
}

// --- Coming home

void OpenBox(Call& call, int64_t box, int32_t times, ClubWorkingRewardResult& result) {
    auto possible = finds.Where(&Find::box, box);
    // Things without a name in the tables can't be given, so they leave the draw. If none remain,
    // the box brings nothing and the errand still ends.
    std::erase_if(possible, [](const Find& find) { return !find.item.Name(); });
    if (possible.empty())
        return;
    const Find& find = call.game.dice.Pick(possible, &Find::weight);
    // A copy, because the quantity is multiplied: 3 pieces become 6 with a big hit.
    Item item = find.item;
    item.quantity *= times;
    // Once one box has lacked room, the whole result says so, whatever the later ones do.
    result.lacked_room |= Give(call, item).lackedRoom;
    result.reward_items.push_back({static_cast<int32_t>(box), item.category, item.id,
                                   static_cast<int32_t>(item.quantity), static_cast<BoxTye>(find.look)});
}

ClubWorkingFamiliarityResult Befriend(Call& call, const Working& working, int32_t points) {
    const auto [before, after] =
        GrowCloser(call, CharacterOf(*call.player, working.primary_user_card_id),
                   CharacterOf(*call.player, working.secondary_user_card_id), points);
    // The result takes each new value ahead of the old one, the reverse of what GrowCloser
    // returns.
    return {after.familiarity, before.familiarity, after.rank,
            before.rank,       after.assist_level, before.assist_level};
}

// Takes the errand by value on purpose: the callers pass one that lives in the running map, and it
// is erased below while its id and slot are still needed.
ClubWorkingRewardResult ComeHome(Call& call, Errand errand) {
    const auto order = MasterDataStore::GetClubWorkingOrder(errand.working.user_club_order_id);
    ClubWorkingRewardResult result;
    result.big_hit = call.game.dice.Chance(BigHitChance);
    const int32_t times = result.big_hit ? 2 : 1;
    // A box id may be absent, so an order can have fewer than three.
    for (const auto& box : {order->reward_box_1_id, order->reward_box_2_id, order->reward_box_3_id})
        if (box)
            OpenBox(call, *box, times, result);
    // The division drops the rest before doubling: 100 seconds bring 3 points, and 6 with a big
    // hit, not 200 / 30.
    result.character_familiarity =
        Befriend(call, errand.working, order->duration / SecondsPerFamiliarity * times);
    Did(call, Deed::FinishErrand, 1, order->id);

    Errands& errands = ErrandsOf(call);
    errands.running.erase(errand.working.user_club_working_slot_id);
    // Kept under the slot, so that a repeated call gets this very result and nothing is drawn or
    // given again.
    errands.latest[errand.working.user_club_working_slot_id] = {errand.id, result};
    return result;
}

// A device shows time and price by its own clock, and nobody pays more than he was shown.
int64_t SecondsLeft(const Call& call, const Errand& errand) {
    // The tolerance comes off the end time, so an errand counts as over that much earlier. What is
    // past gives 0, never less.
    return std::max<int64_t>(errand.endsAt - N7::Utils::TimeUtil::ClockTolerance - call.now, 0);
}

Reply Collect(Call& call) {
    const Errands& errands = ErrandsOf(call);
    // Asked before Running, which throws for an errand that has already come home.
    if (const auto* told = errands.ResultOf(call.Id()))
        return ClubWorkingRewardEntity{.club_working_result = *told};
    const Errand& errand = errands.Running(call.Id());
    if (SecondsLeft(call, errand) > 0)
        throw Refused("この部活動はまだ終わっていません。");
    return ClubWorkingRewardEntity{.club_working_result = ComeHome(call, errand)};
}

Item PriceOfHaste(const Call& call, const Errand& errand) {
    // Rounds up to whole hours: 3601 seconds cost two hours, 3600 cost one, and 0 cost nothing.
    const int64_t hours = (SecondsLeft(call, errand) + Hour - 1) / Hour;
    return {ItemCategory::BillingPoint, 0, hours * ConstsSettings::ClubForceCompleteBillingPerHour};
}

Reply BeginHaste(Call& call) {
    const Errands& errands = ErrandsOf(call);
    // An errand that has finished needs no points. The transaction begins all the same, so that
    // Hasten can tell the result.
    if (!errands.ResultOf(call.Id()))
        Require(call, PriceOfHaste(call, errands.Running(call.Id())));
    return ClubWorkingForceCompleteTransactionCreateEntity{
        .transaction = {HasteOrders::Begin(call, {call.Id()})}};
}

Reply Hasten(Call& call, const Haste& haste) {
    using Hastened = ClubWorkingForceCompleteTransactionUpdateEntity;
    const Errands& errands = ErrandsOf(call);
    if (const auto* told = errands.ResultOf(haste.slot_working_id))
        return Hastened{.club_working_result = *told};
    const Errand& errand = errands.Running(haste.slot_working_id);
    // The price is worked out anew: if an hour has run out since BeginHaste, it is lower than what
    // was required then.
    Pay(call, PriceOfHaste(call, errand));
    return Hastened{.club_working_result = ComeHome(call, errand)};
}

void TellOfThoseAtTheDoor(Call& call, Badge& badge) {
    // Goes by the plain end time, without the tolerance that Collect grants.
    badge.has_complete_club_working = std::ranges::any_of(
        ErrandsOf(call).running, [&](const auto& slot) { return slot.second.endsAt <= call.now; });
}

// Nothing calls NoteArrival or TellOfThoseAtTheDoor by name; these objects hand them to their
// hooks.
const OnGiven arriving{NoteArrival};
const OnBadge badge{TellOfThoseAtTheDoor};
const Calls club{{"GET /my/club_working/slots", GetSlots},
                 {"GET /my/club_working/orders", GetOrders},
                 {"POST /my/club_working/workings/start", SetOut},
                 {"POST /my/club_working/workings/{id}/result", Collect},
                 {"POST /my/club_working/workings/{id}/transactions", BeginHaste},
                 {"PUT /my/club_working/workings/{id}/transactions/{id}", HasteOrders::Finish<Hasten>}};

}  // namespace
}  // namespace server
