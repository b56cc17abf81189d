/*
 * Plays feeding and evolving a card against a test server, and checks the rules behind both on the
 * client and on the server. A test usually sets card 1 and its means with Own, opens a screen and
 * taps the card with Pick, then goes through Confirm and WatchTo to the result. Own has to come
 * before Pick, because Pick goes home anew and so loads what the server holds. Held and Kept read
 * the server's side, while IsRefused gives the server a request directly, without the client.
 */
#include <gtest/gtest.h>

#include "assets/SEList.h"
#include "assets/SoundObject.h"
#include "data/api/Ask.h"
#include "data/api/PlayerLists.h"
#include "data/master/CardTables.h"
#include "data/master/MasterDataStore.h"
#include "data/player/DataStore.h"
#include "data/player/FamiliarData.h"
#include "data/player/UserManager.h"
#include "data/rules/LogicUtil.h"
#include "engine/controls/Button.h"
#include "engine/draw/Text.h"
#include "features/common/CardThumbnail.h"
#include "features/growth/enhancement/EnhancementRules.h"
#include "features/growth/enhancement/ResultInfoView.h"
#include "features/home/HomeSceneRootController.h"
#include "play/Sight.h"
#include "screens/BackKeyManager.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"
#include "server/Items.h"
#include "tests/Errors.h"
#include "tests/play/Home.h"
#include "ui/bars/HeaderManager.h"
#include "ui/overlays/FullScreenTap.h"
#include "ui/tutorial/TutorialRootController.h"

using namespace N7::Data;
using N7::Scene::ScenePathList;
using N7::Tutorial::TutorialRootController;
using N7::Tutorial::TutorialState;
using N7::Utils::LogicUtil;
using server::Item;

namespace {

constexpr int64_t Plain = 1, Special = 4, Spicy = 11, Herbs = 12, Shared = 21;  // noodles
// Names the first transaction of card 1, so it fits the first meal of a test and no later one.
constexpr auto Serve = "PUT /my/cards/1/enhancement/transactions/1";

Item Noodles(int64_t id, int64_t count) {
    return {ItemCategory::EnhancementItem, id, count};
}
Item Stones(int64_t id, int64_t count) {
    return {ItemCategory::EvolutionItem, id, count};
}

// Makes card 1 with the least experience that its level allows: one point above the most that the
// level before can hold. At level 10 that is the maximum of level 9 plus 1. Level 1 has no level
// before it and keeps the default.
CardData CardAt(int64_t masterId, int level) {
    CardData card(1, masterId, level);
    if (level > 1)
        card.exp = LogicUtil::GetExpFromLevel(card.MasterData()->level_category, level - 1)->max_exp + 1;
    return card;
}

class Growth : public testing::Test {
protected:
    // The call lives inside the change, so act has to copy out what it wants to keep, as Held and
    // Kept do.
    void OnServer(const std::function<void(server::Call&)>& act) {
        play.server.Change([&](server::Game& game) {
            auto call = server::Call::For(game, game.players.begin()->second);
            act(call);
        });
    }
    // Card 1, and nothing but these things.
    void Own(int64_t masterId, int level, const std::vector<Item>& items) {
        // Overwrites card 1 and leaves the player's other cards. Items and coins start from
        // nothing, but other currencies keep their sums, so a test about those has to compare with
        // the sum before.
        OnServer([&](server::Call& call) {
            call.player->cards[1] = CardAt(masterId, level);
            call.player->items.clear();
            call.player->money = 0;
            server::Give(call, items);
        });
    }
    // The item says what to look for. Its own count plays no part, which is why callers pass 0.
    int64_t Held(const Item& item) {
        int64_t count = 0;
        OnServer([&](server::Call& call) { count = server::Held(*call.player, item); });
        return count;
    }
    CardData Kept() {
        CardData card;
        OnServer([&](server::Call& call) { card = call.player->cards.at(1); });
        return card;
    }
    // Lets the server really act on the request: one that is not refused changes the player.
    // Exceptions other than a refusal pass through and fail the test.
    bool IsRefused(const std::string& name, const std::string& body) {
        bool refused = false;
        OnServer([&](server::Call& call) {
            call.name = name;
            call.body = body;
            try {
                server::Calls::Find(name, call.ids)->answer(call);
            } catch (const server::Refusal&) {
                refused = true;
            }
        });
        return refused;
    }

