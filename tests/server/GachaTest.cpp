/*
 * Checks how draws are paid, limited and chosen, and how often each rarity comes. A draw takes two
 * requests: a POST opens a transaction and a PUT with its id pays and draws. Draw does both and
 * tells only whether they succeeded, while tests concerned with what lies between the steps use
 * Begin and Finishing themselves. The last test sends no requests and draws from a pool directly.
 */
#include "data/api/Gacha.h"
#include "data/master/CardTables.h"
#include "data/master/MasterDataStore.h"
#include "server/Items.h"
#include "server/gacha/Products.h"
#include "tests/server/Served.h"

using namespace server;

namespace {

// As the store has them.
struct KeptDraws {
    // This key and the field names must match what the server stores, because a test changes the
    // server's own record through this type.
    static constexpr auto key = "gacha";
    Json products, earned_taken;
    RECORD(KeptDraws, products, earned_taken)
};

struct Draws : Served {
    Json Begin(int product, int way, int lots) {
        return Ask("POST " + PathOf(product, way), Object({{"transaction", Object({{"lot_count", lots}})}}));
    }
    // Returns the name of the request instead of sending it, so that a test can send the same
    // second step twice or later.
    std::string Finishing(int product, int way, const Json& begun) {
        return "PUT " + PathOf(product, way) + "/" + engine::ToJson(begun["transaction"]["id"]);
    }
    bool Draw(int product, int way, int lots) {
        const Json begun = Begin(product, way, lots);
        return !begun.IsNull() && !Ask(Finishing(product, way, begun)).IsNull();
    }
    bool Choose(const std::vector<int64_t>& ids) {
        const N7::Gacha::UpdateUserSelectEntity::Request choice{5, ids};
        return !Ask("POST /select_gachas/update_user_select", engine::FromJson<Json>(engine::ToJson(choice)))
                    .IsNull();
    }
    void Fund(const Item& item) {
        Act([&](Call& call) { Give(call, item); });
    }
    // This is the sum of free and bought points, not the free ones alone.
    int64_t Points() {
        int64_t points = 0;
        Act([&](Call& call) { points = call.player->billingPoint; });
        return points;
    }
    static std::string PathOf(int product, int way) {
        return "/gachas/" + std::to_string(product) + "/lineups/" + std::to_string(way) + "/transactions";
    }

    const Account me = Enter();
};

}  // namespace

TEST_F(Draws, ADrawIsPaidAtItsSecondStepAndOnlyOnce) {
    Fund(Item::Resource(1, 5000));
    const int64_t before = Points();
    const std::string finishing = Finishing(1, 13, Begin(1, 13, 10));
    // The first step only opens the transaction. The 1000 points for ten go with the second, and
    // the same PUT after Start and a new login repeats the stored answer without paying again.
    EXPECT_EQ(Points(), before);
    const std::string first = engine::ToJson(Ask(finishing));
    Start();
    ASSERT_TRUE(Login(me.uuid));
    EXPECT_EQ(engine::ToJson(Ask(finishing)), first);
    EXPECT_EQ(Points(), before - 1000);
}

TEST_F(Draws, LimitsHold) {
    Fund(Item::Resource(1, 30000));
    EXPECT_FALSE(Draw(1, 11, 1)) << "free points for the paid draw";
    EXPECT_TRUE(Draw(1, 16, 1));
    EXPECT_FALSE(Draw(1, 16, 1)) << "a second free draw";
    EXPECT_FALSE(Draw(1, 12, 10)) << "ten for the price of one";
    Fund(Item::Resource(PaidPointResource, 500));
    // Opened while the day's draw is still to be had. The draw in between uses it up, so the limit
    // must be checked at the second step as well.
    const Json second = Begin(1, 11, 1);
    EXPECT_TRUE(Draw(1, 11, 1));
    EXPECT_TRUE(Ask(Finishing(1, 11, second)).IsNull()) << "twice a day";
    // After ten rounds of ten, product 4 gives nothing more, not even a single draw.
    for (int i = 0; i < 10; ++i)
        EXPECT_TRUE(Draw(4, 42, 10));
    EXPECT_FALSE(Draw(4, 41, 1));
    Act([](Call& call) {
        // Moves the time of the call itself, so 28 days pass within one Act. On each of them the
        // fourth entry must have begun and not yet ended.
        for (int day = 0; day < 28; ++day, call.now += Day) {
            const std::string reply = Calls::Find("GET /gachas", call.ids)->answer(call).json;
            const Json draw = engine::FromJson<Json>(reply)["gachas"][size_t{3}];
            EXPECT_LE(draw["start_at"].Int(), call.now);
            EXPECT_GT(draw["end_at"].Int(), call.now);
        }
    });
}

TEST_F(Draws, AChoiceMustBeWholeAndIsFixedByTheFirstDraw) {
    Fund(Item::Resource(1, 500));
    EXPECT_FALSE(Draw(5, 51, 1));
    EXPECT_FALSE(Choose({300010, 300010}));
    EXPECT_FALSE(Choose({300010, 400020}));
    EXPECT_TRUE(Choose({300010, 300080}));
    EXPECT_TRUE(Draw(5, 51, 1));
    // Even the same two cards in another order count as a change once a draw has been made.
    EXPECT_FALSE(Choose({300080, 300010}));

    Act([](Call& call) {
        // Plants an unknown card in the stored choice. The draw is then refused, and choosing is
        // open again although the first draw had fixed it.
        Json& chosen = call.player->Part<KeptDraws>().products["5"]["chosen"];
        chosen = engine::FromJson<Json>("[999999, 300080]");
    });
    EXPECT_FALSE(Draw(5, 51, 1)) << "the tables have lost a card of it";
    EXPECT_TRUE(Choose({300080, 300010}));
    EXPECT_TRUE(Draw(5, 51, 1));
}

TEST_F(Draws, AHundredThousandMatchTheOdds) {
    constexpr int Count = 100'000;
    Act([&](Call& call) {
        const auto shares = gacha::shares.Where(&gacha::Share::odds, "lantern");
        // Several shares may have the same rarity, so their expected counts are added up. The
        // factor 1.0 keeps the division from dropping fractions.
        std::map<int, double> expected, drawn;
        for (const auto& share : shares)
            expected[share.rarity] += 1.0 * Count * share.weight / gacha::Share::Whole;
        const gacha::Pool pool(gacha::products.At(1), "lantern", {});
        for (int i = 0; i < Count; ++i)
            ++drawn[N7::Data::MasterDataStore::GetCardData(pool.Draw(call.game.dice).item.id)->rarity];
        // The spread of such a count is at most about its square root, so four times that leaves
        // room for chance: 2500 expected allows 200 either way. A rarity that is not drawn at all
        // reads as 0 and fails if more than 16 were expected.
        for (const auto& [rarity, count] : expected)
            EXPECT_NEAR(drawn[rarity], count, 4 * std::sqrt(count)) << rarity;
    });
}
