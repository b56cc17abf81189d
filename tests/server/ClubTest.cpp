/*
 * Checks club errands by sending requests to a served game whose clock each test sets. Begin sends
 * two cards out on an order, and the errand ends either with Collect, once its time is up, or with
 * Hasten, which pays to end it early. The fixture enters one player, so his errands count from 1
 * and each test passes on the number of its own start. What the player holds is read before and
 * after, as a request sent twice must count only once.
 */
#include "data/master/ClubTables.h"
#include "data/master/MasterDataStore.h"
#include "data/player/ClubWorkingData.h"
#include "server/Calendar.h"
#include "server/Items.h"
#include "tests/server/Served.h"

using namespace server;

namespace {

// Counted in seconds, whereas SetClock takes milliseconds, hence the factor 1000 wherever the
// clock is set.
constexpr int64_t Morning = 1'900'000'000;
constexpr int64_t Umbrellas = 1, Cart = 2, Fair = 4;                            // orders
constexpr int64_t Miori = 1, Sorane = 2, Ruchika = 3, Kagane = 4, Miori2 = 10;  // cards
const Item Drops{ItemCategory::BillingPoint};

struct Club : Served {
    Club() {
        game->SetClock(Morning * 1000);
        me = Enter();
    }
    // Logs in again after moving the clock, so the requests that follow belong to a session begun
    // at that time. The clock may also go back.
    void At(int64_t seconds) {
        game->SetClock(seconds * 1000);
        Login(me.uuid);
    }
    int64_t Has(const Item& item) {
        int64_t count = 0;
        Act([&](Call& call) { count = Held(*call.player, item); });
        return count;
    }
    int64_t Orders(int64_t id) { return Has({ItemCategory::ClubWoirkingOrder, id}); }
    // The argument before must be the number of such orders held at the start: with three
    // Umbrellas, 3 is accepted and 2 refused. A refused start gives a null reply.
    Json Begin(int64_t slot, int64_t order, int64_t before, int64_t first, int64_t second) {
        return Ask("POST /my/club_working/workings/start",
                   Object({{"club_working", Object({{"user_club_working_slot_id", slot},
                                                    {"user_club_order_id", order},
                                                    {"user_club_order_before_quantity", before},
                                                    {"primary_user_card_id", first},
                                                    {"secondary_user_card_id", second}})}}));
    }
    static std::string Path(int errand) { return " /my/club_working/workings/" + std::to_string(errand); }
    Json Collect(int errand) { return Ask("POST" + Path(errand) + "/result"); }
    // Takes two steps: the POST opens a transaction and the PUT with its id pays and ends the
    // errand. If the first is refused there is no id to go on with, so null can come from either
    // step.
    Json Hasten(int errand) {
        const Json begun = Ask("POST" + Path(errand) + "/transactions");
        if (begun.IsNull())
            return begun;
        return Ask("PUT" + Path(errand) + "/transactions/" + engine::ToJson(begun["transaction"]["id"]));
    }
    bool HasBadge() {
        return engine::ToJson(Ask("GET /my/badge")["badge"]["has_complete_club_working"]) == "true";
    }

    Account me;
};

}  // namespace

TEST_F(Club, AnErrandRunsByTheClockAndCountsOnce) {
    const std::string slot = engine::ToJson(Begin(2, Cart, 2, Miori, Sorane));
    // The same start is sent again with the old count of 2, though one order is left by now. It
    // must be recognised as a repeat, or it would fail on the count or take the second order.
    EXPECT_EQ(engine::ToJson(Begin(2, Cart, 2, Miori, Sorane)), slot) << "the first reply got lost";
    EXPECT_EQ(Orders(Cart), 1);

    // Cart takes two hours. With 91 seconds left the errand is one second beyond the 90 that a
    // device's clock may be ahead, so it cannot be collected yet.
    At(Morning + 2 * Hour - 91);  // to a device whose clock is ahead it is over sooner
    EXPECT_TRUE(Collect(1).IsNull());
    EXPECT_FALSE(HasBadge());
    At(Morning + 2 * Hour);
    EXPECT_TRUE(HasBadge());

    // Taken before the first Collect, so that the differences below cover all three requests that
    // end this errand.
    const int64_t coins = Has(Item::Coins(0)), drops = Has(Drops);
    const Json reply = Collect(1);
    const auto result =
        engine::FromJson<N7::Data::ClubWorkingRewardResult>(engine::ToJson(reply["club_working_result"]));
    ASSERT_EQ(result.reward_items.size(), 2u);
    // Whether an errand is a big hit is left to chance, so both outcomes have to be accepted: 240
    // and rank 2, or twice as much and rank 3.
    EXPECT_EQ(result.character_familiarity.familiarity, result.big_hit ? 480 : 240);
    EXPECT_EQ(result.character_familiarity.rank, result.big_hit ? 3 : 2);
    EXPECT_FALSE(HasBadge());
    EXPECT_EQ(engine::ToJson(Collect(1)), engine::ToJson(reply));
    // Hastening an errand that has already been collected only repeats its reply: no second reward
    // is booked and no points are paid.
    EXPECT_EQ(engine::ToJson(Hasten(1)), engine::ToJson(reply));
    EXPECT_EQ(Has(Item::Coins(0)), coins + result.reward_items[1].quantity);
    EXPECT_EQ(Has(Drops), drops);
}

