/*
 * Checks what a player pays and keeps when he raises a charm or sells food. Own clears his
 * accessories and coins and gives him a known start, the calls change it, and the header and lists
 * show what is left. A call that comes twice must have the effect of one.
 */
#include "server/Items.h"
#include "tests/server/Served.h"

using namespace server;

namespace {

struct Cards : Served {
    void Own(const std::vector<Item>& items) {
        Act([&](Call& call) {
            call.player->accessories.clear();
            call.player->money = 0;
            Give(call, items);
        });
    }
    Json Raise(int level, int id = 1) {
        return Ask("PUT /my/accessories/" + std::to_string(id),
                   Object({{"accessory", Object({{"level", level}})}}));
    }
    int64_t Purse(const char* name = "money") { return Ask("GET /my/header")["header"][name].Int(); }

    const Account me = Enter();
};

}  // namespace

TEST_F(Cards, ACharmRisesOneLevelAtATimeAndPaysForEachOnce) {
    Own({{ItemCategory::Accessory, 1, 23}, Item::Coins(1500)});
    // The charm begins at level 1, so only 2 can follow: neither its present level nor a jump to 3
    // is accepted or paid.
    EXPECT_TRUE(Raise(1).IsNull());
    EXPECT_TRUE(Raise(3).IsNull());
    EXPECT_TRUE(Raise(2, 9).IsNull()) << "not his";
    const std::string first = engine::ToJson(Raise(2));
    EXPECT_EQ(engine::ToJson(Raise(2)), first) << "a call that comes again";
    // Level 2 costs 200, taken once for two calls.
    EXPECT_EQ(Purse(), 1300);

    Raise(3);
    Raise(4);
    const Json top = Raise(5)["accessory"];
    EXPECT_EQ(top["hit_point"].Int(), 120);
    // Of 23 copies one is the charm itself and 22 are spare. The four rises have used 20 of them.
    EXPECT_EQ(top["quantity"].Int(), 2);
    EXPECT_EQ(top["next_quantity"].Int(), 0);
    EXPECT_TRUE(Raise(6).IsNull());
    EXPECT_EQ(Purse(), 100);
    EXPECT_EQ(Purse("brave_coin"), 4);
}

TEST_F(Cards, AfterALoginAnOldCharmIsAsTheTablesHaveItNow) {
    Own({{ItemCategory::Accessory, 1, 9}, Item::Coins(1500)});
    Raise(2);
    const std::string now = engine::ToJson(Raise(3)["accessory"]);
    Act([](server::Call& call) {
        auto& charm = call.player->accessories.at(1);
        // The level and the copies are left as they are, and from these the login has to find the
        // other values again.
        charm.hit_point = charm.attack = charm.cost = charm.next_quantity = charm.money = 9999;
    });
    EXPECT_TRUE(Login(me.uuid));
    EXPECT_EQ(engine::ToJson(Ask("GET /my/accessories")["accessories"]["1"]), now);
}

TEST_F(Cards, ACharmKeepsItsCopiesWhenCoinsAreShort) {
    // He has one coin too few for level 2, so both spare copies must remain.
    Own({{ItemCategory::Accessory, 1, 3}, Item::Coins(199)});
    EXPECT_TRUE(Raise(2).IsNull());
    EXPECT_EQ(Ask("GET /my/accessories")["accessories"]["1"]["quantity"].Int(), 2);
}

TEST_F(Cards, FoodIsSoldOnlyOnceAndOnlyWhileItIsThere) {
    Own({{ItemCategory::EnhancementItem, 12, 4}});
    const std::string path = "/my/enhancement_items/12/disposal/transactions";
    const auto begin = [&](int count) {
        return Ask("POST " + path, Object({{"enhancement_item", Object({{"quantity", count}})}}));
    };
    const auto finish = [&](const Json& begun) {
        return Ask("PUT " + path + "/" + std::to_string(begun["transaction"]["id"].Int()));
    };
    for (const int count : {0, -1, 5})
        EXPECT_TRUE(begin(count).IsNull()) << count;
    // The beginning reserves nothing: two sales of 3 are open though only 4 are there. The first
    // to finish leaves 1, and the other then finds too few. 3 at 200 each make 600.
    const Json one = begin(3), other = begin(3);
    EXPECT_EQ(finish(one)["enhancement_item"]["quantity"].Int(), 1);
    EXPECT_EQ(finish(one)["enhancement_item"]["quantity"].Int(), 1);
    EXPECT_TRUE(finish(other).IsNull());
    EXPECT_EQ(Purse(), 600);
}