    void Open(const std::string& scene) {
        N7::Scene::SceneTransfer::LoadSceneAdditive(scene);
        play.UntilCalm();
    }
    void TapOn(const engine::Node& node) {
        const engine::Vec2 middle = play::MiddleOf(node);
        // Nodes measure height from the bottom and taps from the top of a picture 1080 high, so a
        // middle at 300 is tapped at 780.
        play.Tap(middle.x, 1080 - middle.y);
        play.UntilCalm();
    }
    // Goes home first, so that the screen sees what Own has just set, and taps the cell of card 1
    // wherever the grid has put it. A missing card ends this function but not the test that called
    // it.
    void Pick(const std::string& scene) {
        play.OpenHome();
        Open(scene);
        for (const auto* cell : play::FindVisible("Cards/Grid")->GetAllInChildren<CardThumbnail>())
            if (cell->CardId == 1)
                return TapOn(*cell->node);
        FAIL() << "the card is not in the grid";
    }
    void Confirm(const std::string& dialog) {
        play.Until(dialog);
        play.Run("tap " + dialog + "/ok");
    }
    // One tap in the middle cuts the show short. Returns when the next page has come to rest, so a
    // count that runs on it is already over.
    void WatchTo(const std::string& next) {
        play.UntilCalm();
        play.Tap(800, 540);
        play.Until(next);
        play.UntilCalm();
    }
    // As many as do good, until the result appears.
    void EatPlainNoodles() {
        Pick(ScenePathList::CardEnhancement);
        play.Press("かけ旅めん");
        play.Press("MAX");
        play.Press("強化する");
        Confirm("ConfirmEnhancement");
        // Not done with WatchTo, because that would wait for rest. Callers want to meet the result
        // while its level and bar are still running.
        play.UntilCalm();
        play.Tap(800, 540);
        play.Until("EnhancementResult");
    }
    bool CanPress(const std::string& path) {
        // Waits first, because the lookup below gives nothing to read from as long as the button
        // is not visible.
        play.Until(path);
        return play::FindVisible(path)->Get<engine::Button>()->interactable;
    }
    static bool IsBackKeyBlocked() { return N7::Utils::BackKeyManager::Instance()->IsBlocked(); }

    SettledPlay play;
};

}  // namespace

TEST_F(Growth, AMealCostsWhatWasShownAndTheLastLevelEndsIt) {
    Own(100010, 10, {Noodles(Plain, 20), Item::Coins(5000)});
    Pick(ScenePathList::CardEnhancement);
    play.Press("かけ旅めん");
    play.UntilCalm();
    // The count starts at 1, so two taps make three bowls. At level 10 they cost 252 together, and
    // 5000 less 252 leaves the 4748 checked below, on the server and in the client.
    for (int i = 0; i < 2; ++i) {
        play.Tap("Selector/More");
        play.UntilCalm();
    }
    play.Expect("Payment/Price", "252");
    play.Press("強化する");
    Confirm("ConfirmEnhancement");
    WatchTo("EnhancementResult");
    EXPECT_EQ(Held(Item::Coins(0)), 4748);
    EXPECT_EQ(*UserManager::IData().GameCoinPoint, 4748);
    play.Expect("EnhancementResult/Level/After", std::to_string(Kept().level));
    EXPECT_TRUE(IsBackKeyBlocked());

    play.Press("続けて強化");
    play.UntilCalm();
    // Three of the 20 were eaten.
    play.Expect("Selector/Held/Before", "17");
    play.Press("MAX");
    play.UntilCalm();
    // Copied as text before the meal, because the panel that shows it does not stay.
    const std::string promised = play::FindVisible("Eater/Panel/Gain")->Get<engine::Text>()->text;
    play.Press("強化する");
    Confirm("ConfirmEnhancement");
    WatchTo("EnhancementResult");
    // The gain counts up on the result, so the promised figure is waited for and not read at once.
    play.Until([&] {
        return play::FindVisible("EnhancementResult/Panel/Gain")->Get<engine::Text>()->text == promised;
    });
    play.Expect("EnhancementResult/Panel/Exp", "進化すると、さらに強くなれます");
    EXPECT_EQ(Kept().level, 15);
    // A meal takes ten at most, which would leave 7 of the 17. More than that must remain, as MAX
    // stops at the count that reaches level 15.
    EXPECT_GT(Held(Noodles(Plain, 0)), 7) << "no more than the last level takes";
    EXPECT_FALSE(CanPress("EnhancementResult/ok"));
    play.Press("閉じる");
    play.Until("Cards/Grid");
    EXPECT_FALSE(IsBackKeyBlocked());
}

