/*
 * Lets a reply arrive after the player has moved on, and checks that it neither undoes what he did
 * since nor disturbs the screen he is on. The tests delay one call, act in the meantime, let
 * everything arrive and then mostly compare the client's cached data with the server's. The order
 * matters: a delay must be set before the call goes out, and the action must be over before the
 * delay is.
 */
#include <gtest/gtest.h>

#include "data/api/APICallBack.h"
#include "data/api/DataUtil.h"
#include "data/api/Decks.h"
#include "data/api/Items.h"
#include "data/player/DataStore.h"
#include "data/player/FamiliarData.h"
#include "data/player/UserManager.h"
#include "engine/base/Time.h"
#include "engine/io/Http.h"
#include "features/decks/list/DeckListPage.h"
#include "play/Holdings.h"
#include "play/Sight.h"
#include "server/Items.h"
#include "server/familiarity/Familiarities.h"
#include "server/presents/Presents.h"
#include "tests/play/Home.h"

using N7::Data::DataStore;
using N7::Utils::DataUtil;
using server::Item;
using server::ItemCategory;

namespace {

// The server has said what was true; the player hears it when he has done something else since.
class LateAnswers : public testing::Test {
protected:
    // Has to outlast all that a test does in the meantime. The first test checks this on both
    // sides.
    static constexpr double Delay = 12;

    // Works on the first player of the game, the one these tests play.
    void OnServer(const std::function<void(server::Call&)>& change) {
        play.server.Change([&](server::Game& game) {
            auto call = server::Call::For(game, game.players.begin()->second);
            change(call);
        });
    }
    // Delays only the next such call. The server works out its reply at once, so the reply is
    // already old when it arrives.
    void Hold(const std::string& call) {
        play.server.Break(call, {.delay = Delay, .times = 1, .afterwards = true});
    }
    // Nothing is on its way any more.
    void Settle() {
        // Requests first, calm second: a reply that has just come may still set the screen in
        // motion.
        play.Until([] { return engine::Http::InFlight() == 0; });
        play.UntilCalm();
    }
    // Empty when client and server agree, otherwise a text that shows up in the failed
    // expectation.
    std::string CacheDifferences() {
        std::string found;
        OnServer([&](server::Call& call) { found = play::CacheDifferences(*call.player, call.now); });
        return found;
    }

    SettledPlay play;
};

}  // namespace

TEST_F(LateAnswers, WhatWasReceivedMeanwhileStays) {
    play.OpenHome();
    // Fetched and settled before the first case, so that each case starts with these three caches
    // filled.
    N7::Entities::StaminaItemsEntity::Get(&DataStore::UpdateStaminaItemData);
    N7::Entities::AutoClearTicketEntity::Get(&DataStore::UpdateAutoClearTicketData);
    N7::Deck::CharacterFamiliarityEntity::Get(&DataStore::UpdateFamiliarData);
    Settle();
    // Each read stands beside a present that changes what this read would return. In the last row
    // the coin is only something to take, as familiarity grows by another way below.
    const std::pair<const char*, Item> cases[] = {
        {"GET /my/header", Item::Coins(15000)},
        {"GET /my/cards", {ItemCategory::Card, 100090}},
        {"GET /my/accessories", {ItemCategory::Accessory, 5}},
        {"GET /my/enhancement_items", {ItemCategory::EnhancementItem, 2, 3}},
        {"GET /my/evolution_items", {ItemCategory::EvolutionItem, 10120}},
        {"GET /my/stamina_items/", {ItemCategory::StaminaItem, 2}},
        {"GET /my/auto_clear_tickets", {ItemCategory::AutoClearTicket, 1, 2}},
        {"GET /my/club_working/orders", {ItemCategory::ClubWoirkingOrder, 2}},
        {"GET /my/character_familiarities", Item::Coins(1)},
    };
    for (const auto& [call, present] : cases) {
        OnServer([&](server::Call& visit) {
            // Leaves a single present in the box, so there is just one to receive.
            visit.player->Part<server::Presents>() = {};
            server::SendPresent(visit, present, "お礼です。");
        });
        const double begun = engine::Time::real;
        Hold(call);
        DataUtil::UpdatePossessions();
        // The reply must be made before the present is taken. Otherwise it would already contain
        // the present and prove nothing.
        play.Until([&] { return play.server.Saw(call); });
        play.Linger(0.1);                         // the server has answered it
        // Compares addresses, which works only because the loop binds by reference. With a copy
        // this would never be true.
        if (&call == &std::end(cases)[-1].first)  // comes with a battle, which no home offers
            OnServer([](server::Call& visit) { server::GrowCloser(visit, 1, 3, 1); });
        play.Run("tap Doors/Presents");
        play.Press("受け取る");
        play.See("受け取りました");
        play.Run("tap ScrollMsgBoxOk/ok");
        play.Press("閉じる");
        // Still within the delay, so the old reply has not come yet.
        EXPECT_LT(engine::Time::real, begun + Delay) << call;
        Settle();
        // Now the delay is over, so the old reply was in fact handled before the caches are
        // compared.
        EXPECT_GT(engine::Time::real, begun + Delay) << call;
        EXPECT_EQ(CacheDifferences(), "") << call;
    }
}

