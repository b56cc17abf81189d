#include <gtest/gtest.h>

#include "data/player/DataStore.h"
#include "play/Sight.h"
#include "server/Items.h"
#include "tests/play/Home.h"

using server::Item;
using server::ItemCategory;

namespace {

class ItemList : public testing::Test {
protected:
    void OpenWith(const std::vector<Item>& items, const std::string& tab) {
        play.server.Change([&](server::Game& game) {
            auto call = server::Call::For(game, game.players.begin()->second);
            call.player->items.clear();
            for (const Item& item : items)
                server::Give(call, item);
        });
        play.OpenHome();
        play.Run("open ItemListScene");
        play.Wait(1);
        play.Run("tap Tabs/" + tab);
        play.Wait(0.5);
    }

    SettledPlay play;
};

}  // namespace

TEST_F(ItemList, ASaleRedrawsTheRowAndTheCounter) {
    OpenWith({{ItemCategory::EnhancementItem, 1, 4}}, "Noodles");
    play.See("×4");
    play.Press("売却");
    play.Wait(1);
    play.Run("tap Shade/ok");
    play.Wait(1);
    if (play::FindVisible("Shade/ok"))
        play.Run("tap Shade/ok");
    play.See("×3");
    play.See("3/");
}

TEST_F(ItemList, TheFoodOfPairsIsOneRowThatOpensTheirDialog) {
    OpenWith({{ItemCategory::EnhancementItem, 21, 2}}, "Noodles");
    EXPECT_FALSE(play::ControlThatReads("売却"));
    play.Press("確認");
    play.Press("絞り込み");
    play.Wait(1);
    play.Run("tap SettingView/ok");
    play.Press("売却");
    play.See("アイテム売却");
}

TEST_F(ItemList, OtherItemsLeaveOutStonesAndListThoseOfTheStory) {
    OpenWith({{ItemCategory::EvolutionItem, 10110, 17}, {ItemCategory::EvolutionItem, 20110}}, "Misc");
    play.See("ひび割れたランタン");
    EXPECT_FALSE(play::Sees("×17"));
    play.Run("tap Tabs/Stones");
    play.See("×17");
}