TEST_F(Growth, WhatTheShopSoldAboveTheListIsOnIt) {
    Own(100010, 1, {Noodles(Plain, 3), Item::Coins(90000)});
    Pick(ScenePathList::CardEnhancement);
    play.See("×3");
    HeaderManager::ShowShop("");
    // Buys one bowl in the shop that lies over the open list. Each control is waited for, because
    // it becomes reachable only after the step before it.
    for (const char* control :
         {"ItemTab", "Product303", "BuyOne", "Dialogs/ok", "Popups/Close", "CloseShop"}) {
        play.UntilReachable(control);
        play.Tap(control);
        play.UntilCalm();
    }
    play.See("天ぷら旅めん");
    play.Press("かけ旅めん");
    play.UntilCalm();
    // Changes the client's purse alone, to see that the open screen follows it. The server still
    // has the real sum, so the meal can be paid.
    UserManager::IData().GameCoinPoint = 700;
    play.Expect("Payment/Now", "700");
    play.Tap("Selector/More");
    play.Press("強化する");
    Confirm("ConfirmEnhancement");
    WatchTo("EnhancementResult");
    play.Press("閉じる");
    play.Until("Cards/Grid");
    play.UntilCalm();
    // Of three plain bowls two are eaten, and of the bought kind there is one, so each kind must
    // come to 1.
    for (const auto& [id, item] : *DataStore::EnhancementItemData())
        EXPECT_EQ(item->quantity, 1);
}

TEST_F(Growth, AListThatComesLateTakesNeitherTheChosenCountNorNoodlesTwice) {
    Own(100010, 1, {Noodles(Plain, 6), Item::Coins(9000)});
    Pick(ScenePathList::CardEnhancement);
    play.Press("かけ旅めん");
    play.UntilCalm();
    play.Tap("Selector/More");
    play.Tap("Selector/More");
    // A fresh list with the same contents must not set the chosen count back from 3 to 1.
    RunOn(Renew(PlayerList::EnhancementItems));
    play.UntilCalm();
    play.Expect("Count/Value", "3");

    // This list is asked for before the meal and answered late. Whichever comes first, 6 less 3
    // has to leave 3: taking the meal off a list that already lacks it would leave 0.
    play.server.Break("GET /my/enhancement_items", {.delay = 6});
    RunOn(Renew(PlayerList::EnhancementItems));
    play.Press("強化する");
    Confirm("ConfirmEnhancement");
    WatchTo("EnhancementResult");
    EXPECT_EQ(DataStore::EnhancementItemData()->at(Plain)->quantity, 3);
}

