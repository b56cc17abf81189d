/*
 * Plays the present box from home: receiving one present, receiving them together, looking at the
 * history and meeting errors. Tests fill the box on the server, open it, and press its buttons;
 * the helpers wait for the result dialog and close it. Counted requests show when the client
 * fetches its list again. Presents over a limit, past their time or struck by a lost reply have to
 * stay consistent between server and screen.
 */
#include <gtest/gtest.h>

#include "data/player/DataStore.h"
#include "data/player/UserManager.h"
#include "engine/controls/Button.h"
#include "features/common/cutscenes/CardAutoCombineController.h"
#include "play/Sight.h"
#include "server/Items.h"
#include "server/presents/Presents.h"
#include "tests/play/Home.h"

using server::Item;
using server::ItemCategory;

namespace {

const Item lantern{ItemCategory::EvolutionItem, 20110};  // nobody holds more than one

class PresentBox : public testing::Test {
protected:
    // The list is made inside the change on the server, so that presents can depend on the player,
    // such as on his free room or his cards. Earlier presents are dropped first, and their message
    // tells when the new ones are on the screen.
    void OpenWith(const std::function<std::vector<Item>(server::Player&)>& presents) {
        play.server.Change([&](server::Game& game) {
            auto call = server::Call::For(game, game.players.begin()->second);
            call.player->Part<server::Presents>() = {};
            for (const Item& item : presents(*call.player))
                server::SendPresent(call, item, "お礼です。");
        });
        play.OpenHome();
        play.Run("tap Doors/Presents");
        play.See("お礼です。");
        play.UntilCalm();
    }
    void OpenWith(std::vector<Item> presents) {
        OpenWith([&](server::Player&) { return presents; });
    }
    // Adds a coin to what is waiting without clearing it. An open box does not know of it, so the
    // tests close the box and open it again.
    void SendCoin() {
        play.server.Change([](server::Game& game) {
            auto call = server::Call::For(game, game.players.begin()->second);
            server::SendPresent(call, Item::Coins(1), "お礼です。");
        });
    }
    void Answer(const std::string& words) {
        play.See(words);
        play.Run("tap ScrollMsgBoxOk/ok");
        play.UntilCalm();
    }
    void ReceiveOne(const std::string& result = "受け取りました") {
        play.Press("受け取る");
        Answer(result);
    }

    // Reads whether the button for receiving everything can be pressed. The box has to be open,
    // since the node is used without a check.
    static bool CanReceiveAll() {
        return play::FindVisible("DoubleTabDialog/ok")->Get<engine::Button>()->interactable;
    }

    SettledPlay play;
};

}  // namespace

TEST_F(PresentBox, OnlyAFullListIsFetchedAgainAndTheHistoryNever) {
    // Twenty presents make a full list, behind which more could wait, so the first receipt fetches
    // it again. The second starts from nineteen and does not. Eighteen are left for the bulk
    // receipt: 18 × 7 = 126.
    OpenWith(std::vector(20, Item::Coins(7)));
    ReceiveOne();
    EXPECT_EQ(play.server.Count("GET /my/gifts"), 2);
    ReceiveOne();
    EXPECT_EQ(play.server.Count("GET /my/gifts"), 2);
    play.Press("まとめて受け取る");
    Answer("x126");
    play.See("プレゼントはありません");
    play.Press("履歴");
    play.See("受け取った日");
    EXPECT_FALSE(play::FindVisible("Receive"));
    EXPECT_EQ(play.server.Count("GET /my/gifts/received"), 1);
}

TEST_F(PresentBox, WhatIsOverItsLimitIsToldAfterWhatWasReceived) {
    // Of three lanterns only one fits, so the first bulk receipt shows two pictures: a lantern and
    // the coin. Two lanterns stay behind, and they alone do not make the bulk button usable.
    OpenWith(std::vector{lantern, lantern, Item::Coins(1), lantern});
    play.Press("まとめて受け取る");
    play.See("受け取りました");
    EXPECT_EQ(play::FindVisible("ScrollMsgBoxOk/Pictures")->Children().size(), 2u);
    Answer("受け取りました");
    ReceiveOne("受け取れなかったもの");
    EXPECT_FALSE(CanReceiveAll());

    // The new coin makes the bulk button usable again. It is received, and the two lanterns left
    // over are told afterwards as x2.
    SendCoin();
    play.Press("閉じる");
    play.Run("tap Doors/Presents");
    play.Press("まとめて受け取る");
    Answer("受け取りました");
    play.See("受け取れなかったもの");
    play.See("x2");
}

