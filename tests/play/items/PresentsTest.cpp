/*
 * Asks the server's present calls directly, without a screen, to check what a bulk receipt takes,
 * what it leaves and that a repeated request gives nothing more.
 */
#include <gtest/gtest.h>

#include "server/Items.h"
#include "server/presents/Presents.h"
#include "tests/play/Home.h"

using namespace server;

TEST(PresentCalls, BulkLeavesCardsAndWhatOverflowsAndNothingIsGivenTwice) {
    SettledPlay play;
    play.server.Change([](Game& game) {
        Call call = Call::For(game, game.players.begin()->second);
        const auto ask = [&](const std::string& name) {
            return Calls::Find(name, call.ids)->answer(call).json;
        };
        const Item noodles{ItemCategory::EnhancementItem, 1};
        call.player->Part<Presents>() = {};
        // The presents are numbered 1 to 3 in this order. Bulk takes the first, which fills the
        // room, and leaves the second and the card.
        SendPresent(call, {noodles.category, noodles.id, RoomFor(*call.player, noodles)}, "fits");
        SendPresent(call, noodles, "one too many");
        SendPresent(call, {ItemCategory::Card, 300010}, "card");

        ask("POST /my/gifts/bulk");
        EXPECT_EQ(RoomFor(*call.player, noodles), 0);
        EXPECT_EQ(call.player->Part<Presents>().waiting.size(), 2u);
        EXPECT_THROW(ask("PUT /my/gifts/2"), Refusal);

        // Drops the number that the refused request left behind, before the next path is looked
        // up.
        call.ids.clear();
        const std::string first = ask("PUT /my/gifts/3");
        EXPECT_NE(first.find("\"master_id\":300010"), std::string::npos);
        EXPECT_EQ(ask("PUT /my/gifts/3"), first) << "a second copy would have raised the potential";
        EXPECT_EQ(call.player->Part<Presents>().received.size(), 2u);
    });
}
