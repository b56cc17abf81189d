/*
 * Gives a player something that lasts for a time, then moves the server's clock to both sides of
 * its end and asks whether it is still there. Each entry of the table of gifts brings one function
 * that gives the thing and returns its end, and one that looks for it through the server's
 * answers. The one test body runs them in that order for every entry. Times are counted in
 * seconds, and only the server's clock takes milliseconds.
 */
#include "server/Calendar.h"
#include "server/Items.h"
#include "tests/server/Served.h"

// All that the server gives for a time: there a second before its end, gone a second after.

using namespace server;

namespace {

// A served game whose clock stands where the test puts it, with one player who has points enough
// to buy.
struct Clocked : Served {
    Clocked() {
        // The member now has its value before this body runs, so the player already enters at the
        // chosen time.
        game->SetClock(now * 1000);
        me = Enter();
        Act([](Call& call) { call.player->billingPoint = call.player->exchangePoint = 100'000; });
    }
    // Takes a moment, not a span, and logs the same player in again after the jump, so whatever is
    // asked next is asked by a player who has just come back.
    void At(int64_t moment) {
        now = moment;
        game->SetClock(now * 1000);
        EXPECT_TRUE(Login(me.uuid));
    }
    void Give(const Item& item) {
        Act([&](Call& call) { server::Give(call, item); });
    }
    // Both steps of a purchase.
    void Buy(const std::string& path, const Json& order) {
        // The POST only begins the purchase and the PUT with the id from its answer completes it,
        // so a refusal of either step shows here.
        const Json begun = Ask("POST " + path, Object({{"transaction", order}}));
        EXPECT_FALSE(Ask("PUT " + path + "/" + std::to_string(begun["transaction"]["id"].Int())).IsNull());
    }
    bool HasWelcomeSnacks() {
        return std::ranges::any_of(Ask("GET /my/gifts")["gifts"].Items(), [](const Json& gift) {
            return gift["title"].Text() == "旅のおともにどうぞ。";
        });
    }
    Json Stall() { return Ask("GET /shops")["shops"][size_t{2}]; }
    Json Package(const std::string& id) {
        return Ask("GET /billing_point_shop")["billing_point_shop"]["package_items"]["products"][id];
    }
    Json Booth() { return Ask("GET /exchange_booths")["exchange"]; }

    // In seconds. A function that gives may move it, so one that needs the starting time must keep
    // a copy.
    int64_t now = 1'900'000'000;
    Account me;
    // Kept here because the function that makes the link and the one that tries it share nothing
    // but the fixture.
    Json link;
};

struct Gift {
    const char* name;
    std::function<int64_t(Clocked&)> give;  // and tell when it ends
    std::function<bool(Clocked&)> isThere;
};

struct Terms : Clocked, testing::WithParamInterface<Gift> {};

// Counts any buff at all, so it suits only a player who has no other.
bool HasBuff(Clocked& server) {
    return server.Ask("GET /my/buffs")["buffs"].size() > 0;
}

const Item Wind{ItemCategory::BuffItem, 1};

// Every function gets the fixture as its argument and holds no state of its own, so the entries
// can live for the whole run.
const Gift gifts[] = {
    {"WelcomeSnacks", [](Clocked& server) { return server.now + 30 * Day; }, &Clocked::HasWelcomeSnacks},
    {"Buff",
     [](Clocked& server) {
         server.Give(Wind);
         return server.now + Day;
     },
     HasBuff},
    {"TwoBuffs",
     [](Clocked& server) {
         server.Give({Wind.category, Wind.id, 2});
         return server.now + 2 * Day;
     },
     HasBuff},
    {"BuffAndAnotherBeforeItsEnd",
     [](Clocked& server) {
         // The start is kept because the jump below changes now.
         const int64_t start = server.now;
         server.Give(Wind);
         server.At(start + Day - 60);
         // Given 60 seconds before the first one ends, the second adds a whole day to what is
         // left: the end is start + 2 days, not start + 2 days - 60 seconds.
         server.Give(Wind);
         return start + 2 * Day;
     },
     HasBuff},
    {"BuffAndAnotherAfterItsEnd",
     [](Clocked& server) {
         server.Give(Wind);
         // By now the first buff has been over for two days, so the second counts from its own
         // moment and ends four days after the start.
         server.At(server.now + 3 * Day);
         server.Give(Wind);
         return server.now + Day;
     },
     HasBuff},
    {"LinkWithThePortal",
     [](Clocked& server) {
         server.link = server.Ask("POST /portalsite/cooperations", Object({{"coop_type", "SP_VELK"}}));
         return server.now + Day;
     },
     [](Clocked& server) {
         // An answer that is not null means that the link still holds. It is confirmed twice
         // before its end, so one confirmation must not use it up.
         return !server
                     .Ask("POST /portalsite/cooperations/confirm",
                          Object({{"coop_id", server.link["id"]},
                                  {"password", server.link["password"]},
                                  {"uuid", Secrets::Make(64)}}))
                     .IsNull();
     }},
    // What was bought counts until the stock comes back, at the moment that the window tells.
    {"ShareOfTheShop",
     [](Clocked& server) {
         // Read before the purchase, so the end is the one that the window told to a player who
         // had bought nothing.
         const Json stall = server.Stall();
         server.Buy("/shops/" + stall["id"].Text() + "/products/301/transactions",
                    Object({{"purchase_count", 1}}));
         return stall["end_at"].Int();
     },
     [](Clocked& server) { return server.Stall()["products"]["301"]["purchased_quantity"].Int() > 0; }},
    {"ShareOfThePackages",
     [](Clocked& server) {
         server.Buy("/billing_point_shop/package/transactions", Object({{"package_shop_product_id", 2}}));
         return server.Package("2")["end_at"].Int();
     },
     [](Clocked& server) { return server.Package("2")["purchased_quantity"].Int() > 0; }},
    {"ShareOfTheExchange",
     [](Clocked& server) {
         server.Ask("POST /exchange_booths/101/exchange_item/105/exchange",
                    Object({{"count", 1}, {"before_count", 0}}));
         return server.Booth()["end_at"].Int();
     },
     [](Clocked& server) { return server.Booth()["products"]["105"]["purchased_quantity"].Int() > 0; }},
};

}  // namespace

// The gift comes first because giving may itself move the clock. The moment of the end is not
// asked for, only the second before and the second after.
TEST_P(Terms, EndWhenTheyShould) {
    const auto& [name, give, isThere] = GetParam();
    const int64_t end = give(*this);
    EXPECT_TRUE(isThere(*this)) << "at once";
    At(end - 1);
    EXPECT_TRUE(isThere(*this)) << "a second before its end";
    At(end + 1);
    EXPECT_FALSE(isThere(*this)) << "a second after its end";
}

// The name of each entry becomes part of the test's name, so it has to be unique and made of
// letters and digits.
INSTANTIATE_TEST_SUITE_P(Gifts, Terms, testing::ValuesIn(gifts),
                         [](const auto& info) { return std::string(info.param.name); });
