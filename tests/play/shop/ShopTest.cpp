/*
 * Plays the shop through its screens against a server held in the same process, and compares what
 * the client shows and remembers with what the server has booked. The player is set up on the
 * server, the shop is opened and things are bought by tapping; some tests ask the server's calls
 * directly instead. Faults put on named calls delay, replace or lose replies, so that a purchase
 * can overlap with a reading of the purse or of a list. A purchase takes two calls: a POST begins
 * a transaction and gives its id, and a PUT with that id takes the price and hands over the goods.
 */
#include <gtest/gtest.h>

#include "assets/SoundObject.h"
#include "assets/SoundUtil.h"
#include "data/api/PlayerLists.h"
#include "data/api/Shop.h"
#include "data/player/DataStore.h"
#include "data/player/ItemData.h"
#include "data/player/UserManager.h"
#include "engine/base/Strings.h"
#include "engine/base/Time.h"
#include "engine/draw/Image.h"
#include "play/Sight.h"
#include "screens/ScenePathList.h"
#include "server/Calendar.h"
#include "server/Items.h"
#include "server/presents/Presents.h"
#include "tests/TempFolder.h"
#include "tests/play/Home.h"
#include "ui/bars/HeaderManager.h"

using server::Item;
using server::ItemCategory;
using server::Player;

namespace {

// What product 301 hands out: finishing an order for six of it raises this count by six.
constexpr Item Noodles{ItemCategory::EnhancementItem, 1};

class Shop : public testing::Test {
protected:
    // Works on the first player in the server's map, so the played account has to be that one. The
    // client is not told of the change; it learns of it when it next reads from the server.
    void Change(const std::function<void(Player&)>& change) {
        play.server.Change([&](server::Game& game) { change(game.players.begin()->second); });
    }
    // Counts what the server has booked, not what the client remembers. Tests compare the two to
    // find a price or an item that was counted twice.
    int64_t Held(const Item& item) {
        int64_t held = 0;
        Change([&](Player& player) { held = server::Held(player, item); });
        return held;
    }
    // As the client would ask, but without it.
    std::string Answer(const std::string& name, const std::string& body = "{}") {
        // A refusal comes back as its bare code, such as A0120, and a success as JSON that begins
        // with a brace, so one string tells both apart. Find fills in the ids that stand in the
        // path, which is why it gets call.ids.
        std::string json;
        play.server.Change([&](server::Game& game) {
            server::Call call = server::Call::For(game, game.players.begin()->second);
            call.name = name;
            call.body = body;
            try {
                json = server::Calls::Find(name, call.ids)->answer(call).json;
            } catch (const server::Refusal& refusal) {
                json = refusal.code;
            }
        });
        return json;
    }
    // The shop's id is read from the list on each use instead of being fixed here. The noodles are
    // in the third shop; at() throws if fewer are listed.
    std::string NoodleOrders() {
        const auto shops = engine::FromJson<N7::Entities::ShopEntity>(Answer("GET /shops")).shops;
        return "/shops/" + shops.at(2).id + "/products/301/transactions";
    }
    // Gives the call that finishes it.
    std::string OrderNoodles(int count) {
        // Only begins the order: no coins are taken and no noodles given until the returned name
        // is passed to Answer. That lets a test hold two orders open at once or let one grow old.
        const std::string begun = Answer("POST " + NoodleOrders(), OrderOf(count));
        const auto reply = engine::FromJson<N7::Entities::ShopProductTransactionCreateEntity>(begun);
        return "PUT " + NoodleOrders() + "/" + std::to_string(reply.transaction.id);
    }
    static std::string OrderOf(int count) {
        return R"({"transaction":{"purchase_count":)" + std::to_string(count) + "}}";
    }
    // Waits first, since a tap on something that is still covered or not yet there would not reach
    // it.
    void Tap(const std::string& path) {
        play.UntilReachable(path);
        play.Tap(path);
    }
    // Goes by way of home, as the header that opens the shop belongs to the running game. Without
    // a page the shop chooses its own start.
    void Open(const std::string& page = "") {
        play.OpenHome();
        HeaderManager::ShowShop(page);
    }