TEST_F(Growth, ACardKeepsItsBonusMarksWhenItEats) {
    Own(400030, 1, {Noodles(Plain, 3), Item::Coins(9000)});
    Pick(ScenePathList::CardEnhancement);
    // Set in the client's store alone. The marks are lost if the card in the meal's reply simply
    // takes the place of the old one.
    DataStore::GetCardData(1)->effect_rate = 50;
    play.Press("かけ旅めん");
    play.Press("強化する");
    Confirm("ConfirmEnhancement");
    WatchTo("EnhancementResult");
    const auto expectMarks = [](const char* page) {
        const auto* cell = play::FindVisible(page)->GetInChildren<CardThumbnail>();
        EXPECT_TRUE(cell->exchangePointBonusBadge->node->IsActiveInTree()) << page;
        EXPECT_TRUE(cell->eventEffectBadge->node->IsActiveInTree()) << page;
    };
    expectMarks("EnhancementResult");
    play.Press("続けて強化");
    play.UntilCalm();
    expectMarks("Setting");
}

TEST_F(Growth, AMealWhoseAnswerIsLostLeadsBackToTheCardsAsTheyAre) {
    Own(100010, 1, {Noodles(Special, 1), Item::Coins(200)});
    Pick(ScenePathList::CardEnhancement);
    play.Press("しるべ特製旅めん");
    play.Press("強化する");
    Confirm("ConfirmEnhancement");
    // Set before the last ok, which sends the request. The server serves the meal and then answers
    // 500.
    play.server.Break(Serve, {.status = 500, .times = 1, .afterwards = true});
    Confirm("BlackAutoTextBox");
    // The client was never told of level 15, so it must have asked for its cards again.
    play.Until([] { return DataStore::GetCardData(1)->level == 15; });
    play.Until("Cards/Grid");
    EXPECT_FALSE(IsBackKeyBlocked());
    // Repeating a transaction that is done is accepted but costs nothing. The 200 coins went on
    // the first time, so a second charge could not even be paid.
    EXPECT_FALSE(IsRefused(Serve, "{}"));
    EXPECT_EQ(Held(Item::Coins(0)), 0);
}

TEST_F(Growth, TheCountStopsWhereMoreWouldBeWasted) {
    play.OpenHome();
    // The most experience that level 14 can hold, one point short of level 15, so a single bowl is
    // enough there.
    const int lastBorder = LogicUtil::GetExpFromLevel(1, 14)->max_exp;
    const struct {
        int64_t item;
        int owned, exp, chosen, limit;
    } cases[] = {{Plain, 4, 0, 1, 4},           {Plain, 50, 0, 1, 10}, {Special, 50, 0, 1, 1},
                 {Plain, 50, lastBorder, 1, 1}, {Spicy, 50, 0, 2, 10}, {Spicy, 50, 0, 10, 3},
                 {Shared, 50, 0, 10, 10}};
    for (const auto& row : cases) {
        CardData card(100010);
        card.exp = row.exp;
        EnhancementItemData item;
        item.master_id = row.item;
        item.quantity = row.owned;
        item.active_skill_level_potential = 20;
        EXPECT_EQ(N7::Card::Enhancement::Rules::CountLimit(card, item, row.chosen), row.limit)
            << &row - cases;
    }
}

TEST_F(Growth, ACardIsFullyGrownOnceNothingThatItCanTrainIsLeft) {
    play.OpenHome();
    const struct {
        int64_t card;
        int level, active, support;
        bool isGrown;
    } cases[] = {{100010, 15, 20, 1, true},  {100010, 15, 19, 1, false}, {100010, 14, 20, 1, false},
                 {300010, 30, 20, 1, false}, {300010, 30, 20, 20, true}, {100180, 15, 1, 1, true}};
    for (const auto& row : cases) {
        CardData card(1, row.card, row.level);
        card.active_skill_level = row.active;
        card.support_skill_level = row.support;
        EXPECT_EQ(N7::Card::Enhancement::Rules::IsFullyGrown(card), row.isGrown) << &row - cases;
    }
}

