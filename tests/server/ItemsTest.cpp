/*
 * Checks how a player is given things, pays with them, and what becomes of those that do not fit.
 * Most tests work inside Act, where Give, Pay and Held act on the player of one call, and what
 * finds no room moves on to his present box. Requests are used where logins, badges, lists or
 * repeated steps matter. Several tests empty the box or the items first, so that their numbers do
 * not depend on what a new player starts with.
 */
#include "server/Items.h"
#include "server/presents/Presents.h"
#include "tests/server/Served.h"

using namespace server;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Reads a kind, then an id after a colon and a quantity after an asterisk: "EnhancementItem:2*5"
// is five of number 2. Without a quantity it is one. Text that cannot be read fails the test, but
// the item is still returned.
Item Of(std::string_view text) {
    Item item;
    EXPECT_TRUE(engine::ReadText(item, text)) << text;
    return item;
}

// Kept among the player's parts, so the counts gathered in one Act can be read in a later one.
struct Tally {
    static constexpr auto key = "tally";
    std::map<Deed, int64_t> counts;
    RECORD(Tally, counts)
};
// A global object, so it listens during every test here and not just in the one that reads the
// counts.
const OnDeed tally{
    [](Call& call, const Done& done) { call.player->Part<Tally>().counts[done.deed] += done.count; }};

struct Items : Served {
    const Account me = Enter();
};

}  // namespace

TEST_F(Items, EachKindIsGivenAndPaidUnderAnyOfItsNames) {
    const std::pair<const char*, const char*> cases[] = {
        {"GameCoinPoint*7", "ConsumptionResourceItem:4*7"},
        {"ConsumptionResourceItem:1*7", "BillingPoint*7"},
        {"FriendPoint:1*7", "ConsumptionResourceItem:3*7"},
        {"BraveCoin*7", "ConsumptionResourceItem:8*7"},
        {"ExchangePoint*7", "ConsumptionResourceItem:21*7"},
        {"EvolutionItem:90001*7", "ConsumptionResourceItem:31*7"},
        {"EvolutionItemSmall:10110*7", "EvolutionItem:10110*7"},
        {"EnhancementItem:1*7", "EnhancementItem:1*7"},
        {"GachaTicket:2*7", "GachaTicket:2*7"},
        {"EventItem:902*7", "EventItem:902*7"},
        {"BingoOpenItem:1*7", "BingoOpenItem:1*7"},
        {"ClubActivityRequest:1*7", "ClubWoirkingOrder:1*7"},
    };
    Act([&](Call& call) {
        // The first text is given and the second is paid, so each pair passes only if both names
        // lead to the same stock. From b held, the gift makes b + 7 and paying 7 leaves b. A price
        // of b + 1 is refused, a negative one is an error, and neither may change the stock.
        for (const auto& [gift, text] : cases) {
            Item price = Of(text);
            const int64_t before = Held(*call.player, price);
            Give(call, Of(gift));
            EXPECT_EQ(Held(*call.player, price), before + 7) << gift;
            Pay(call, price);
            price.quantity = before + 1;
            EXPECT_THROW(Pay(call, price), Refusal) << text;
            price.quantity = -1;
            EXPECT_THROW(Pay(call, price), engine::DataError) << text;
            EXPECT_EQ(Held(*call.player, price), before) << text;
        }
        EXPECT_THROW(Give(call, Of("StaminaItem:77")), std::logic_error);
    });
}

TEST_F(Items, NobodyPaysAfterTheTablesHaveChangedUntilHisGameHasTheNewOnes) {
    const auto pay = [&] { Act([](Call& call) { Pay(call, Item::Coins(1)); }); };
    // Asking for this version records that his game has the present tables. The first payment
    // shows that the record is still there after Start.
    Ask("GET /resource_versions/game");
    Start();
    pay();
    game->Change([](Game& all) { all.tables = "others"; });
    try {
        pay();
        FAIL() << "at another price than he saw";
    } catch (const Refusal& refusal) {
        EXPECT_EQ(refusal.code, "A1321");
    }
    EXPECT_TRUE(Login(me.uuid));
    // Neither a new login nor the version of a scenario counts as having fetched the tables, so
    // coins and stamina stay refused until the game's version is asked for.
    Ask("GET /resource_versions/scenario/ss001_m001_a");
    EXPECT_THROW(pay(), Refusal);
    Act([](Call& call) { EXPECT_THROW(PayStamina(call, 1), Refusal); });
    Ask("GET /resource_versions/game");
    pay();
}

