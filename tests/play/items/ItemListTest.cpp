/*
 * Plays the item screen against a simulated server whose player is given a chosen stock. Tests set
 * the stock and stamina on the server first, then open home and the list, so that the client reads
 * the prepared values. Sales, snacks and bought capacity go through the dialogs, and rows,
 * counters and user data are compared with what the server should have left. Broken replies show
 * that the client counts anew instead of trusting its own figures.
 */
#include <gtest/gtest.h>

#include "data/player/DataStore.h"
#include "data/player/UserManager.h"
#include "engine/base/Time.h"
#include "features/items/PairEnhancementItemDialog.h"
#include "play/Sight.h"
#include "server/Items.h"
#include "tests/play/Home.h"
#include "ui/lists/SortButton.h"

using server::Item;
using server::ItemCategory;

namespace {

class ItemList : public testing::Test {
protected:
    // Clears the server's items before giving the new ones, so that quantities on the screen come
    // from the test alone. This has to happen before OpenHome, where the client starts reading.
    void OpenWith(const std::vector<Item>& items, const std::string& tab) {
        play.server.Change([&](server::Game& game) {
            auto call = server::Call::For(game, game.players.begin()->second);
            call.player->items.clear();
            for (const Item& item : items)
                server::Give(call, item);
        });
        play.OpenHome();
        play.Run("open ItemListScene");
        play.UntilCalm();
        play.Run("tap Tabs/" + tab);
        play.UntilCalm();
    }

    void SetStamina(int current, int most) {
        play.server.Change([&](server::Game& game) {
            server::Player& player = game.players.begin()->second;
            // The maximum is moved by the difference: a player with 30 who needs 100 gets 70
            // extra. The stamina is stamped with the present time, so that no time has passed in
            // which it could recover. Call this before OpenWith.
            player.extraStamina += most - player.MaxStamina();
            player.stamina = {current, engine::Time::WallSeconds()};
        });
    }
    void Answer() {
        play.UntilCalm();
        play.Run("tap Shade/ok");
        play.UntilCalm();
    }
    static engine::Toggle& ToggleOf(int character) {
        const std::string name = engine::WriteText(static_cast<N7::Itemlist::PlayerCharaType>(character));
        for (auto* button : engine::FindAll<N7::View::Thumb::SortButton>())
            if (button->ButtonType == name)
                return button->ToggleComponent();
        throw std::logic_error("the filter lacks " + name);
    }
    // In the order of the list: the name on the left, and the quantity.
    static std::vector<std::string> Pairs() {
        // Cells are gathered by their index in the list, since the order in which they are found
        // in the scene need not be the order on the screen. Cells that are switched off are left
        // out.
        std::map<int, std::string> byPlace;
        for (auto* cell : engine::FindAll<N7::Itemlist::PairEnhancementItemNode>())
            if (cell->node->IsActiveInTree())
                byPlace[cell->DataIndex()] = cell->leftCharacterIcon->name->text + cell->quantity->text;
        std::vector<std::string> pairs;
        for (const auto& [place, words] : byPlace)
            pairs.push_back(words);
        return pairs;
    }

    SettledPlay play;
};

}  // namespace

TEST_F(ItemList, ASaleRedrawsTheRowAndTheCounter) {
    OpenWith({{ItemCategory::EnhancementItem, 1, 4}}, "Noodles");
    play.See("×4");
    play.Press("売却");
    play.UntilCalm();
    play.Run("tap Shade/ok");
    play.UntilCalm();
    // A second dialog may follow the sale, and it is closed only if it is there.
    if (play::FindVisible("Shade/ok"))
        play.Run("tap Shade/ok");
    play.See("×3");
    play.See("3/");
}

TEST_F(ItemList, TheCounterFollowsABoughtCapacity) {
    OpenWith({{ItemCategory::EnhancementItem, 1, 4}}, "Noodles");
    const int before = *UserManager::IData().BoxCapacity;
    play.Press("拡張");
    play.Press("購入する");
    play.Until([&] { return *UserManager::IData().BoxCapacity > before; });
    // The capacity is read again after the purchase, so the expected text holds whatever number of
    // places one purchase adds.
    EXPECT_EQ(play::FindAny("Counter/Count")->Get<engine::Text>()->text,
              "4/" + std::to_string(*UserManager::IData().BoxCapacity));
}