TEST_F(Growth, TheServerRefusesMealsThatCannotBeOrDoNoGood) {
    const struct {
        int64_t card, item;
        int level, count, coins;
        bool refused;
    } cases[] = {{100010, Plain, 1, 2, 60, false},   {100010, Plain, 1, 2, 59, true},
                 {100010, Plain, 1, 0, 9000, true},  {100010, Plain, 1, 11, 9000, true},
                 {100010, Plain, 15, 1, 9000, true}, {100180, Spicy, 1, 1, 9000, true},
                 {100010, Herbs, 1, 1, 9000, true},  {300010, Herbs, 30, 1, 9000, false},
                 {100040, Shared, 1, 1, 9000, true}, {100020, Shared, 15, 1, 9000, false}};
    for (const auto& row : cases) {
        // Twenty bowls are more than any row asks for, so a refusal is never due to a lack of
        // them. Each row starts afresh, since an accepted request changes the player.
        Own(row.card, row.level, {Noodles(row.item, 20), Item::Coins(row.coins)});
        const std::string body = R"({"enhancement_item":{"id":)" + std::to_string(row.item) +
                                 R"(,"quantity":)" + std::to_string(row.count) + "}}";
        EXPECT_EQ(IsRefused("POST /my/cards/1/enhancement/transactions", body), row.refused) << &row - cases;
    }
}

TEST_F(Growth, APairsNoodlesAreCookedByThePartnerAndRaiseTheirAssistLevel) {
    // Level 15 is the last for this card, so plain bowls would do nothing. These still do good,
    // because they raise the pair's level and not the card's.
    Own(100010, 15, {Noodles(Shared, 2), Item::Coins(5000)});
    Pick(ScenePathList::CardEnhancement);
    play.Press("ふたりの旅めん・灯と雨");
    play.Press("MAX");
    play.Expect("Setting/Assist/After", "2");
    play.Press("強化する");
    Confirm("ConfirmEnhancement");
    WatchTo("EnhancementResult");
    EXPECT_EQ(DataStore::GetFamiliarData(2, 1)->assist_level, 2);
    // MAX took both bowls, so there is nothing to go on with.
    EXPECT_FALSE(CanPress("EnhancementResult/ok")) << "they are used up";
    TapOn(*play::FindVisible("EnhancementResult/cancel"));
    play.Until("Cards/Grid", 2);
}

TEST_F(Growth, AGrownCardTrainsItsSkillAndGoesOnAfterAVisitToTheCook) {
    Own(100010, 15, {Noodles(Spicy, 4), Item::Coins(9000)});
    Pick(ScenePathList::GetScenePath(ScenePathList::ShortCuts::CardEnhancement));
    play.Press("ぴりから旅めん");
    play.Press("MAX");
    // Three of the four bowls already make the chance 100%, so MAX leaves one, which is what the
    // next meal finds.
    play.Expect("Setting/Skill/Chance", "100.0%");
    play.Press("強化する");
    Confirm("ConfirmEnhancement");
    WatchTo("EnhancementResult");
    play.Expect("EnhancementResult/Skill/After", "2");
    TapOn(*play::FindVisible("EnhancementResult/Familiarity"));  // no bar runs that would take the first tap
    play.Scene("FamiliarityListScene", 3);
    play.UntilCalm();
    play.Back();
    play.Until("EnhancementResult");
    play.Press("続けて強化");
    play.UntilCalm();
    play.Expect("Selector/Held/Before", "1");
    play.Press("強化する");
    Confirm("ConfirmEnhancement");
    WatchTo("EnhancementResult");
    // The last bowl is gone, so the result offers no further meal.
    EXPECT_FALSE(CanPress("EnhancementResult/ok"));

    // The shop over that visit sells more of them.
    TapOn(*play::FindVisible("EnhancementResult/Familiarity"));
    play.Scene("FamiliarityListScene", 3);
    play.UntilCalm();
    OnServer([](server::Call& call) { server::Give(call, Noodles(Spicy, 2)); });
    // The server was changed behind the client's back, so the client has to be told to fetch the
    // list. The result below has to notice the two new bowls when the player returns to it.
    RunOn(N7::Data::Renew(N7::Data::PlayerList::EnhancementItems));
    play.UntilCalm();
    play.Back();
    play.Until("EnhancementResult");
    play.Press("続けて強化");
    play.UntilCalm();
    play.Expect("Selector/Held/Before", "2");
    play.Press("強化する");
    Confirm("ConfirmEnhancement");
    WatchTo("EnhancementResult");
    play.Press("閉じる");
    play.Until("Cards/Grid");
    play.UntilCalm();
    // After so many turns between scenes the back key still has to lead from the grid straight
    // home.
    play.Back();
    play.Scene("HomeScene");
}