TEST_F(Club, WhoSetOutByAClockThatRanAheadIsBackWhenItIsRight) {
    // By its own start this errand would end 400 days and two hours after Morning. Three hours
    // after Morning it must count as over all the same, or the slot would stay taken for more than
    // a year.
    At(Morning + 400 * Day);
    Begin(2, Cart, 2, Miori, Sorane);
    At(Morning + 3 * Hour);
    EXPECT_TRUE(HasBadge());
    EXPECT_FALSE(Collect(1).IsNull());
}

TEST_F(Club, ABigHitDoublesWhatTheBoxesHold) {
    constexpr int64_t Lost = 8;  // its first box holds a duplicate of card 3
    const auto potential = [this] {
        int32_t now = 0;
        Act([&](Call& call) { now = call.player->cards.at(Ruchika).potential; });
        return now;
    };
    // Enough orders for a hundred tries. Each start uses one up, so the loop reads the count anew
    // for Begin.
    Act([](Call& call) { Give(call, Item{ItemCategory::ClubWoirkingOrder, Lost, 100}); });
    for (int errand = 1; errand <= 100; ++errand) {
        const int32_t before = potential();
        Begin(1, Lost, Orders(Lost), Miori, Sorane);
        // Twelve hours pass in each round, so the errand is over when it is collected, and slot 1
        // is free again for the next round.
        At(Morning + errand * 12 * Hour);
        const auto result = engine::FromJson<N7::Data::ClubWorkingRewardResult>(
            engine::ToJson(Collect(errand)["club_working_result"]));
        ASSERT_EQ(potential() - before, result.big_hit ? 2 : 1);
        EXPECT_EQ(result.reward_items.front().quantity, result.big_hit ? 2 : 1);
        // Rounds before the first big hit check the single reward, and the big hit itself checks
        // the double one.
        if (result.big_hit)
            return;
    }
    FAIL() << "none in a hundred";
}

TEST_F(Club, ARewardWithoutRoomIsTold) {
    Begin(2, Cart, 2, Miori, Sorane);
    At(Morning + 2 * Hour);
    // The purse is full at this amount, so the coins of the reward find no room. The errand is
    // collected nevertheless, and its reply says that something did not fit.
    Act([](Call& call) { call.player->money = 999'999'999; });
    EXPECT_TRUE(Collect(1)["club_working_result"]["lacked_room"].Bool());
}