TEST_F(Items, FreePointsGoFirstAndOnlyBoughtOnesPayWhatAsksForThem) {
    Act([](Call& call) {
        // This field holds free and bought points together: the gift of 300 makes it 1300, of
        // which 300 are bought. A price of 500 in bought points is therefore refused although the
        // sum would cover it.
        call.player->billingPoint = 1000;
        Give(call, Item::Resource(PaidPointResource, 300));
        EXPECT_THROW(Pay(call, Item::Resource(PaidPointResource, 500)), Refusal);
        Pay(call, Item::Resource(PaidPointResource, 100));
        // Of the 1200 left, 1000 are free, so 900 leaves the bought 200 alone. The next 150 takes
        // the last 100 free ones and 50 bought, which leaves 150, all of them bought.
        Pay(call, Of("BillingPoint*900"));
        EXPECT_EQ(call.player->paidPoint, 200);
        Pay(call, Of("BillingPoint*150"));
        EXPECT_EQ(call.player->paidPoint, 150);
        EXPECT_EQ(call.player->billingPoint, 150);
    });
}

TEST_F(Items, WhatDoesNotFitWaitsInThePresentBox) {
    // Emptied so that the badge can only come from what is given below.
    Act([](Call& call) { call.player->Part<Presents>() = {}; });
    EXPECT_FALSE(Ask("GET /my/badge")["badge"]["has_present"].Bool());
    Act([](Call& call) {
        Player& player = *call.player;
        player.items.clear();
        player.money = 999'999'990;
        Give(call, {ItemCategory::EnhancementItem, 1, player.Capacity() - 2});
        // Each thing meets a different limit: the box has two places left, this evolution item is
        // kept once, and the purse ends at 999'999'999, nine above what it holds. The rest of each
        // goes to the presents.
        const Given given =
            Give(call, {Of("EnhancementItem:2*5"), Of("EvolutionItem:20110*3"), Item::Coins(10)});
        EXPECT_THAT(given.kept,
                    ElementsAre(Of("EnhancementItem:2*2"), Of("EvolutionItem:20110"), Item::Coins(9)));
        EXPECT_THAT(given.presents,
                    ElementsAre(Of("EnhancementItem:2*3"), Of("EvolutionItem:20110*2"), Item::Coins(1)));
    });
    Act([](Call& call) {
        const Present& last = call.player->Part<Presents>().waiting.back();
        EXPECT_EQ(last.Contents(), Item::Coins(1));
        EXPECT_EQ(last.name, "コイン");
    });
    EXPECT_TRUE(Ask("GET /my/badge")["badge"]["has_present"].Bool());
    EXPECT_EQ(Ask("GET /my/evolution_items")["evolution_items"]["20110"]["quantity"].Int(), 1);
}

TEST_F(Items, NoodlesBeyondTheBoxWaitInPortionsBehindWhatFits) {
    const Item won = Of("EnhancementItem:2"), bought = Of("EnhancementItem:3*99");
    Act([&](Call& call) {
        Player& player = *call.player;
        player.Part<Presents>() = {};
        SendPresent(call, Of("BillingPoint*250"), "ようこそ！");
        player.items[ItemCategory::EnhancementItem] = {{1, player.Capacity()}};
        // The box is full, so each single gift goes to the presents. They must join up into
        // portions there instead of making 1015 entries.
        for (int battle = 0; battle < 1015; ++battle)
            EXPECT_TRUE(Give(call, won).lackedRoom);
        Give(call, bought);
    });
    const Json gifts = Ask("GET /my/gifts")["gifts"];
    // The list shows a hundred at most, though more are waiting.
    EXPECT_EQ(gifts.size(), 100);
    std::vector<int64_t> kinds;
    for (size_t i = 0; i < 4; ++i)
        kinds.push_back(gifts[i]["item_id"].Int());
    EXPECT_THAT(kinds, ElementsAre(0, 3, 2, 3)) << "one of each comes before all others";
    Act([&](Call& call) {
        // Portions hold ten: 1015 make 101 full ones and one of 5, and 99 make nine full ones and
        // one of 9. The present of points is the one in front.
        EXPECT_EQ(call.player->Part<Presents>().waiting.size(), 1 + 102 + 10);
        call.player->items[ItemCategory::EnhancementItem][1] -= 25;
    });
    Ask("POST /my/gifts/bulk");
    Act([&](Call& call) {
        // The 25 places freed take 10, 10 and the closing 5.
        EXPECT_EQ(Held(*call.player, won), 25) << "two whole portions, and the last one";
        EXPECT_EQ(RoomFor(*call.player, won), 0);
    });
}