TEST_F(Growth, TheResultCountsThroughEveryLevelOnTheWay) {
    Own(100010, 1, {Noodles(Plain, 5), Item::Coins(9000)});
    EatPlainNoodles();
    // With fewer levels there would be too little counting to watch.
    ASSERT_GT(Kept().level, 4);
    const auto* shown = play::FindVisible("EnhancementResult/Level/After")->Get<engine::Text>();
    // Waits for the levels in turn, so one that the display leaps over fails the test. It works
    // because EatPlainNoodles returns before the count is over.
    for (int level = 1; level <= Kept().level; ++level)
        play.Until([&] { return shown->text == std::to_string(level); }, 3);
    // The card began at level 1 without experience, so all that it has now is the gain of this
    // meal.
    play.Expect("EnhancementResult/Panel/Gain", "+" + std::to_string(Kept().exp));
}

TEST_F(Growth, ATapThatSkipsTheCountPressesNothingAndLeavesAFullBar) {
    Own(100010, 14, {Noodles(Plain, 9), Item::Coins(9000)});
    EatPlainNoodles();
    // Long enough for the count to have started and short enough to be in the middle of it, which
    // the next line makes sure of.
    play.Wait(0.6);
    ASSERT_TRUE(N7::UI::FullScreenTap::IsModal());
    // The tap lands where a button is. It must end the count and go no further, or the screen
    // would change to the cook's.
    const engine::Vec2 button = play::MiddleOf(*play::FindVisible("EnhancementResult/Buttons/Familiarity"));
    play.Tap(button.x, 1080 - button.y);
    EXPECT_FALSE(N7::UI::FullScreenTap::IsModal());
    EXPECT_GT(engine::Find<N7::Card::Enhancement::ResultInfoView>()->expFill->fill->fill, 0.99f);
    play.UntilCalm();
    EXPECT_TRUE(play::FindVisible("EnhancementResult"));

    CardData complete = CardAt(300010, 8);
    // The highest experience within level 8. The bar's value has the level before the point and
    // the filling behind it, so it must come close to 9 without reaching it.
    complete.exp = LogicUtil::GetExpFromLevel(complete.MasterData()->level_category, 8)->max_exp;
    EXPECT_NEAR(N7::Card::Enhancement::Rules::BarValue(complete), 9, 0.01);
    EXPECT_LT(N7::Card::Enhancement::Rules::BarValue(complete), 9) << "which would be an empty bar";
}

TEST_F(Growth, TheFifthLevelIsStillAnEvolution) {
    Own(300013, 60, {Stones(10130, 24), Stones(10120, 12), Stones(10620, 3), Item::Coins(32000)});
    Pick(ScenePathList::CardEvolution);
    play.Press("進化する");
    play.Until("ConfirmEvolutionItem");
    int confirmed = 0;
    // Counts how often the ok sound starts. Set once the dialog is open, so that the presses
    // before it are left out, and taken away again before the counter it refers to is gone.
    N7::Config::SoundConfig::SetEventCallback([&](const std::string& event) {
        confirmed += event == std::string("SE/") + N7::Sound::SEList::system_se_ok_button + "/start";
    });
    Confirm("ConfirmEvolutionItem");
    // This step still plays the ordinary evolution; the one from 300014 to 300015 has a ceremony
    // of its own.
    play.Scene("EvolutionAnimationScene");
    N7::Config::SoundConfig::SetEventCallback({});
    EXPECT_EQ(confirmed, 1);
    WatchTo("ConfirmEvolutionResult");
    EXPECT_EQ(DataStore::GetCardData(1)->evolution_level, 5);
    play.Run("tap ConfirmEvolutionResult/ok");
    play.Open("HomeScene");
    play.UntilCalm();
    // Home has to show the card in its new form and not the one it was before.
    EXPECT_EQ(engine::Find<HomeSceneRootController>()->charaImage->ShownCard(), 300014);
}