TEST_F(ItemList, TheFoodOfPairsIsOneRowWhoseDialogFiltersSellsAndRemembers) {
    using Rows = std::vector<std::string>;
    using enum ItemCategory;
    OpenWith({{EnhancementItem, 21, 2}, {EnhancementItem, 22, 1}, {EnhancementItem, 23, 4}}, "Noodles");
    EXPECT_FALSE(play::ControlThatReads("売却"));
    // The three pairs hold 2, 1 and 4, which the single row adds up to 7.
    play.See("×7");
    EXPECT_FALSE(play::Sees("灯と雨")) << "the row counts those of all pairs";
    play.Press("確認");
    play.UntilCalm();
    ASSERT_EQ(Pairs().size(), 3u);
    EXPECT_TRUE(Pairs().front().ends_with("ミオリ×2"));
    play.Press("昇順");
    EXPECT_TRUE(Pairs().front().ends_with("ルチカ×4"));

    play.Press("絞り込み");
    play.UntilCalm();
    // Two characters may be chosen at once. Choosing 2, 3 and then 1 leaves 3 and 1, which only
    // one of the three pairs matches.
    for (const int character : {2, 3, 1})
        ToggleOf(character).SetOn(true);
    EXPECT_FALSE(ToggleOf(2).IsOn()) << "the third choice drops the first";
    EXPECT_FALSE(ToggleOf(100).IsOn());
    Answer();
    EXPECT_EQ(Pairs(), Rows{"陽坂トトカ×1"});

    play.Press("売却");
    Answer();
    // A pair that is sold out stays in the dialog with ×0 but loses its sell button. The row
    // outside then reads 2 + 0 + 4 = 6.
    EXPECT_EQ(Pairs(), Rows{"陽坂トトカ×0"});
    EXPECT_FALSE(play::ControlThatReads("売却"));
    play.Press("閉じる");
    play.See("×6");
    play.Press("確認");
    play.See("降順");
    EXPECT_EQ(Pairs(), Rows{"陽坂トトカ×0"});
}

TEST_F(ItemList, FoodOfPairsWhoseSaleGotNoReplyIsCountedAnew) {
    OpenWith({{ItemCategory::EnhancementItem, 21, 4}}, "Noodles");
    play.Press("確認");
    // With afterwards set, the server carries out the sale and only then answers with an error.
    // The client is told of a failure, yet has to end at 3 instead of 4.
    play.server.Break("PUT /my/enhancement_items/21/disposal/transactions/1",
                      {.status = 400, .code = "A0120", .message = "だめ", .afterwards = true});
    play.Press("売却");
    Answer();
    play.See("だめ");
    Answer();
    EXPECT_TRUE(Pairs().front().ends_with("×3"));
}

TEST_F(ItemList, SnacksAreEatenOneByOneOrAsManyAsFit) {
    SetStamina(35, 100);
    OpenWith({{ItemCategory::StaminaItem, 1, 20}}, "Misc");
    // Each snack restores 10. From 35 to 100 takes 65, so seven are offered. After one, 55 are
    // missing and six are offered. They end at 105, past the maximum, and the button for many goes
    // away.
    play.See("7個使う");
    play.Press("1個使う");
    Answer();
    play.See("×19");
    play.Press("6個使う");
    Answer();
    play.See("×13");
    EXPECT_EQ(*UserManager::IData().CurrentStamina, 105);
    EXPECT_FALSE(play::FindVisible("UseMany"));
}

TEST_F(ItemList, ASnackWhoseReplyFailedIsCountedAnew) {
    SetStamina(0, 75);
    OpenWith({{ItemCategory::StaminaItem, 2, 5}}, "Misc");
    play.See("2個使う");
    play.server.Break("PUT /my/stamina_items/2/transactions/1",
                      {.status = 400, .code = "A0120", .message = "だめ", .afterwards = true});
    play.Press("1個使う");
    Answer();
    play.See("だめ");
    Answer();
    play.See("×4");
    // This snack restores half of 75, rounded up to 38, so two are offered at first. One was used
    // before the error was sent, which leaves four.
    EXPECT_EQ(*UserManager::IData().CurrentStamina, 38);
}

TEST_F(ItemList, OneFailedListLeavesTheOthers) {
    play.server.Change([](server::Game& game) {
        game.players.begin()->second.items[ItemCategory::StaminaItem] = {{1, 21}};
    });
    play.OpenHome();
    // The fault is set after home has opened, so that it meets the request of the list. Clearing
    // the client's stamina items forces these to be fetched as well, and they have to arrive
    // although the other list fails.
    play.server.Break("GET /my/evolution_items", {.status = 400, .code = "A0120", .message = "だめ"});
    N7::Data::DataStore::SetStaminaItemData(nullptr);
    play.Run("open ItemListScene");
    play.See("だめ");
    Answer();
    play.Run("tap Tabs/Misc");
    play.See("×21");
}

TEST_F(ItemList, OtherItemsLeaveOutStonesAndListThoseOfTheStory) {
    // Both are evolution items. The one with 17 pieces is shown under Stones alone, the other by
    // its name under Misc.
    OpenWith({{ItemCategory::EvolutionItem, 10110, 17}, {ItemCategory::EvolutionItem, 20110}}, "Misc");
    play.See("傘屋の古いランタン");
    EXPECT_FALSE(play::Sees("×17"));
    play.Run("tap Tabs/Stones");
    play.See("×17");
}