TEST_F(Club, AStartThatBreaksARuleTakesNoOrder) {
    // Occupies slot 1 and sends Miori and Sorane out, which the rows about the taken slot and
    // about her other card build on.
    Begin(1, Cart, 2, Miori, Sorane);
    const struct {
        const char* why;
        int64_t slot, order, before, first, second;
    } cases[] = {{"the slot is taken", 1, Umbrellas, 3, Ruchika, Kagane},
                 {"no such slot", 4, Umbrellas, 3, Ruchika, Kagane},
                 {"one character twice", 2, Umbrellas, 3, Ruchika, Ruchika},
                 {"she is away with another card", 2, Umbrellas, 3, Ruchika, Miori2},
                 {"not his card", 2, Umbrellas, 3, Ruchika, 999},
                 {"another count", 2, Umbrellas, 2, Ruchika, Kagane},
                 {"no such order", 2, 999, 0, Ruchika, Kagane}};
    // All rows end in the same error code, so only the text in why tells which one failed. Order
    // 999 comes with the count 0, which is right for something he does not hold.
    for (const auto& [why, slot, order, before, first, second] : cases) {
        EXPECT_TRUE(Begin(slot, order, before, first, second).IsNull()) << why;
        EXPECT_EQ(error.errorCode, "A0120") << why;
    }
    EXPECT_EQ(Orders(Umbrellas), 3);
    Act([](Call&) {  // none that is shipped does
        const auto row = N7::Data::MasterDataStore::GetClubWorkingOrder(Fair);
        const_cast<N7::Data::MasterClubWorkingOrderData&>(*row).expired_at = "2037-12-31 23:59:00";
    });
    // This moment lies in 2039, after the date set above. Umbrellas then starts with the same slot
    // and cards, so it was the date alone that held Fair back.
    At(2'200'000'000);
    EXPECT_TRUE(Begin(2, Fair, 1, Ruchika, Kagane).IsNull()) << "it has expired";
    EXPECT_FALSE(Begin(2, Umbrellas, 3, Ruchika, Kagane).IsNull());
}

TEST_F(Club, FinishingAtOnceCostsTenForEachHourBegun) {
    int errand = 0;
    int64_t now = Morning;
    Act([](Call& call) { Give(call, Item{ItemCategory::ClubWoirkingOrder, Cart, 6}); });
    // The title accepts a device's clock that is up to 90 s ahead: such a device shows the lower price.
    const int hour = Hour;
    // The 90 seconds are taken off first, then each hour begun costs ten. With 5400 left, 5310
    // count, which is two hours begun and 20 points; with 3690 left, exactly 3600 count, which is
    // one hour and 10 points.
    for (const auto& [left, price] :
         {std::pair(90 * 60, 20), {hour + 91, 20}, {hour + 90, 10}, {91, 10}, {90, 0}, {0, 0}}) {
        Begin(1, Cart, Orders(Cart), Miori, Sorane);
        // The clock adds up over the rounds: each errand begins at the moment the one before was
        // hastened, and stops short of its two hours by left.
        At(now += 2 * Hour - left);
        const int64_t before = Has(Drops);
        EXPECT_FALSE(Hasten(++errand).IsNull());
        EXPECT_EQ(before - Has(Drops), price) << left << " seconds left";
    }
    // With the full two hours ahead the price is 20, so 19 points are one too few.
    Begin(1, Cart, Orders(Cart), Miori, Sorane);
    Act([](Call& call) { call.player->billingPoint = 19; });
    EXPECT_TRUE(Hasten(++errand).IsNull());
}

TEST_F(Club, HasteThatAnEarlierVersionNotedIsFound) {
    Begin(1, Cart, 2, Miori, Sorane);
    Act([](Call& call) {
        // Puts in a transaction with id 1 filed under a class name, as if its first step had been
        // taken. The second step must find it there and end errand 1.
        call.player->parts.Load("transactions",
                                R"({"lastId":1,"kinds":{"N7::ClubWorking::ClubWorkingRewardEntity::Request":)"
                                R"({"1":{"order":"{\"slot_working_id\":1}"}}}})");
        call.name = "PUT" + Path(1) + "/transactions/1";
        EXPECT_NO_THROW(Calls::Find(call.name, call.ids)->answer(call));
    });
}

TEST_F(Club, OrdersAreNumberedAsTheyCame) {
    for (const int64_t order : {Fair, Umbrellas})
        Act([&](Call& call) { Give(call, Item{ItemCategory::ClubWoirkingOrder, order}); });
    // Sorted by the id in the list, so the last entry is the latest arrival, whatever the order's
    // own number is.
    std::map<int64_t, int64_t> byArrival;
    const Json list = Ask("GET /my/club_working/orders");
    for (const Json& order : list["club_orders"].Items())
        byArrival[order["id"].Int()] = order["master_id"].Int();
    EXPECT_EQ(byArrival.rbegin()->second, Umbrellas);
    EXPECT_EQ(std::next(byArrival.rbegin())->second, Fair);
    const int64_t before = Orders(Umbrellas);
    // Passes the id from the list, where the other tests pass the order's own number. Both are
    // accepted and lead to the same stock of orders.
    EXPECT_FALSE(Begin(1, byArrival.rbegin()->first, before, Miori, Sorane).IsNull());
    EXPECT_EQ(Orders(Umbrellas), before - 1);
}

TEST_F(Club, EveryOrderCanBeCarriedOutWithinADay) {
    const auto exists = [this](const Item& order) {
        bool found = false;
        Act([&](Call&) { found = order.Name().has_value(); });
        return found;
    };
    int errand = 0;
    // Walks the orders from 1 until one has no name, so a gap in the numbers would end the loop
    // early. The least count at the end guards against that.
    for (Item order{ItemCategory::ClubWoirkingOrder, 1}; exists(order); ++order.id) {
        Act([&](Call& call) { Give(call, order); });
        At(Morning + errand * 24 * Hour);
        Begin(1, order.id, Has(order), Miori, Sorane);
        // One second before the day is over; the next errand begins a second later in the same
        // slot.
        At(Morning + (errand + 1) * 24 * Hour - 1);
        EXPECT_FALSE(Collect(++errand).IsNull()) << "order " << order.id;
    }
    EXPECT_GE(errand, 8);
}