TEST_F(Growth, AnEvolutionWhoseAnswerIsLostShowsTheCardAndThePurseAsTheyAre) {
    // The lost answer logs an error, which would otherwise count against the test.
    ExpectErrors("500");
    Own(100010, 15, {Stones(10110, 7), Item::Coins(4500)});
    Pick(ScenePathList::CardEvolution);
    play.Press("進化する");
    play.server.Break("PUT /my/cards/1/evolution", {.status = 500, .times = 1, .afterwards = true});
    Confirm("ConfirmEvolutionItem");
    // Card, purse and stones may be fetched one after another, so each is waited for. The step
    // costs 4000 of the 4500 coins and 5 of the 7 stones. Stones of one kind are owned, so the
    // first entry is the right one.
    play.Until([] { return DataStore::GetCardData(1)->master_id == 100011; });
    play.Until([] { return *UserManager::IData().GameCoinPoint == 500; });
    play.Until([] { return DataStore::EvolutionItemData()->begin()->second->quantity == 2; });
    EXPECT_FALSE(IsBackKeyBlocked());
}

TEST_F(Growth, TheSixthLevelBreaksTheLimitAndIsPaidOnce) {
    Own(300014, 70, {Stones(10130, 30), Stones(10120, 15), Stones(10630, 4), Item::Coins(40000)});
    const Item bells{ItemCategory::BraveCoin};
    // Own does not reset this currency, so the reward is measured as a difference.
    const int64_t bellsBefore = Held(bells);
    Pick(ScenePathList::CardEvolution);
    play.Press("限界突破する");
    Confirm("ConfirmEvolutionItem");
    play.Scene("LimitBreakAnimationScene");
    play.Tap(800, 540);
    // Leaves a tap that did end the ceremony the time to show it.
    play.Linger(0.5);
    EXPECT_TRUE(play::FindVisible("Ceremony/Canvas/Sky")) << "an early tap does not end it";
    WatchTo("ConfirmEvolutionResult");
    EXPECT_EQ(DataStore::GetCardData(1)->master_id, 300015);
    EXPECT_FALSE(IsBackKeyBlocked());

    // Asks again for the level that has been reached. That is accepted without a second payment:
    // one of the four stones is left and the reward has come once. Level 7 does not exist for this
    // card and is refused.
    EXPECT_FALSE(IsRefused("PUT /my/cards/1/evolution", R"({"card":{"evolution_level":6}})"));
    EXPECT_TRUE(IsRefused("PUT /my/cards/1/evolution", R"({"card":{"evolution_level":7}})"));
    EXPECT_EQ(Held(Stones(10630, 0)), 1);
    EXPECT_EQ(Held(bells) - bellsBefore, 200);
}

TEST_F(Growth, EvolutionNeedsLevelCoinsAndStonesOnBothSides) {
    Own(100010, 14, {Stones(10110, 5), Item::Coins(4000)});
    Pick(ScenePathList::CardEvolution);
    EXPECT_FALSE(CanPress("ConfirmEvolutionStatus/success"));
    // The step needs level 15, 5 stones and 4000 coins. Each row is short of one of them by
    // exactly one, so each condition is tried alone.
    for (const auto [level, stones, coins] : {std::array{14, 5, 4000}, {15, 4, 4000}, {15, 5, 3999}}) {
        Own(100010, level, {Stones(10110, stones), Item::Coins(coins)});
        EXPECT_TRUE(IsRefused("PUT /my/cards/1/evolution", R"({"card":{"evolution_level":2}})"));
    }
}