TEST_F(Items, NoodlesThatOlderBoxesHoldByTheHundredAreServedInPortions) {
    Act([](Call& call) {
        call.player->Part<Presents>() = {};
        call.player->items[ItemCategory::EnhancementItem] = {{1, call.player->Capacity() - 17}};
        // Sent as one present of 99, which is not yet split into portions.
        SendPresent(call, Of("EnhancementItem:3*99"), Presents::LackedRoom);
    });
    // Looks twice because the split must last: the second list has to show the same ten ids and
    // quantities as the first.
    for (int look = 0; look < 2; ++look) {
        const Json gifts = Ask("GET /my/gifts")["gifts"];
        std::map<int64_t, int64_t> portions;
        for (size_t i = 0; i < gifts.size(); ++i)
            portions[gifts[i]["id"].Int()] = gifts[i]["quantity"].Int();
        EXPECT_EQ(portions.size(), 10);
        EXPECT_EQ(portions[1], 10);
        EXPECT_EQ(portions[10], 9);
    }
    Ask("POST /my/gifts/bulk");
    // Of the 17 free places only ten are used. The next portion, even the one of 9, does not fit
    // into the remaining seven and is not broken up.
    Act([](Call& call) { EXPECT_EQ(Held(*call.player, Of("EnhancementItem:3")), 10); });
}

TEST_F(Items, OfPresentsWhoseTimeHasEndedOnlyTheLatestStayForAClockThatRanAhead) {
    Act([](Call& call) {
        auto& waiting = call.player->Part<Presents>().waiting;
        waiting.clear();
        // One present a day, each lasting 30 days, with a quantity one above its day so that it
        // can be recognised later.
        for (int day = 0; day < 150; ++day, call.now += Day)
            SendPresent(call, Item::Coins(1 + day), "", 30 * Day);
        // On the last day, 149, those from day 119 on are still valid, which makes 31. With the
        // latest 100 of the ended ones 131 remain, so the first 19 are gone and the oldest left is
        // day 19 with 20 coins.
        EXPECT_EQ(waiting.size(), 100 + 31);
        EXPECT_EQ(waiting.front().quantity, 20);
    });
}

// They stood under the names of classes, which each compiler spells in its own way.
TEST_F(Items, OrdersOfAnEarlierVersionAreCarriedOutOnce) {
    Act([](Call& call) {
        const int32_t before = call.player->Capacity();
        Give(call, Of("BillingPoint*1000"));
        call.player->parts.Load(
            "transactions", R"({"lastId":2,"kinds":{"server::{anonymous}::MoreRoom":{"1":{"order":"{}"}},)"
                            R"("server::(anonymous namespace)::MoreRoom":{"2":{"order":"{}"}}}})");
        // The two transactions lie under two spellings of the same class, and each must be found
        // by its id. The third pass repeats the first and must not add room, so the growth is
        // twice ten and not three times.
        for (const char* id : {"1", "2", "1"}) {
            // The same call serves all three passes, so the ids of the pass before must not
            // remain.
            call.ids.clear();
            call.name = std::string("PUT /billing_point_shop/enhancement_item_capacity/transactions/") + id;
            Calls::Find(call.name, call.ids)->answer(call);
        }
        EXPECT_EQ(call.player->Capacity(), before + 2 * 10);
    });
}

TEST_F(Items, ADuplicateGoesIntoTheCardOfItsLine) {
    Act([](Call& call) {
        Player& player = *call.player;
        player.cards.clear();
        player.accessories.clear();
        const CardArrival first = Give(call, Of("Card:400021")).cards.at(0);
        EXPECT_TRUE(first.isNew);

        // Cards 400020 and 400021 belong to one line. The four go into the card he has, which
        // keeps its own number, and each adds one to its potential.
        const Given given = Give(call, Of("Card:400020*4"));
        ASSERT_EQ(player.cards.size(), 1);
        const auto& card = player.cards.at(first.after.id);
        EXPECT_EQ(card.master_id, 400021);
        EXPECT_EQ(card.potential, 4);
        EXPECT_GT(card.attack, first.after.attack);
        // Each arrival records the card as it was just before, so the fourth starts from 3.
        EXPECT_EQ(given.cards.at(3).before.potential, 3);
        EXPECT_EQ(player.accessories.size(), 1);
        EXPECT_EQ(Held(player, Of("Accessory:2")), 3) << "one for each, as it has evolved once; one is worn";

        EXPECT_THAT(given.presents, IsEmpty());
        // Two more lead from 4 past 5, yet the gift comes once.
        EXPECT_EQ(Give(call, Of("Card:400020*2")).presents.size(), 1) << "the gift for reaching 5";
        EXPECT_THAT(Give(call, Of("Card:200240*4")).presents, IsEmpty()) << "her gift is a picture";
    });
}

