/*
 * Plays the draw screens against a test server: paging through products, paying, watching the
 * show, reading the result, and what happens when replies fail, come late in the day or hold
 * unknown things. A test usually sets the purse on the server through Open, which ends on the
 * first product's page, then turns to a page, presses and confirms, and lets TapThroughShow lead
 * to the result. Server state is read through Change and the client's through its data stores, so
 * many tests compare the two. Replies are replaced with Break, which has to come before the step
 * that sends the request.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "data/master/CardTables.h"
#include "data/master/MasterDataStore.h"
#include "data/player/DataStore.h"
#include "data/player/UserManager.h"
#include "engine/base/Time.h"
#include "engine/scene/World.h"
#include "features/common/cutscenes/CardAutoCombineController.h"
#include "features/gacha/show/GachaAnimationController.h"
#include "features/gacha/top/ContainerManager.h"
#include "play/Holdings.h"
#include "play/Sight.h"
#include "screens/BackKeyManager.h"
#include "server/Calendar.h"
#include "server/Items.h"
#include "tests/play/Home.h"
#include "ui/bars/HeaderManager.h"

using namespace N7::Gacha;

namespace {

class Gacha : public testing::Test {
protected:
    // Empties the purse before giving, so that later checks can count from exactly what a test
    // hands over. The server is changed before the client goes home and reads it.
    void Open(const std::vector<server::Item>& possessions) {
        play.server.Change([&](server::Game& game) {
            auto call = server::Call::For(game, game.players.begin()->second);
            call.player->billingPoint = 0;
            server::Give(call, possessions);
        });
        play.OpenHome();
        play.Tap("Doors/Gacha");
        play.Scene("GachaScene");
        play.See("夜祭りガチャ");
        play.UntilCalm();
    }
    // Waits for rest after each tap, so that the next one meets a page that has stopped.
    void Turn(int pages) {
        for (int i = 0; i < pages; ++i) {
            play.Tap("Pages/Next");
            play.UntilCalm();
        }
    }
    // Asks the server's player and not the client's copy, which may lag behind or be wrong after a
    // failed reply.
    int64_t Points() {
        int64_t points = 0;
        play.server.Change([&](server::Game& game) { points = game.players.begin()->second.billingPoint; });
        return points;
    }
    // Taps until the result panel exists, since the number of taps depends on what was drawn.
    // Needs a draw that has been confirmed and is not skipping its show.
    void TapThroughShow() {
        play.Scene("GachaAnimation");
        play.TapUntil(
            800, 150, [] { return play::FindAny("Sliding/Result") != nullptr; }, 100);
        play.Scene("GachaResult");
    }
    // Looks the window up anew at each call, as a scene change or a return from the result makes
    // another one. The draw scene has to be open, because the found node is used without a check.
    static Top::ContainerManager& Pages() {
        return *play::FindAny("Sliding/Window")->Get<Top::ContainerManager>();
    }
    static server::Item Drops(int count) { return server::Item::Resource(1, count); }

    SettledPlay play;
};

}  // namespace

TEST_F(Gacha, TenAreDrawnShownAndListed) {
    Open({Drops(3000)});
    play.Press("10回ひく");
    play.Press("はい");
    TapThroughShow();
    play.See("x 10");
    // Ten draws cost 1000 of the 3000 drops. Server and client are both asked, since the client
    // could show the old sum after the server has taken the money.
    EXPECT_EQ(Points(), 2000);
    EXPECT_EQ(*UserManager::IData().BillingPoint, 2000);
    // The thumbnails can be tapped once the combining of duplicates has played out.
    play.TapUntil(800, 150, [] { return !CardAutoCombineController::HasAnimation(); });
    play.Tap("Prizes/Thumbnail");
    play.Until("CardDetailView");
    play.Press("閉じる");
    play.UntilGone("CardDetailView");

    HeaderManager::ShowShop("");
    play.UntilReachable("CloseShop");
    play.Back();
    // The shop must be gone before the second back press, or that press could go to the shop
    // instead of the result.
    play.UntilGone("ShopCanvas");
    play.Back();  // leads nowhere from a result
    // Gives a back press that did lead somewhere the time to show it, before the title's own
    // button is used.
    play.Linger(1);
    play.Tap("Title/Back");
    play.Scene("GachaScene");
    play.See("残り90回");
}

TEST_F(Gacha, TheDoorLeadsFromAResultToTheDrawsAndTheKeyFromThereHome) {
    Open({Drops(3000)});
    // Nobody has told the client of this charm, as of those that duplicates bring.
    play.server.Change([](server::Game& game) {
        auto call = server::Call::For(game, game.players.begin()->second);
        call.player->accessories.clear();
        server::Give(call, server::Item{server::ItemCategory::Accessory, 5});
    });
    play.Press("10回ひく");
    play.Press("はい");
    TapThroughShow();
    play.TapUntil(800, 150, [] { return !CardAutoCombineController::HasAnimation(); });
    // Charm 5 was put on the server behind the client's back, so the client can know it only by
    // having fetched its charms again after the draw.
    EXPECT_TRUE(std::ranges::any_of(*N7::Data::DataStore::AccessoryData(),
                                    [](const auto& charm) { return charm.second->master_id == 5; }));
    play.Tap("Doors/Gacha");
    play.Scene("GachaScene");
    play.UntilCalm();
    // The way back from here goes home and not to the result that the door was tapped on.
    play.Back();
    play.Scene("HomeScene");
}

TEST_F(Gacha, AnEndedTermLeadsToTheSameProduct) {
    Open({Drops(3000)});
    const int64_t shown = Pages().GachaId();
    // Ends the term on all pages, hidden ones too, because one product can stand on several of
    // them. The change is made in the client alone: the server still sells the product, so the
    // reload after OK brings it back.
    for (const auto* page : Pages().node->GetAllInChildren<Top::BaseContainer>(true))
        const_cast<GachaProductData&>(page->Product()).end_at = 1;
    play.Press("10回ひく");
    play.See("ガチャの内容が新しくなりました");
    play.Press("OK");
    play.UntilCalm();
    EXPECT_EQ(Pages().GachaId(), shown);
    // The first press spent itself on the notice. This one has to reach the confirmation and start
    // a transaction for the product that was on show before.
    play.Press("10回ひく");
    play.Press("はい");
    play.Server("POST /gachas/4/lineups/42/transactions");
}

// The parameter: seconds by which the server's clock is ahead of the device's.
class GachaAtFour : public Gacha, public testing::WithParamInterface<int> {};
// Equal clocks, then a server 80 seconds ahead and one 80 seconds behind. The day has to turn by
// the server's clock in all three cases.
INSTANTIATE_TEST_SUITE_P(Clocks, GachaAtFour, testing::Values(0, 80, -80));

TEST_P(GachaAtFour, TheNewDaysFreeDrawIsNotPaid) {
    // The parameter is in seconds and this offset in milliseconds, so 80 becomes 80000.
    play.serverAhead = GetParam() * 1000;
    Open({Drops(3000)});
    Turn(1);
    // Stops at product 1, whose free draw is used up first. The loop relies on that product being
    // among the pages.
    while (Pages().GachaId() != 1)
        Turn(1);
    play.Press("いまひける！");
    play.Press("はい");
    TapThroughShow();
    play.Press("ガチャへ戻る");
    play.Scene("GachaScene");
    play.UntilCalm();
    // Server time, reckoned from the device's clock and the offset. If the device is 90 seconds
    // before four and the server 80 ahead, the server is 10 seconds before it and the wait is 15.
    // The server then stands 5 seconds past four while the device still has 75 to go.
    const int64_t now = engine::Time::WallSeconds() + GetParam();
    const int64_t four = server::StartOfGameDay(server::GameDay(now) + 1);
    play.Later(static_cast<double>(four + 5 - now));
    // The page was loaded before the day turned, so its button still bears the paid draw. Pressing
    // it has to bring the notice and a fresh page, not a payment.
    play.Tap(617, 843);  // costs 100 now
    play.See("ガチャの内容が新しくなりました");
    play.Press("OK");
    play.UntilCalm();
    play.Press("いまひける！");
    play.Press("はい");
    // Transaction 2, since the free draw before four was the first. The purse still holds all
    // 3000, so neither was paid.
    play.Server("PUT /gachas/1/lineups/16/transactions/2");
    EXPECT_EQ(Points(), 3000);
}

TEST_F(Gacha, ASelectDrawWaitsForTheChoice) {
    Open({Drops(100)});
    Turn(2);
    // No cards have been chosen yet, so the press gets a request to choose instead of a
    // confirmation.
    play.Press("1回ひく");
    play.See("先にカードを選んでください");
    play.Tap("GenericMsgBoxOk/ok");
    play.Press("カードを選ぶ");
    play.Scene("SelectGachaScene");
    play.UntilCalm();
    play.Tap(160, 340);
    play.Tap(366, 340);
    // The shop and the filter panel are opened over an unfinished choice. Each back press may
    // close what lies on top, but must leave both the scene and the two chosen cards, which the
    // decision below still needs.
    HeaderManager::ShowShop("");
    play.UntilReachable("CloseShop");
    play.Back();  // closes the shop only
    play.UntilGone("ShopCanvas");
    play.Press("絞り込み");
    play.UntilCalm();
    play.Back();  // closes the panel only
    play.UntilCalm();
    play.Press("決定");
    play.See("変更できません");
    play.Tap("SelectGachaDialog/ok");
    play.Scene("GachaScene");
    play.See("選んだカードを見る・変える");
    // The choice can still be altered until the first draw, so the warning that it becomes final
    // comes once more here, ahead of the usual confirmation.
    play.Press("1回ひく");
    play.See("変更できません");
    play.Tap("SelectGachaDialog/ok");
    play.Press("はい");
    TapThroughShow();
    EXPECT_EQ(Points(), 0);
}

TEST_F(Gacha, FriendDrawsSkipTheShowWhenAsked) {
    Open({server::Item::Resource(3, 2000)});
    Turn(3);
    // Set when the page is already open, so a screen that read the setting while it was built
    // would still play the show.
    UserManager::Cache().SkipFriendGacha = true;
    play.Press("10回ひく");
    play.Press("はい");
    play.Scene("GachaResult", 3);
    play.See("お守り x");
}

TEST_F(Gacha, AShortDragReturnsAndALongerOneWrapsAroundToTheFortunesTickets) {
    Open({{server::ItemCategory::GachaTicket, 1052, 3}});
    const auto* pages = play::FindAny("Sliding/Window")->Get<Top::ContainerManager>();
    // A drag of 100 falls back to product 4, the first page. One of 300 to the right goes to the
    // page before it, which from the first page is the last, product 2.
    play.Drag(700, 400, 800, 400, 0.3);
    play.UntilCalm();
    EXPECT_EQ(pages->GachaId(), 4);
    play.Drag(700, 400, 1000, 400, 0.3);
    play.UntilCalm();
    EXPECT_EQ(pages->GachaId(), 2);
    EXPECT_FALSE(play::FindVisible("PlayButton(Clone)/TicketOnly"))
        << "no days are counted: the tickets keep";
    play.Press("札でひく");
    play.See("おみくじ札");
    play.Press("つかう");
    play.Press("はい");
    TapThroughShow();
}

TEST_F(Gacha, EachOfSeveralQuickSwipesTurnsAPage) {
    Open({});
    const int first = *Pages().pageScroll->CurrentPage();
    // Counted by the tabs, as there can be more pages than products. Starting from page 0 with
    // four tabs, the six swipes have to give 1, 2, 3, 0, 1 and 2.
    const int count = static_cast<int>(Pages().node->Child("Pages/Tabs")->Children().size());
    int turned = 0;
    for (const double frame : {1.0 / 60, 1.0 / 30})
        for (const double pause : {0.05, 0.15, 0.3}) {
            play.frame = frame;
            play.Drag(1000, 250, 700, 250, 0.15);
            // Deliberately no wait for rest: the next swipe may meet a page that is still moving,
            // and the page number must already have counted the last one.
            play.Wait(pause);
            EXPECT_EQ(*Pages().pageScroll->CurrentPage(), (first + ++turned) % count)
                << frame << " " << pause;
        }
}

TEST_F(Gacha, TheRatesAreOnShow) {
    Open({});
    Turn(1);
    play.See("無料で1回");
    play.Press("ガチャ詳細");
    play.See("74.000%");
}

TEST_F(Gacha, TwoProductsMakeFourPagesAndTwoTabs) {
    GachaEntity two;
    for (const int id : {4, 1})
        two.gachas.push_back({.id = id, .name = "夜祭りガチャ", .banner_id = id});
    // Replaces one reply, the one that the screen asks for on opening.
    play.server.Break("GET /gachas", {.times = 1, .reply = engine::ToJson(two)});
    Open({});
    const auto* window = play::FindAny("Sliding/Window");
    // Two products fill four pages, while the tabs count the products themselves. Three turns from
    // product 4 pass 1 and 4 again and end on 1.
    EXPECT_EQ(window->GetAllInChildren<Top::BaseContainer>(true).size(), 4u);
    EXPECT_EQ(window->Child("Pages/Tabs")->Children().size(), 2u);
    Turn(3);
    EXPECT_EQ(window->Get<Top::ContainerManager>()->GachaId(), 1);
}

TEST_F(Gacha, ADrawWhoseReplyFailsIsPaidOnceAndItsCardsAreFound) {
    Open({Drops(3000)});
    const size_t cardsBefore = N7::Data::DataStore::CardData()->size();
    const std::string begin = "POST /gachas/4/lineups/42/transactions";
    const std::string finish = "PUT /gachas/4/lineups/42/transactions/1";
    // The server carries the draw out and then answers 500, so the cards are bought although the
    // client is told of a failure.
    play.server.Break(finish, {.status = 500, .times = 1, .afterwards = true});
    play.Press("10回ひく");
    play.Press("はい");
    play.Server(finish);
    play.See("残り90回");
    // The client has to fetch cards and purse again by itself. They may arrive separately, so each
    // is waited for.
    play.Until([&] { return N7::Data::DataStore::CardData()->size() > cardsBefore; });
    play.Until([] { return *UserManager::IData().BillingPoint == 2000; });
    EXPECT_EQ(Points(), 2000);
    // Starting a second transaction would have charged another 1000.
    EXPECT_EQ(play.server.Count(begin), 1);
}

TEST_F(Gacha, ADrawOfDuplicatesOnlyLeavesTheCardsThatTheServerHas) {
    // The tables are needed here before the client starts, because the list of possessions is made
    // from them.
    N7::Data::MasterDataStore::Init(false);
    std::vector<server::Item> everything = {Drops(3000)};
    // Takes the first form of each card and leaves out the evolved ones. With all of these owned,
    // a draw can bring duplicates only.
    for (const auto& card : N7::Data::MasterDataStore::AllCards())
        if (card->id == card->base_card_id)
            everything.push_back({server::ItemCategory::Card, card->id});
    Open(everything);
    const size_t cards = N7::Data::DataStore::CardData()->size();
    play.Press("10回ひく");
    play.Press("はい");
    TapThroughShow();
    play.UntilCalm();
    server::Player player;
    play.server.Change([&](server::Game& game) { player = game.players.begin()->second; });
    // The number of cards must not have grown, and the client's cache must agree with the server's
    // player, so no duplicate may linger there as a card of its own.
    EXPECT_EQ(player.cards.size(), cards);
    EXPECT_EQ(play::CacheDifferences(player, engine::Time::WallSeconds()), "");
}

TEST_F(Gacha, WhatIsNewerThanTheTablesIsLeftOutOfTheShow) {
    Open({Drops(3000)});
    // Two of the three prizes, a card and a charm, have a number that the tables lack. The result
    // must count the one that is left, hence the 1 below.
    play.server.Break("PUT /gachas/4/lineups/42/transactions/1", {.reply = R"({"gacha_results": {
        "items": [{"id": 901, "master_id": 99999999, "item_category_id": 1, "is_new": true},
                  {"id": 903, "master_id": 99999999, "item_category_id": 2, "is_new": true},
                  {"id": 902, "master_id": 100020, "item_category_id": 1, "is_new": true}],
        "update_cards": [{"id": 901, "master_id": 99999999}, {"id": 902, "master_id": 100020}]}})"});
    play.Press("10回ひく");
    play.Press("はい");
    TapThroughShow();
    play.See("x 1");
}

TEST_F(Gacha, AScreenThatCannotLearnThePlayersCharmsStopsWaiting) {
    play.OpenHome();
    // Without charms in the store the screen has to ask for them on entering, and that call is
    // made to fail.
    N7::Data::DataStore::SetAccessoryData(nullptr);
    play.server.Break("GET /my/cards", {.status = 400, .code = "A0120", .message = "だめでした"});
    play.Tap("Doors/Gacha");
    play.Scene("GachaScene");
    play.See("だめでした");
    EXPECT_FALSE(Pages().uiloading->IsActive());
}

TEST_F(Gacha, OffersWithoutCardsAreAFailedCall) {
    play.OpenHome();
    // The reply arrives and is well formed but lacks the cards. It has to be treated like a failed
    // call, with a message and without an endless loading sign.
    play.server.Break("GET /select_gachas/select_gacha_cards", {.reply = "{}"});
    play.Tap("Doors/Gacha");
    play.See("応答を読み取れませんでした");
    EXPECT_FALSE(Pages().uiloading->IsActive());
}

TEST_F(Gacha, ATabLeadsToItsPageAndAReloadWithoutProductsLeavesNone) {
    Open({});
    const engine::Node* tabs = Pages().node->Child("Pages/Tabs");
    tabs->Children()[3]->Get<engine::Toggle>()->SetOn(true);
    EXPECT_EQ(Pages().GachaId(), 3);
    play.server.Break("GET /gachas", {.reply = R"({"gachas":[]})"});
    // A change of the purse makes the open screen ask for its products again, and this time there
    // are none.
    UserManager::IData().BillingPoint = 1;
    play.UntilGone("Pages/Next");
    // A drag over an empty window must do no harm.
    play.Drag(700, 400, 1200, 400, 0.3);
    EXPECT_TRUE(tabs->Children().empty());
}

TEST_F(Gacha, TheShowStagesEachPrizeByItsRarity) {
    struct Prize {
        std::string clip;
        bool isCard, isNew, glows;
    };
    play.OpenHome();
    play.Open("GachaRehearsal");
    const auto& show = *engine::FindNode("/Canvas")->Get<GachaAnimationController>();
    // Waits for a clip by name, so the checks below do not depend on how long the clips before it
    // take.
    const auto reach = [&](const std::string& clip) {
        play.Until([&] { return show.gachaAnicon->ClipName() == "GachaAnimation_" + clip + "_ani"; });
    };
    // The rehearsal hands out these four prizes in this order, and the loop has to keep step with
    // it: one tap for the opening clip, another for the prize.
    for (const Prize& prize : {Prize{"5-1_2", true, false, false}, Prize{"5-1_3", false, true, false},
                               Prize{"5-1_4", true, false, false}, Prize{"5-1_5", true, true, true}}) {
        SCOPED_TRACE(prize.clip);
        play.Tap(800, 150);
        reach("4-1");
        play.Tap(800, 150);
        reach(prize.clip);
        play.Wait(0.1);  // its first keys have been played
        EXPECT_EQ(show.cardImage->node->IsActiveInTree(), prize.isCard);
        EXPECT_EQ(show.newObject->IsActiveInTree(), prize.isNew);
        EXPECT_EQ(show.cardEffect->IsActiveInTree(), prize.glows);
        EXPECT_EQ(show.resultUREffect[0]->IsActiveInTree(), prize.glows);
        EXPECT_EQ(show.resultSSREffect[0]->IsActiveInTree(), prize.clip == "5-1_4");
        const auto* guest = show.charaModelRoot->GetInChildren<CharacterModelMaterialController>(true);
        // Names of equal length compare by their last digit here, so this holds for 5-1_4 and
        // 5-1_5. Lesser prizes may have no guest at all, which counts as false.
        EXPECT_EQ(guest && guest->body->sprite->name.starts_with("card_cutin_"), prize.clip >= "5-1_4")
            << "the rarest cards come in their own clothes";
    }
}

TEST_F(Gacha, AShowWithoutADrawLeadsBackToTheDraws) {
    play.OpenHome();
    play.Open("GachaAnimation");
    play.See("夜祭りガチャ");
    // The show may block the back key, and leaving it early has to release it again.
    EXPECT_FALSE(N7::Utils::BackKeyManager::Instance()->IsBlocked());
}

TEST_F(Gacha, AButtonAnswersByWhatItsLineUpCosts) {
    using enum ConsumptionResourceId;
    Open({});
    const auto pages = Pages().node->GetAllInChildren<Top::BaseContainer>();
    Top::GachaPlayButtonView& view = *pages.front()->Buttons().front();
    const auto costing = [](ConsumptionResourceId resource, bool consumable, bool hasRight, int amount = 1) {
        return Lineup{.consumable = consumable,
                      .has_right = hasRight,
                      .consumption_resource_id = resource,
                      .consumption_amount = amount};
    };
    // Being pressable and drawing are separate: a button without enough drops can be pressed, but
    // answers with the reason. With a price of 0 the drops cannot be what is lacking, so the
    // message speaks of the count instead.
    const struct {
        std::optional<Lineup> lineup;
        bool canBePressed, draws;
        std::string words;
    } cases[] = {{costing(BillingPoint, true, false), true, true, ""},
                 {std::nullopt, false, false, ""},
                 {costing(BillingPoint, false, false), true, false, "灯のしずくが足りないため"},
                 {costing(BillingPoint, false, false, 0), true, false, "回数が足りないため"},
                 {costing(DailyBillingPoint, false, true), true, false, "有償の灯のしずくが足りないため"},
                 {costing(FriendPoint, false, true), false, false, ""},
                 {costing(ConsumptionResource, false, true), true, true, ""}};
    for (const auto& each : cases) {
        SCOPED_TRACE(each.lineup ? each.lineup->ToString() : "no line-up");
        bool drew = false;
        // The handler refers to this round's flag, so the view gets a new one each round before it
        // is pressed.
        view.SetData(each.lineup, Kind::Billing, [&](const Lineup&) { drew = true; });
        EXPECT_EQ(view.button->interactable, each.canBePressed);
        if (view.button->interactable)
            view.Press();
        EXPECT_EQ(drew, each.draws);
        if (each.words.empty())
            continue;
        play.See(each.words);
        play.Press("OK");
        // An old box still on show could pass for the next case's message or catch its press.
        play.UntilGone("GenericMsgBoxOk");
    }
}

TEST_F(Gacha, ADrawForDropsSkipsTheShowOnlyWithACommonDuplicate) {
    Open({Drops(500)});
    play.Press("演出スキップ");
    EXPECT_TRUE(UserManager::Cache().SkipFriendGacha);
    int transaction = 0;
    // Both draws are told in the same way apart from the card, so the card decides: 200030 goes
    // straight to the result and 300010 gets its show. The transaction number is part of the path
    // and rises with each draw, so the reply has to be set before the press.
    const auto drawAgain = [&](int64_t card) {
        GachaTransactionUpdateEntity drawn;
        drawn.gacha_results.items = {{.id = 900, .master_id = card, .item_category_id = 1}};
        play.server.Break("PUT /gachas/4/lineups/41/transactions/" + std::to_string(++transaction),
                          {.reply = engine::ToJson(drawn)});
        play.Press("1回ひく");
        play.Press("はい");
    };
    drawAgain(200030);
    play.Scene("GachaResult", 3);
    play.Press("ガチャへ戻る");
    play.Scene("GachaScene");
    drawAgain(300010);
    play.Scene("GachaAnimation", 3);
}