TEST_F(Growth, TheFirstStoneThatIsShortSaysWhereItComesFrom) {
    const std::string source = "灯のかけらは、ステージやショップ、\n「沼の石ひろい」で手に入ります";
    // One stone short at the last level, so the notice names the source only. At level 14 the hint
    // about the level has to stand above it.
    Own(100010, 15, {Stones(10110, 4), Item::Coins(4000)});
    Pick(ScenePathList::CardEvolution);
    play.Expect("ConfirmEvolutionStatus/Notice", source);
    Own(100010, 14, {Stones(10110, 4), Item::Coins(4000)});
    Pick(ScenePathList::CardEvolution);
    play.Expect("ConfirmEvolutionStatus/Notice", "レベルが最大になると進化できます\n" + source);
}

TEST_F(Growth, AnEvolutionThatBringsAnotherSupportSkillTellsBeforeWhatItDoes) {
    // No stones or coins are needed, as the notice has to be there before the evolution can be
    // paid.
    Own(300123, 60, {});
    Pick(ScenePathList::CardEvolution);
    play.Expect(
        "ConfirmEvolutionStatus/Notice",
        "サポートスキルが「幕があがる」に変わります\n"
        "味方全体の攻撃力10%、クリティカル率30%アップ（戦いのはじめとボスの姿が変わったとき、60秒間）");
}

TEST_F(Growth, ATuteeIsLedThroughBothScreensWithoutTheServer) {
    Own(100010, 1, {Noodles(Plain, 10), Stones(10110, 5), Item::Coins(9000)});
    play.OpenHome();
    // Fixed replies stand in for the tutorial's progress, so the server neither knows of it nor
    // records it.
    play.server.Break("GET /my/tutorial_progress", {.reply = R"({"tutee":true,"progress":501})"});
    play.server.Break("PUT /my/tutorial_progress", {.reply = R"({"tutee":true,"progress":600})"});
    TutorialRootController::Instance()->ProcessGetState([](auto&) {}, {}, {});
    play.Until([] { return TutorialRootController::Tutee(); });

    // He reads what he is told, presses what is pointed at, and taps shows away.
    const auto asked = []() -> const engine::Node* {
        // A lesson page comes first, because it can lie over the button that is pointed at.
        // Nothing is returned while neither can be reached, as during a show.
        if (const auto* page = play::FindVisible("Lesson/Close"); page && play::IsReachable(*page))
            return page;
        const auto* area = play::FindVisible("Pointed");
        const auto* button = area && !area->Children().empty() ? area->Children().front() : nullptr;
        return button && play::IsReachable(*button) ? button : nullptr;
    };
    const auto obeyUntil = [&](const std::string& goal) {
        // Bounded, so a tutorial that gets stuck fails the check below instead of running forever.
        // The pause between rounds lets the next page or pointer appear.
        for (int i = 0; i < 200 && !play::FindVisible(goal); ++i) {
            if (const auto* node = asked())
                TapOn(*node);
            else
                play.Tap(800, 540);
            play.Linger(0.4);
        }
        ASSERT_TRUE(play::FindVisible(goal)) << goal;
    };
    TutorialRootController::Instance()->MoveTo(TutorialState::Enhancement);
    obeyUntil("EnhancementResult");
    EXPECT_EQ(TutorialRootController::CurrentState(), TutorialState::EnhancementResult);
    obeyUntil("ConfirmEvolutionResult");
    EXPECT_EQ(TutorialRootController::CurrentState(), TutorialState::EvolutionResult);
    // Both results were shown, yet the server's card is still at level 1 and no coin is gone: the
    // meal and the evolution took place in the client alone.
    EXPECT_EQ(Kept().level, 1);
    EXPECT_EQ(Held(Item::Coins(0)), 9000);
}