TEST_F(Items, PackagesOpenAndSomeThingsAreHeldOnce) {
    Act([](Call& call) {
        const int32_t stamina = call.player->StaminaAt(call.now);
        // Takes effect at once, ten stamina for each, instead of being kept as an item.
        Give(call, Of("InstantStaminaItem:2*2"));
        EXPECT_EQ(call.player->StaminaAt(call.now), stamina + 20);
        const auto inOne = Give(call, Of("PackageItem:1")).kept;
        // Opening two packages in one go must give twice the contents, not the contents once.
        EXPECT_EQ(Give(call, Of("PackageItem:1*2")).kept.at(0).quantity, 2 * inOne.at(0).quantity);
        Give(call, Of("AdventureBook:201*3"));
        // The bundle also holds book 201, which he has already. It is neither added nor sent as a
        // present, so only 202 counts as kept.
        const Given bundle = Give(call, Of("BundleAdventureBook:3"));
        EXPECT_THAT(bundle.kept, ElementsAre(Of("AdventureBook:202")));
        EXPECT_THAT(bundle.presents, IsEmpty());
        EXPECT_EQ(Held(*call.player, Of("AdventureBook:201")), 1);
    });
}

TEST_F(Items, StaminaThatADeviceShowsAlreadyIsSpentAsItComes) {
    const int64_t start = time(nullptr);
    const auto at = [&](int64_t seconds, const std::function<void(Call&)>& act) {
        game->SetClock((start + seconds) * 1000);
        Ask("GET /my/header");
        Act(act);
    };
    // Spends all 30. One point takes 180 seconds to return, and a device may be up to 90 seconds
    // ahead, so the first can be spent from second 90 and not at 89.
    at(0, [](Call& call) { PayStamina(call, 30); });
    at(89, [](Call& call) { EXPECT_THROW(PayStamina(call, 1), Refusal); });
    at(90, [](Call& call) {
        PayStamina(call, 1);
        EXPECT_EQ(call.player->StaminaAt(call.now), 0);
    });
    at(91, [](Call&) {});  // another call puts no clock right that is merely ahead
    // The point spent at second 90 was the one due at 180, so the next one is due only at 360.
    // Spending early must not shift that rhythm.
    at(359, [](Call& call) { EXPECT_EQ(call.player->StaminaAt(call.now), 0); });
    at(360, [](Call& call) { EXPECT_EQ(call.player->StaminaAt(call.now), 1); });
}

TEST_F(Items, LevelsBringStaminaAndListenersHearOfBoth) {
    Act([](Call& call) {
        // A new player has 30, so 31 is refused, and the refusal must leave no trace in the count
        // of spent stamina below.
        EXPECT_THROW(PayStamina(call, 31), Refusal);
        PayStamina(call, 25);
        GiveExperience(call, 59);
        EXPECT_EQ(call.player->StaminaAt(call.now), 5);
        // The sixtieth point of experience brings the level. Its 31 stamina are added to the 5
        // left and do not replace them.
        GiveExperience(call, 1);
        EXPECT_EQ(call.player->StaminaAt(call.now), 5 + 31);
    });
    Act([](Call& call) {
        EXPECT_EQ(call.player->Part<Tally>().counts[Deed::SpendStamina], 25);
        EXPECT_EQ(call.player->Part<Tally>().counts[Deed::GainLevel], 1);
    });
}

TEST_F(Items, TheSecondStepCountsOnceAndRepeatsItsAnswer) {
    const std::string path = " /my/stamina_items/1/transactions";
    // Opens a transaction for two snacks and returns the name of its second step, to be sent as
    // often as a test needs.
    const auto begin = [&] {
        const Json reply = Ask("POST" + path, Object({{"item_id", 1}, {"quantity", 2}}));
        return "PUT" + path + "/" + std::to_string(reply["transaction"]["id"].Int());
    };
    const auto own = [&](int snacks) {
        Act([&](Call& call) { call.player->items[ItemCategory::StaminaItem][1] = snacks; });
    };
    own(3);
    // Both are opened while three snacks are there, enough for one of them only. The first takes
    // two and lifts the stamina from 30 to 50, so the second finds too few.
    const std::string first = begin(), second = begin();
    const Json answer = Ask(first);
    EXPECT_EQ(answer["stamina"]["current"].Int(), 50);
    EXPECT_TRUE(Ask(second).IsNull()) << "the snacks have gone meanwhile";
    EXPECT_TRUE(Ask("PUT" + path + "/99").IsNull());

    own(2);
    // A second step refused for want of snacks stays open and succeeds once there are enough.
    EXPECT_EQ(Ask(second)["stamina"]["current"].Int(), 70);
    own(5);
    Start();
    Login(me.uuid);
    // The repeat returns the old answer with 50, although the stamina has risen since, and the
    // five snacks stay untouched.
    EXPECT_EQ(Ask(first), answer);
    EXPECT_EQ(Ask("GET /my/stamina_items/")["stamina_items"]["1"]["quantity"].Int(), 5);

    // Transactions belong to the player who opened them, so the same path finds nothing for a new
    // one.
    Enter();
    EXPECT_TRUE(Ask(first).IsNull()) << "it is another player's";
}