TEST_F(PresentBox, NoodlesFillTheCapacityExactlyAndMoreAreHeldBack) {
    OpenWith([](server::Player& player) {
        const Item one{ItemCategory::EnhancementItem, 1};
        // The first present is exactly as large as the free room, so it still fits. The second of
        // the same size finds no room left and is held back.
        const Item all{one.category, one.id, server::RoomFor(player, one)};
        return std::vector{all, all};
    });
    ReceiveOne();
    EXPECT_TRUE(N7::Data::DataStore::IsFullEnhancementItem());
    EXPECT_FALSE(CanReceiveAll());
    ReceiveOne("受け取れなかったもの");
}

TEST_F(PresentBox, APresentWhoseTimeRanOutMeanwhileSaysSoAndGoes) {
    OpenWith(std::vector{Item::Coins(1)});
    for (const char* const button : {"受け取る", "まとめて受け取る"}) {
        play.Press("閉じる");
        SendCoin();
        std::string receivingIt;
        play.server.Change([&](server::Game& game) {
            for (server::Present& present : game.players.begin()->second.Part<server::Presents>().waiting) {
                // The present may be received for another 60 seconds, so it is still listed when
                // the box opens. The 90 seconds that pass before the button is pressed bring it
                // past its time.
                present.receivable_at = game.now + 60;
                receivingIt = "PUT /my/gifts/" + std::to_string(present.id);
            }
        });
        play.Run("tap Doors/Presents");
        play.See("お礼です。");
        play.UntilCalm();
        play.Later(90);
        play.Press(button);
        play.See("受取期限が過ぎました。");
        play.Press("OK");
        play.See("プレゼントはありません");
        play.UntilCalm();
        // The client notices the expired time itself: neither the single nor the bulk request is
        // sent.
        EXPECT_EQ(play.server.Count(receivingIt), 0);
    }
    EXPECT_EQ(play.server.Count("POST /my/gifts/bulk"), 0);
}

TEST_F(PresentBox, ADuplicateCardMeltsInAndTheBoxOpensAgain) {
    OpenWith([](server::Player& player) {
        // The player already holds this card, so the present is a duplicate and the combining
        // screen takes the place of the box until it is tapped away.
        return std::vector{Item{ItemCategory::Card, player.cards.begin()->second.master_id}};
    });
    ReceiveOne();
    EXPECT_TRUE(engine::Find<CardAutoCombineController>());
    EXPECT_FALSE(play::FindVisible("DoubleTabDialog"));
    play.UntilCalm();
    play.Tap(800, 540);
    play.See("プレゼントはありません");
}

TEST_F(PresentBox, AFailedReceiptLeavesItOpenAndAFailedListClosesIt) {
    OpenWith(std::vector{Item::Coins(1)});
    // This fault has no number of times and keeps on failing, while the one for a single present
    // strikes once and lets the second try through.
    play.server.Break("POST /my/gifts/bulk", {.status = 400, .code = "A0120", .message = "だめ"});
    play.Press("まとめて受け取る");
    play.See("だめ");
    play.Run("tap GenericMsgBoxOk/ok");
    EXPECT_TRUE(CanReceiveAll());
    play.server.Break("PUT /my/gifts/1", {.status = 400, .code = "A0120", .message = "いや", .times = 1});
    play.Press("受け取る");
    play.See("いや");
    play.Run("tap GenericMsgBoxOk/ok");
    play.UntilCalm();
    play.Press("受け取る");
    Answer("受け取りました");
    SendCoin();
    play.Press("閉じる");

    play.server.Break("GET /my/gifts", {.status = 400, .code = "A0120", .message = "むり"});
    play.Run("tap Doors/Presents");
    play.See("むり");
    play.Run("tap GenericMsgBoxOk/ok");
    // The list goes on failing until the faults are removed, so Mend has to come before the box is
    // opened again.
    play.server.Mend();
    play.UntilReachable("Doors/Presents");
    play.Run("tap Doors/Presents");
    play.See("お礼です。");
}

TEST_F(PresentBox, AfterALostReplyAllIsGivenOnceAndTheBoxShowsSo) {
    OpenWith(std::vector{Item::Coins(70), Item::Coins(7)});
    const int64_t before = *UserManager::IData().GameCoinPoint;
    // The server gives the presents but sends no reply. The client has to find out without
    // receiving them twice, so the coins rise by 70 + 7 = 77 once. The longer wait of 90 leaves
    // time for this.
    play.server.Break("POST /my/gifts/bulk", {.silent = true, .times = 1, .afterwards = true});
    play.Press("まとめて受け取る");
    play.See("プレゼントはありません", 90);
    play.Linger(1);
    EXPECT_EQ(*UserManager::IData().GameCoinPoint, before + 77);
    play.Press("履歴");
    play.See("× 70");
}
