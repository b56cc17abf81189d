/*
 * Plays through the exchange booth against a test server: a balance is set, the booth is opened by
 * its door, a product is chosen and traded, and then the screen, the server's records and the
 * client's cache are compared. One SettledPlay drives both the taps and the server. Holdings are
 * changed on the server before the booth opens, so that the client loads them on its way in, while
 * failures are scripted afterwards, so that they strike one chosen request. The last test sends
 * its orders without the dialog.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "data/api/Ask.h"
#include "data/api/PlayerLists.h"
#include "data/player/DataStore.h"
#include "engine/base/Time.h"
#include "engine/draw/CanvasGroup.h"
#include "engine/draw/Screen.h"
#include "features/exchange/BonusCardsDialog.h"
#include "features/exchange/ExchangeBoothDialog.h"
#include "features/exchange/ExchangeBoothView.h"
#include "play/Holdings.h"
#include "play/Sight.h"
#include "server/Items.h"
#include "tests/play/Home.h"
#include "ui/dialogs/Dialog.h"
#include "ui/dialogs/ModalCreatorTemplatesName.h"

using namespace N7::ExchangeBooth;
using server::ItemCategory;

namespace {

const server::Item points{ItemCategory::ExchangePoint}, noodles{ItemCategory::EnhancementItem, 3};
constexpr int64_t HerbsCharm = 16;

class Exchange : public testing::Test {
protected:
    void OpenWith(int64_t balance) {
        play.server.Change([&](server::Game& game) { game.players.begin()->second.exchangePoint = balance; });
        play.OpenHome();
        play.Tap("Doors/Exchange");
        play.See("焼きたてをどうぞ");
        play.UntilCalm();
    }
    // Reads the server's books and not the client's cache, so a test can tell a trade that was
    // booked from one that is merely shown.
    int64_t Held(const server::Item& item) {
        int64_t held = 0;
        play.server.Change(
            [&](server::Game& game) { held = server::Held(game.players.begin()->second, item); });
        return held;
    }
    // Rows are sorted by DataIndex through the map, because the order of the child nodes need not
    // be the order of the list. Two rows with the same index would leave one name.
    static std::vector<std::string> Names() {
        std::map<int, std::string> byPlace;
        for (const auto* row : play::FindVisible("Booth/List")->GetAllInChildren<ExchangeItemNode>())
            byPlace[row->DataIndex()] = row->productNameText->text;
        std::vector<std::string> names;
        for (const auto& [place, name] : byPlace)
            names.push_back(name);
        return names;
    }
    // The reference belongs to the dialog on screen, so its fields have to be read before the
    // dialog closes.
    ExchangeBoothDialog& Choose(const std::string& name) {
        play.Press(name);
        play.Until("ExchangeBoothDialog");
        play.UntilCalm();
        return *play::FindVisible("ExchangeBoothDialog")->Get<ExchangeBoothDialog>();
    }

    SettledPlay play;
};

}  // namespace

TEST_F(Exchange, ADialogThatIsClosingTakesNoMoreTaps) {
    OpenWith(1000);
    Choose("朝つゆの薬草");
    // The spot is measured while the dialog still stands, and there is no wait between cancel and
    // the next tap, so that tap lands during the closing. MiddleOf and Tap count y from opposite
    // edges, hence the subtraction from the screen height.
    const auto detail = play::MiddleOf(*play::FindVisible("ExchangeBoothDialog/Detail"));
    play.Tap("ExchangeBoothDialog/cancel");
    play.Tap(detail.x, engine::Screen::Size().y - detail.y);
    play.UntilCalm();
    EXPECT_FALSE(play::FindVisible("Dialogs/Shade"));
    // Choosing the row again shows that the ignored tap has not left the booth blocked.
    Choose("朝つゆの薬草");
}

// The herb costs 300, so one leaves 700 of 1000. The balance would pay for three, yet Max stops at
// two and leaves 400, which shows that the stock sets the limit here.
TEST_F(Exchange, StockLimitsTheQuantityAndWhatIsSoldOutComesLast) {
    OpenWith(1000);
    auto& dialog = Choose("朝つゆの薬草");
    EXPECT_EQ(dialog._AfterTxt->text, "700");
    play.Tap("ExchangeBoothDialog/Max");
    EXPECT_EQ(dialog._AfterTxt->text, "400");
    EXPECT_FALSE(dialog.plusBtn->interactable);
    play.Press("交換する");
    play.See("× 2");
    play.Run("tap ReceiveItemDialog/ok");
    play.UntilGone("ReceiveItemDialog");
    play.See("400");
    play.UntilCalm();
    EXPECT_EQ(Held(points), 400);
    EXPECT_EQ(Names().back(), "朝つゆの薬草");
}

// Another item fills the box up to one free place. The trade brings two noodles, so one is taken
// and the other goes to the present box. Assigning the whole category also removes noodles held
// before, which makes the final count exactly 1.
TEST_F(Exchange, WhatAFullBoxDoesNotTakeIsSaidToWait) {
    play.server.Change([](server::Game& game) {
        server::Player& player = game.players.begin()->second;
        player.items[ItemCategory::EnhancementItem] = {{1, player.Capacity() - 1}};
    });
    OpenWith(1000);
    Choose("天ぷら旅めん");
    play.Press("交換する");
    play.See("持ちきれない分は、プレゼントボックスに届けました。");
    EXPECT_EQ(Held(noodles), 1);
}

TEST_F(Exchange, TheKeyClosesTheFilterAndTheDoorTheWholeExchange) {
    OpenWith(0);
    play.Tap("Booth/Filter");
    play.UntilReachable("Buttons/Apply");
    play.Back();
    play.UntilGone("Buttons/Apply");
    play.UntilCalm();
    play.Tap("Booth/Filter");
    play.UntilReachable("Buttons/Apply");
    play.Tap("Doors/Home");
    play.UntilGone("Booth/List");
}

TEST_F(Exchange, TheListStaysWhereItWasScrolled) {
    OpenWith(1000);
    // The reference is taken before the trade and read after it, so the test also relies on the
    // view keeping the same scroll area when the booth is refreshed.
    const auto& list = *engine::Find<ExchangeBoothView>()->scrollView->scrollRect;
    engine::Find<ExchangeBoothView>()->scrollView->JumpToY(300, false);
    Choose("しるべの芽");
    play.Press("交換する");
    play.Run("tap ReceiveItemDialog/ok");
    play.UntilGone("ReceiveItemDialog");
    play.UntilCalm();
    EXPECT_NEAR(list.Scrolled().y, 300, 1);
    // Another tab starts at the top; the kept position belongs to the return from a trade.
    play.Tap("Tabs/Seeds");
    play.UntilCalm();
    EXPECT_NEAR(list.Scrolled().y, 0, 1);
}

TEST_F(Exchange, TooSmallABalanceExchangesNothing) {
    OpenWith(250);
    auto& dialog = Choose("朝つゆの薬草");
    // 250 less the price of 300: the dialog shows the shortfall as a negative number and blocks
    // the button.
    EXPECT_EQ(dialog._AfterTxt->text, "-50");
    EXPECT_FALSE(dialog.exchangeButton->interactable);
}

TEST_F(Exchange, ALostReplyCountsOnceAndAllScreensKnowIt) {
    OpenWith(1000);
    // The cache is filled before the trade, so that the last check compares an updated cache and
    // not one loaded fresh afterwards.
    RunOn(N7::Data::Have(N7::Data::PlayerList::EnhancementItems));
    play.UntilCalm();
    const int64_t before = Held(noodles);
    Choose("天ぷら旅めん");
    // The order is booked although its reply is an error, and the error comes once, so a repeat
    // gets through. One booking costs 60 and brings two noodles; a double one would leave 880 and
    // four more noodles.
    play.server.Break("POST /exchange_booths/101/exchange_item/105/exchange",
                      {.status = 500, .times = 1, .afterwards = true});
    play.Press("交換する");
    play.UntilGone("ExchangeBoothDialog");
    play.See("940");
    EXPECT_EQ(Held(points), 940);
    EXPECT_EQ(Held(noodles), before + 2);
    play.UntilCalm();
    EXPECT_EQ(N7::Data::DataStore::SumEnhancementItem(), before + 2);
}

TEST_F(Exchange, TheBoothShowsAnExchangeEvenWhenItCannotBeLoadedAgain) {
    OpenWith(1000);
    Choose("朝つゆの薬草");
    play.Tap("ExchangeBoothDialog/Max");
    // Set after the booth has opened, so it hits the reload that follows the trade. The count of
    // 400 and the sold-out row at the end must then come from what the client already knows.
    play.server.Break("GET /exchange_booths", {.status = 500, .times = 1});
    play.Press("交換する");
    play.Run("tap ReceiveItemDialog/ok");
    play.UntilGone("ReceiveItemDialog");
    play.UntilCalm();
    play.Run("expect Head/A/Count 400");
    EXPECT_EQ(Names().back(), "朝つゆの薬草");
}

TEST_F(Exchange, TheQuestionStepsAsideForTheDetailsOfACard) {
    OpenWith(2000);
    // Kept as a Ref and not as a plain reference, because the test later asks whether the sheet
    // still exists after the back key.
    const engine::Ref<engine::CanvasGroup> sheet =
        Choose("焼きたてをどうぞ").node->Get<engine::CanvasGroup>();
    play.Press("カード詳細を見る");
    play.UntilCalm();
    EXPECT_EQ(sheet->alpha, 0);
    play.Run("key back");
    play.UntilCalm();
    ASSERT_TRUE(sheet) << "the key closes only the dialog on top";
    EXPECT_EQ(sheet->alpha, 1);
    play.Press("交換する");
    play.Until("ReceiveItemDialog");
    // The card costs 1500 of the 2000 points, so the question still works after it was hidden and
    // shown again.
    EXPECT_EQ(Held(points), 500);
}

TEST_F(Exchange, DetailsCountTheCopiesThatThePlayerHas) {
    play.server.Change([](server::Game& game) {
        auto call = server::Call::For(game, game.players.begin()->second);
        for (auto& [id, card] : call.player->cards)
            card.potential = 4;
        server::Give(call, {ItemCategory::Accessory, HerbsCharm, 3});
    });
    OpenWith(2000);
    Choose("朝つゆの薬草");
    play.Press("お守り詳細");
    play.See("2/1");
    play.UntilCalm();
    // The first key closes the charm's details, the second the exchange dialog beneath them.
    play.Back();
    play.UntilCalm();
    play.Back();
    play.UntilCalm();
    play.Tap("Tabs/Seeds");
    play.UntilCalm();
    Choose("千の灯、ひとつの道");
    play.Press("カード詳細を見る");
    play.Press("進化");
    play.See("4/5");
}

TEST_F(Exchange, CountsAnOwnCardAsSoonAsThePlayersCardsHaveCome) {
    OpenWith(0);
    // Dropping the cached cards makes the number owned unknown, which must not be shown as zero.
    N7::Data::DataStore::SetCardData(nullptr);
    play.Tap("Tabs/Seeds");
    play.UntilCalm();
    EXPECT_FALSE(play::Sees("所持数：0")) << "nobody knows yet";
    // The delayed reply arrives while the list is already open, so the count has to appear without
    // another tap on the tab.
    play.server.Break("GET /my/cards", {.delay = 2, .times = 1});
    RunOn(N7::Data::Renew(N7::Data::PlayerList::Cards));
    play.See("所持数：1");
}

TEST_F(Exchange, AFurtherCopyOfACardIsListedWithItsHigherBonus) {
    play.server.Change([](server::Game& game) {
        auto call = server::Call::For(game, game.players.begin()->second);
        server::Give(call, {{ItemCategory::Card, 300080, 3}, {ItemCategory::EvolutionItem, SeedItemId, 30}});
    });
    OpenWith(0);
    // Goes to the event tab by itself, since the caller may stand on another one, and closes the
    // dialog again so that it can be called repeatedly.
    const auto seesInBonusList = [&](const std::string& rate) {
        play.Tap("Tabs/Event1");
        play.UntilCalm();
        play.Tap("Booth/Detail");
        play.See(rate);
        play.Run("tap EventBonusCardsDetailDialog/cancel");
        play.UntilGone("EventBonusCardsDetailDialog");
        play.UntilCalm();
    };
    seesInBonusList("+40%");
    play.Tap("Tabs/Seeds");
    play.UntilCalm();
    Choose("紫門 イスミ");
    play.Press("交換する");
    play.Run("tap ReceiveItemDialog/ok");
    play.UntilGone("ReceiveItemDialog");
    play.UntilCalm();
    // The one copy traded in between lifts the rate from 40% to 50%, so the bonus list must not
    // keep its earlier figures.
    seesInBonusList("+50%");
}

TEST_F(Exchange, RerunsAndCollaborationsHaveTheirOwnHelp) {
    OpenWith(0);
    // Each entry pairs the member function that prepares the dialog with the name of the help page
    // expected from it; the event's own picture must stay hidden for both.
    for (const auto& [prepare, page] : {std::pair(&EventBonusCardsDetailDialog::SetPlayback, "Playback"),
                                        std::pair(&EventBonusCardsDetailDialog::SetCollab, "Collab")}) {
        Dialog<EventBonusCardsDetailDialog>(
            ModalCreatorTemplatesName::EventBonusCardsDetailDialog,
            [prepare](EventBonusCardsDetailDialog& dialog) { (dialog.*prepare)(); });
        play.Run("tap EventBonusCardsDetailDialog/About");
        play.Until(std::string(page) + "/Picture");
        EXPECT_FALSE(play::FindVisible("EventBonusCardsDetailDialog/Event/Picture"));
        play.Run("tap EventBonusCardsDetailDialog/cancel");
        play.UntilGone("EventBonusCardsDetailDialog");
    }
}

TEST_F(Exchange, TheFilterListsKindByKindAndFallsBackToAll) {
    OpenWith(0);
    const auto all = Names();
    // Toggles one choice and applies it. Choices last from one opening of the filter to the next,
    // so a second flip of the same choice takes it back.
    const auto flip = [&](const std::string& choice) {
        play.Tap("Booth/Filter");
        play.Run("tap Choices/" + choice);
        play.Run("tap Buttons/Apply");
        play.UntilCalm();
    };
    flip("EventItemA");
    play.See("条件に合うものがありません");
    // EventItemA is still chosen here. It matches nothing, so the three rows show that choices add
    // up and do not narrow each other.
    flip("Card");
    EXPECT_THAT(Names(), testing::ElementsAre(all.front(), "星うつしのしずく", "朝つゆの薬草"));
    flip("Card");
    flip("EventItemA");
    EXPECT_EQ(Names(), all);
}

TEST_F(Exchange, AfterATradeOfEachKindOtherScreensKnowWhatThePlayerHas) {
    play.server.Change([](server::Game& game) {
        auto call = server::Call::For(game, game.players.begin()->second);
        server::Give(call, {{ItemCategory::EvolutionItem, SeedItemId, 500},
                            {ItemCategory::EventItem, 901, 500},
                            {ItemCategory::EventItem, 902, 500},
                            {ItemCategory::EventItem, 903, 500}});
    });
    OpenWith(10'000);
    using enum N7::Data::PlayerList;
    RunOn(N7::Data::Have(Cards, Accessories, EnhancementItems, EvolutionItems, StaminaItems, AutoClearTickets,
                         ClubWorkingOrders));
    play.UntilCalm();
    // Copies the player out of the server and lists where the client's cache departs from it; an
    // empty string means that both agree.
    const auto differences = [&] {
        server::Player player;
        play.server.Change([&](server::Game& game) { player = game.players.begin()->second; });
        return play::CacheDifferences(player, engine::Time::WallSeconds());
    };
    // Without agreement at the start, a later difference could not be blamed on a trade.
    ASSERT_EQ(differences(), "");
    const auto& view = *engine::Find<ExchangeBoothView>();
    for (const char* tab : {"Points", "Seeds", "Event1"}) {
        play.Tap(std::string("Tabs/") + tab);
        play.UntilCalm();
        std::set<ItemCategory> traded;
        // A copy, because a trade makes the view load its booths again while this loop still walks
        // through the products.
        const ExchangeBooth booth = *view.CurrentBooth();
        for (const auto& [id, product] : booth.exchange.products) {
            // insert reports false for a category that was already traded on this tab, so one
            // product of each kind is enough.
            if (!traded.insert(product.item_category).second)
                continue;
            // Calls the view's handler directly, so the product's row need not be scrolled into
            // sight.
            view.onChosen({product, booth.CurrencyOf(product)});
            play.Press("交換する");
            play.Run("tap ReceiveItemDialog/ok");
            play.UntilGone("ReceiveItemDialog");
            play.UntilCalm();
            EXPECT_EQ(differences(), "") << "after the trade " << id;
        }
    }
}

TEST_F(Exchange, TheServerCountsARepeatedOrderOnceAndRefusesWhatCannotBe) {
    OpenWith(1000);
    // The routine writes to locals through references, so the wait for a value also keeps them
    // alive until the reply is in.
    const auto accepts = [&](ExchangeItemUpdateEntity::Request order) {
        std::optional<bool> accepted;
        const auto send = [&]() -> engine::Routine {
            const auto outcome = co_await AskPost<ExchangeItemUpdateEntity>(order).Try();
            accepted = static_cast<bool>(outcome);
        };
        RunOn(send());
        play.Until([&] { return accepted.has_value(); });
        return accepted.value();
    };
    EXPECT_TRUE(accepts({101, 103, 1, 0}));
    EXPECT_TRUE(accepts({101, 103, 1, 0})) << "repeated";
    // The last number is how many the sender believes were already taken. One of two is gone, so
    // two more exceed the stock; in the next order, 5 does not match the server's count.
    EXPECT_FALSE(accepts({101, 103, 2, 1})) << "beyond the stock";
    EXPECT_FALSE(accepts({101, 105, 1, 5})) << "stale";
    EXPECT_FALSE(accepts({101, 101, 1, 0})) << "too dear";
    EXPECT_FALSE(accepts({102, 105, 1, 0})) << "another booth's";
    EXPECT_FALSE(accepts({101, 105, -1, 0}));
    // 1000 less a single 300: the repeated order was accepted but not charged again, and the
    // refused ones cost nothing.
    EXPECT_EQ(Held(points), 700);
}