TEST_F(LateAnswers, ThePresentsBadgeGoesWithTheLastPresent) {
    OnServer([&](server::Call& visit) {
        visit.player->Part<server::Presents>() = {};
        server::SendPresent(visit, Item::Coins(1), "お礼です。");
    });
    // Set before going home, because home is what asks for the badge. The late reply still counts
    // the present that is taken below.
    Hold("GET /my/badge");
    play.GoHome();
    play.Run("tap Doors/Presents");
    play.Press("受け取る");
    play.See("受け取りました");
    play.Run("tap ScrollMsgBoxOk/ok");
    play.Press("閉じる");
    Settle();
    EXPECT_FALSE(play::FindVisible("Doors/Presents/Badge"));
}

TEST_F(LateAnswers, APartyThatWasFormedMeanwhileStays) {
    play.OpenHome();
    Hold("GET /my/decks");
    DataUtil::UpdatePossessions();
    for (const char* step :
         {"tap Doors/Deck", "press おまかせ編成", "press 青属性", "see 優先で編成します？", "press OK"})
        play.Run(step);
    // The save reaches the server while the older list of decks is still on its way to the client.
    play.Server("PUT /my/decks/1");
    Settle();
    EXPECT_EQ(CacheDifferences(), "");
}

// A tap between two questions opens the next page below the second one.
TEST_F(LateAnswers, APartyStaysThatWasFormedOnAPageWhichClosesMeanwhile) {
    play.OpenHome();
    for (const char* step :
         {"tap Doors/Deck", "press おまかせ編成", "press 青属性", "see 優先で編成します？"})
        play.Run(step);
    // Set only now, just before the OK that sends the save.
    Hold("PUT /my/decks/{id}");
    play.Press("OK");
    play.Server("PUT /my/decks/1");
    // Switches the page off while the reply to its save is still under way. The party has to reach
    // the cache all the same.
    play::FindVisible("Party1")->GetInParents<N7::Deck::DeckListPage>()->node->SetActive(false);
    Settle();
    EXPECT_EQ(CacheDifferences(), "");
}

// An error may lead to the title while a change is on its way.
TEST_F(LateAnswers, WhatCountsOnlyAfterTheWayOverTheTitleIsReadAnew) {
    play.OpenHome();
    OnServer([](server::Call& visit) { server::SendPresent(visit, Item::Coins(1500), "お礼です。"); });
    play.Run("tap Doors/Presents");
    // Without the flag that Hold sets, since here the change itself is to happen late and not just
    // its reply.
    play.server.Break("POST /my/gifts/bulk", {.delay = Delay, .times = 1});
    play.Press("まとめて受け取る");
    play.Server("POST /my/gifts/bulk");
    N7::Utils::APICallBack::AssertToTitle();
    play.Until("TapToStart");
    play.GoHome();
    play.Server("POST /my/gifts/bulk");  // once more, in the new session
    Settle();
    EXPECT_EQ(CacheDifferences(), "");
}

TEST_F(LateAnswers, AFailureBehindThePlayersBackIsNotTold) {
    play.OpenHome();
    play.server.Break("GET /my/cards", {.delay = Delay, .status = 500, .times = 1});
    play.Run("tap Doors/Card");
    play.Scene("CardScene");
    play.Server("GET /my/cards");
    // Leaves the card screen before the failure arrives, so its dialog would appear over a screen
    // that never asked.
    play.Run("tap Doors/Menu");
    play.Scene("MenuScene");
    Settle();
    EXPECT_FALSE(play::FindVisible("Dialogs/Shade"));
}

TEST_F(LateAnswers, HomeShowsThatItWaitsForItsNotices) {
    Hold("GET /popups");
    play.Open("StartScene");
    play.Until("TapToStart");
    play.Tap("TapArea");
    play.Scene("HomeScene");
    // The cover has to show up while the notices are awaited, and be gone once their popup is
    // there.
    play.Until("Busy/Cover");
    play.Until("HomeInformationPopup");
    EXPECT_FALSE(play::FindVisible("Busy/Cover"));
}

TEST_F(LateAnswers, NobodyLeavesHomeWithAPurseThatHasNotCome) {
    // Two different sums, so that a purse left over from the first round can't pass in the second.
    for (const int coins : {2000, 4000}) {  // each login has its bonus
        OnServer([&](server::Call& call) { call.player->money = coins; });
        play.server.Break("GET /my/header", {.delay = Delay, .times = 2, .afterwards = true});
        play.Open("StartScene");
        play.Until("TapToStart");
        play.Tap("TapArea");
        play.Scene("HomeScene");
        // Stops at the first moment when a dialog is up or the shop can be tapped. By then the
        // purse must have been filled.
        play.Until([] {
            const auto* shop = play::FindVisible("Doors/Shop");
            return play::FindVisible("Dialogs/Shade") || (shop && play::IsReachable(*shop));
        });
        EXPECT_EQ(*UserManager::IData().GameCoinPoint, coins);
    }
}