    SettledPlay play;
};

TEST_F(Shop, EachUnitCostsItsOwnPriceOnBothSides) {
    // The price rises with each unit: 5,000 and 10,000 for the two bought singly, then 60,000 for
    // the other three. That is 75,000 of the 100,000 coins, which leaves 25,000.
    Change([](Player& player) { player.money = 100'000; });
    Open();
    Tap("Product102");
    for (int unit = 0; unit < 2; ++unit) {
        Tap("BuyOne");
        play.Press("OK");
        play.OutwaitDoubleTap();
    }
    // The second one melts into the first.
    play.UntilCalm();
    // Taps one spot again and again until nothing covers BuyAll. A single tap might not do, as it
    // is not certain how many notices still lie on top.
    play.TapUntil(800, 100, [] { return play::IsReachable(*play::FindVisible("BuyAll")); });
    play.Expect("BuyAll/Price", "60,000");  // 15,000 + 20,000 + 25,000
    Tap("BuyAll");
    play.See("3枚購入しました");
    play.Until("Product102/SoldOut");
    EXPECT_EQ(Held(Item::Coins(0)), 25'000);
    // The client reckons its own purse after a purchase, so it is checked beside the server's.
    EXPECT_EQ(*UserManager::IData().GameCoinPoint, 25'000);
}

TEST_F(Shop, TheKeyClosesWhatLiesOnTop) {
    Open();
    Tap("Product102");
    play.UntilReachable("Popups/Close");
    play.UntilCalm();
    play.Back();
    play.UntilGone("Popups/Close");
    play.UntilReachable("Product102");
    Tap("ServiceTab");
    // Each service covers the menu entry that opened it. One press of the key has to take away the
    // service alone, or the next entry could not be reached.
    for (const char* service : {"Menu/Refill", "Menu/Capacity", "Menu/Balance"}) {
        play.UntilReachable(service);
        Tap(service);
        play.UntilCalm();
        EXPECT_FALSE(play::IsReachable(*play::FindVisible(service))) << service;
        play.Back();
    }
    play.UntilReachable("Menu/Balance");
    // With nothing left on top, the same key closes the shop itself.
    play.Back();
    play.UntilGone("ShopCanvas");
}

TEST_F(Shop, APriceInACurrencyThatNobodyKnowsHasAPicture) {
    play.server.Edit([](std::string_view kind, const std::string& reply) {
        // The comma at the end belongs to the match: without it an id such as 40 would be changed
        // as well.
        constexpr std::string_view Coins = R"("consumption_resource_id":4,)";
        return kind == "GET /shops" ? engine::Replaced(reply, Coins, R"("consumption_resource_id":777,)")
                                    : reply;
    });
    Open();
    Tap("Product102");
    for (const char* price : {"Product102/Price/Icon", "BuyOne/Price/Icon"}) {
        play.Until(price);
        EXPECT_EQ(play::FindVisible(price)->Get<engine::Image>()->sprite->name, "ui/not_found") << price;
    }
}

TEST_F(Shop, CountsOnWhenAnotherPurchaseHasReadTheListAnew) {
    Change([](Player& player) {
        player.money = 1'000'000;
        // Only item 3 is owned, once. The noodles are missing from the list, so buying them adds a
        // new entry and not just a higher count.
        player.items[ItemCategory::EnhancementItem] = {{3, 1}};
    });
    Open();
    Tap("ItemTab");
    const auto buy = [&](const std::string& product, int count) {
        Tap(product);
        for (; count > 0; --count) {
            Tap("BuyOne");
            play.Press("OK");
            play.OutwaitDoubleTap();
        }
        Tap("Popups/Close");
        play.UntilCalm();
    };
    buy("Product301", 1);  // the first of its kind
    buy("Product303", 2);
    play.Expect("Product303/Owned", "所持数：3");
    // Item 3 began at 1 and gained 2, which makes 3. If the client had gone on counting in the
    // list from before the new reading, those two would be lost here. The noodles were bought
    // once.
    for (const auto& [id, item] : *N7::Data::DataStore::EnhancementItemData())
        EXPECT_EQ(item->quantity, item->master_id == 3 ? 3 : 1);
}

TEST_F(Shop, ShowsItsWaresWhileThePossessionsAreOnTheirWay) {
    play.OpenHome();
    // Forgets the list that was read at home, so that the shop has to wait for the delayed reply.
    // In that time the product can already be reached but shows no count. The tickets fail
    // altogether, which must not hold back the wares either.
    N7::Data::DataStore::SetEnhancementItemData(nullptr);
    play.server.Break("GET /my/enhancement_items", {.delay = 5});
    play.server.Break("GET /my/auto_clear_tickets", {.status = 500});
    HeaderManager::ShowShop("");
    Tap("ItemTab");
    play.UntilReachable("Product301");
    EXPECT_FALSE(play::FindVisible("Product301/Owned"));
    play.Until("Product301/Owned");
}

TEST_F(Shop, AnOpenOfferFollowsThePurse) {
    Open();
    // Set after the shop has opened, so that the offer is built on an empty purse. The next change
    // comes while the offer is open: the warning has to go and the button has to work without
    // opening it again. The first unit costs 5,000, so 10,000 is enough.
    UserManager::IData().GameCoinPoint = 0;  // not known yet
    Tap("Product102");
    play.See("コインが足りません");
    UserManager::IData().GameCoinPoint = 10'000;
    play.Until([] { return !play::Sees("コインが足りません"); });
    Tap("BuyOne");
    play.See("購入しました");
}

TEST_F(Shop, AnOrderCountsOnceOrNotAtAll) {
    const int64_t coins = Held(Item::Coins(0)), noodles = Held(Noodles);
    // Both orders are accepted although together they ask for twelve and the stock is ten. The
    // stock is checked again when an order is finished, so the second one fails there.
    const std::string first = OrderNoodles(6), second = OrderNoodles(6);
    EXPECT_EQ(Held(Item::Coins(0)), coins);
    const std::string reply = Answer(first);
    // Finishing the same order again gives the same reply and takes nothing more. A client that
    // lost the reply can therefore repeat the call.
    EXPECT_EQ(Answer(first), reply);
    EXPECT_EQ(Answer(second), "A0120");  // only four are left

    const std::string stale = OrderNoodles(1);
    // A day later the old order belongs to a sale that is over, and it is refused with a code of
    // its own. The noodles begin at 100 coins and rise by 20, so the six cost 100 + 120 + 140 +
    // 160 + 180 + 200 = 900, and neither refused order adds to that.
    play.Later(86400);
    EXPECT_EQ(Answer(stale), "A2306");
    EXPECT_EQ(Held(Item::Coins(0)), coins - 900);
    EXPECT_EQ(Held(Noodles), noodles + 6);

    Answer(OrderNoodles(10));  // restocked
    EXPECT_EQ(Held(Noodles), noodles + 16);
    // Another day restocks the shop, so that the full box is the only reason left for a refusal.
    // It comes as soon as the order is begun, before there is anything to finish.
    play.Later(86400);
    Change([](Player& player) { player.items[Noodles.category][Noodles.id] = player.Capacity(); });
    EXPECT_EQ(Answer("POST " + NoodleOrders(), OrderOf(1)), "A0120");
}

TEST_F(Shop, TakesNoPriceTwiceWhenThePurseIsReadDuringThePurchase) {
    Open();
    Tap("Product102");
    play.UntilReachable("BuyOne");
    // The purse is read while the purchase is under way. The server books the purchase at once and
    // only its reply is late, so the header, which arrives earlier, can already have the price
    // taken off. Taking it off once more when the purchase's reply comes would leave the client
    // below the server.
    play.server.Break("GET /my/header", {.delay = 2, .times = 1});
    play.server.Break("PUT /shops/{id}/products/{id}/transactions/{id}",
                      {.delay = 4, .times = 1, .afterwards = true});
    HeaderManager::Instance()->LoadData();
    Tap("BuyOne");
    play.See("購入しました");
    play.UntilCalm();
    EXPECT_EQ(*UserManager::IData().GameCoinPoint, Held(Item::Coins(0)));
}

TEST_F(Shop, CountsNoItemTwiceWhenTheListIsReadDuringThePurchase) {
    Open();
    const int64_t before = Held(Noodles);
    Tap("ItemTab");
    Tap("Product301");
    play.UntilReachable("BuyOne");
    // The first attempt is booked but gets no answer, so the purchase stays open in the client
    // while the server already has the noodles.
    play.server.Break("PUT /shops/{id}/products/{id}/transactions/{id}",
                      {.delay = 1, .silent = true, .times = 1, .afterwards = true});
    Tap("BuyOne");
    // Waiting for the server's count makes sure that the list read next holds the new noodles.
    // Read any sooner, it would not put the double count to the test.
    play.Until([&] { return Held(Noodles) > before; });
    N7::Data::RenewKnown(N7::Data::PlayerList::EnhancementItems);
    play.See("購入しました");
    play.UntilCalm();
    EXPECT_EQ(N7::Data::DataStore::EnhancementItemData()->at(Noodles.id)->quantity, Held(Noodles));
}

TEST_F(Shop, ShowsTheTruthAfterALostReply) {
    Open();
    const int64_t coins = Held(Item::Coins(0)), noodles = Held(Noodles);
    // Transactions are numbered in turn, so an order begun here foretells the path of the client's
    // own: after one that ends in 7 comes 8. No other order may be begun in between, or the fault
    // would miss its call.
    const std::string unfinished = OrderNoodles(1);
    const size_t slash = unfinished.rfind('/') + 1;
    const std::string next =
        unfinished.substr(0, slash) + std::to_string(std::stoll(unfinished.substr(slash)) + 1);
    Tap("ItemTab");
    Tap("Product301");
    // The server books the purchase and then answers with an error: the client is told of a
    // failure though the noodles are paid for.
    play.server.Break(next, {.status = 500, .times = 1, .afterwards = true});
    Tap("BuyOne");
    play.Server(next);
    Tap("Dialogs/ok");
    play.UntilReachable("Product301");
    // The first unit cost 100 and the next costs 120, so this price shows that the list was read
    // again after the failure and not just left as it was.
    play.Expect("Product301/Price", "120");
    play.Expect("Product301/Owned", "所持数：" + std::to_string(noodles + 1));
    play.Until([&] { return *UserManager::IData().GameCoinPoint == coins - 100; });
    EXPECT_EQ(Held(Noodles), noodles + 1);
    Tap("CloseShop");
    play.UntilGone("ShopCanvas");
}

TEST_F(Shop, PaidOnlyPackagesTakeNoFreePointsAndABundleIsPaidOnce) {
    Change([](Player& player) {
        // Of the 10,300 points 300 are paid ones. Package 5 costs 500 paid points, so it is
        // refused although the sum would cover it many times over.
        player.billingPoint = 10'300;
        player.paidPoint = 300;
        // Emptied so that the one present found later is surely the one from this purchase.
        player.Part<server::Presents>() = {};
    });
    EXPECT_FALSE(Answer("POST /billing_point_shop/package/transactions",
                        R"({"transaction":{"package_shop_product_id":5}})")
                     .starts_with("{"));
    Open(N7::Scene::ScenePathList::PackageShop);
    Tap("Product3");
    play.See("x10");
    EXPECT_FALSE(play::Sees("x 1")) << "a second number of tickets";
    Tap("BuyOne");
    play.See("1個購入しました");
    play.Press("OK");
    Tap("Popups/Close");
    // The package for 20 points was taken from the free ones: 10,300 - 300 - 20 = 9,980. The paid
    // points stay whole.
    play.Expect("Free/Value", "9,980");
    Change([](Player& player) {
        ASSERT_EQ(player.Part<server::Presents>().waiting.size(), 1u);
        // The bundle arrives as one present with ten tickets in it, not as ten presents.
        EXPECT_EQ(player.Part<server::Presents>().waiting[0].Contents(),
                  (Item{ItemCategory::AutoClearTicket, 1, 10}));
    });
    for (int page = 0; page < 2; ++page) {
        Tap("Frame/Next");
        play.UntilCalm();
    }
    Tap("Product5");
    play.Until("Shortage");
    EXPECT_FALSE(play::FindVisible("BuyAll") || play::FindVisible("BuyOne"));
}

TEST_F(Shop, SundaysBonusPaysForThePaidOnlyPackage) {
    play.OpenHome();
    // Moves on to the next day whose weekday number is 0. From 3 that is four days; from 0 it is a
    // whole week, so the clock moves forward in any case.
    play.Later(86400 * (7 - server::WeekdayOf(server::GameDay(engine::Time::WallSeconds()))));
    Answer("GET /shops");
    // Switched on only now, so that the check-in below is the one that brings the 500 paid points.
    play.server.Change([](server::Game& game) { game.settings.loginBonuses = true; });
    Answer("POST /my/checkin");
    const Item paid = Item::Resource(server::PaidPointResource, 0);
    ASSERT_EQ(Held(paid), 500);
    const int64_t all = Held({ItemCategory::BillingPoint});
    // The check-in went past the client, so its purse has to be read again before the shop can
    // offer the package.
    HeaderManager::Instance()->LoadData();
    HeaderManager::ShowShop(N7::Scene::ScenePathList::PackageShop);
    play.UntilReachable("Product1");
    for (int page = 0; page < 2; ++page) {
        Tap("Frame/Next");
        play.UntilCalm();
    }
    Tap("Product5");
    Tap("BuyAll");
    play.See("1個購入しました");
    play.Until("Product5/SoldOut");
    EXPECT_EQ(Held(paid), 0);
    EXPECT_EQ(*UserManager::IData().BillingPoint, all - 500);
}

TEST_F(Shop, AFirstCharmIsThankedForThoughItsListCannotBeRead) {
    Change([](Player& player) {
        player.money = 1'000'000;
        player.accessories.clear();
    });
    Open();
    play.UntilReachable("Product102");
    // The bound of 20 pages lets a product that is nowhere to be found end in a failed test
    // instead of an endless loop.
    for (int page = 0; page < 20 && !play::IsReachable(*play::FindVisible("Product201")); ++page) {
        Tap("Frame/Next");
        play.UntilCalm();
    }
    Tap("Product201");
    // With no charm owned, the purchase leads to a reading of the list, and that fails once. The
    // thanks still have to come, and the failure is told after them.
    play.server.Break("GET /my/accessories", {.status = 500, .code = "X1", .times = 1});
    Tap("BuyOne");
    play.See("購入しました");
    play.Press("OK");
    play.UntilCalm();
    Tap("Dialogs/ok");  // the failure
    Tap("Popups/Close");
    Tap("CloseShop");
}

// Ends the game between the server's booking and its reply, then starts it again from the same
// folder. The first round loses the call before it has counted, the second one after.
TEST(KilledShop, HasPaidAndGivenOnceOrNeither) {
    for (const bool hasCounted : {false, true}) {
        const TempFolder folder;
        int32_t points = 0, capacity = 0;
        {
            // The 1 holds because this is the first transaction on a server that begins in an
            // empty folder.
            const std::string finish = "PUT /billing_point_shop/enhancement_item_capacity/transactions/1";
            SettledPlay play(1600, 1080, folder.path);
            play.OpenHome();
            points = *UserManager::IData().BillingPoint;
            capacity = *UserManager::IData().BoxCapacity;
            play.server.Break(finish, {.silent = true, .afterwards = hasCounted});
            HeaderManager::ShowShop(N7::Scene::ScenePathList::BuyBoxCapacity);
            play.Press("購入する");
            play.Server(finish);
            play.Linger(1);
            // Without a reply the client must not take the price on its own, whether the server
            // has counted or not.
            EXPECT_EQ(*UserManager::IData().BillingPoint, points);
        }
        Play play(folder.path);
        play.GoHome();
        // The new start shows what the server kept: 20 points less and 10 places more, or both as
        // they were. One without the other would be a loss for one side.
        EXPECT_EQ(*UserManager::IData().BillingPoint, points - (hasCounted ? 20 : 0));
        EXPECT_EQ(*UserManager::IData().BoxCapacity, capacity + (hasCounted ? 10 : 0));
    }
}

TEST_F(Shop, ServicesAreOfferedAtOnceAndTheBackKeyLeavesThem) {
    // The time goes with the number, as stamina grows back from that moment on. Twenty leaves room
    // for a refill.
    Change([](Player& player) { player.stamina = {20, engine::Time::WallSeconds()}; });
    Open(N7::Scene::ScenePathList::AccountingItemOnly);
    play.Press("回復する");
    play.Until("Done");
    play.Expect("Done/Number", "50");
    play.Press("OK");
    EXPECT_EQ(Held({ItemCategory::BillingPoint}), 290);
    EXPECT_EQ(*UserManager::IData().BillingPoint, 290);
    // Now that the stamina is full, the server refuses a second refill as soon as it is asked for.
    EXPECT_EQ(Answer("POST /billing_point_shop/stamina_recovery/transactions"), "A0120");
    Tap("ItemTab");  // shut during a battle
    play.Until("Menu/Refill");
    // One press leaves both the service and the shop around it, and home can be used again.
    play.Back();
    play.UntilGone("ShopCanvas");
    play.UntilGone("ServiceCanvas");
    play.UntilReachable("Doors/Story");
}

TEST_F(Shop, AServiceBeyondThePurseCannotBePressed) {
    // Five points are fewer than the 20 that the larger box costs. The button is gone then, not
    // just greyed.
    Change([](Player& player) { player.billingPoint = 5; });
    Open(N7::Scene::ScenePathList::BuyBoxCapacity);
    play.Until("Ask/Shortage");
    play.Expect("Ask/Points/Value", "5個");
    EXPECT_FALSE(play::FindVisible("Ask/Buy"));
}

TEST_F(Shop, AProductBeyondThePurseSaysWhatIsMissing) {
    // One coin short of the 5,000 for the first unit.
    Change([](Player& player) { player.money = 4'999; });
    Open();
    Tap("Product102");
    play.See("コインが足りません");
}

TEST_F(Shop, KnowsOfTicketsThatCameBetweenTwoVisits) {
    Open();
    play.UntilReachable("ItemTab");
    Tap("CloseShop");
    play.UntilGone("ShopCanvas");
    // The tickets come while the shop is closed and the client hears nothing of them, so only a
    // fresh reading on the second visit can find the 77.
    Change([](Player& player) { player.items[ItemCategory::AutoClearTicket][1] = 77; });
    HeaderManager::ShowShop("");
    play.UntilReachable("ItemTab");
    EXPECT_EQ(N7::Data::DataStore::AutoClearTicketData()->at(1)->quantity, 77);
}

TEST_F(Shop, BeginsAnewWhenTheSaleIsOverAndTakesMissingShopsAsEmpty) {
    Open();
    Tap("Product102");
    play.server.Break("", {.status = 400, .code = "A2306", .message = "おしまい", .times = 1});
    Tap("BuyOne");
    play.See("おしまい");
    // Set before the message is confirmed, because OK makes the shop read its list anew. The fault
    // has no limit on its times, so later readings find no shops either; the packages do not
    // depend on that list.
    play.server.Break("GET /shops", {.reply = R"({"shops":[]})"});
    play.Press("OK");
    play.UntilGone("Product102");
    Tap("PackageTab");
    play.Until("Product2");
    play.See("Rank 30まで");
}

}  // namespace

TEST_F(Shop, TheKeepersThankOneAtATime) {
    play.OpenHome();
    int ended = 0;
    // Counts the voices that were played to their end. The second call comes while the first may
    // still be speaking; ten seconds are left for both, and one end shows that the other was not
    // started.
    N7::Config::SoundConfig::SetEventCallback([&](const std::string& event) {
        ended += event.starts_with("VOICE/buy_shop") && event.ends_with("/end");
    });
    N7::Sound::SoundUtil::PlayShopThanksRandom();
    play.Wait(1);
    N7::Sound::SoundUtil::PlayShopThanksRandom();
    play.Linger(10);
    // The callback refers to a local of this test and must not outlive it.
    N7::Config::SoundConfig::SetEventCallback({});
    EXPECT_EQ(ended, 1);
}
