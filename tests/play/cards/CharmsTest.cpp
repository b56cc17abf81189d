/*
 * Plays the list of charms and their detail dialog against a test server: raising a level, sorting
 * and filtering, stepping between entries, and selling food for coins. Open sets up the purse and
 * the charms on the server and then walks to the list, and OpenFirst goes on to the first detail.
 * Change reaches the server's player both to alter it and to check it, so tests can compare what
 * the client shows with what the server has booked. A level costs coins and copies, and its effect
 * has to be ended before the dialog can be used again.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "data/master/MasterDataStore.h"
#include "data/player/DataStore.h"
#include "data/player/ItemData.h"
#include "data/player/UserManager.h"
#include "features/cards/AccessoryThumbnailListController.h"
#include "features/common/ModalUtil.h"
#include "play/Sight.h"
#include "screens/BackKeyManager.h"
#include "tests/play/Home.h"
#include "ui/bars/HeaderManager.h"
#include "ui/lists/SortButton.h"

using namespace N7::Data;
using engine::FindNode;
using N7::Utils::ModalUtil;
using play::FindVisible;
using testing::ElementsAre;

namespace {

const std::string Grid = "Page/Charms";
const std::string Detail = "AccessoryDetailView/";

class Charms : public testing::Test {
protected:
    // The copies are what a level uses up, beside the coins.
    struct Owned {
        int64_t id, masterId;
        int copies;
    };
    // Must run before the client loads anything, so the server is changed first and the home
    // screen opened after. It returns once the charms were requested and the grid has settled.
    void Open(const std::vector<Owned>& charms, int coins = 10'000) {
        MasterDataStore::Init(false);
        Change([&](server::Player& player) {
            player.money = coins;
            player.accessories.clear();
            for (const auto& [id, masterId, copies] : charms) {
                // The assignment yields the entry stored in the map, so the two lines below change
                // the server's charm and not a temporary.
                AccessoryData& charm = player.accessories[id] = AccessoryData(id, masterId);
                charm.quantity = copies;
                charm.money = 200;
            }
        });
        play.OpenHome();
        play.Run("tap Doors/Card");
        play.Run("tap Entries/Accessory");
        play.Server("GET /my/accessories");
        play.Until(Grid);
        play.UntilCalm();
    }
    // Runs at once on the first player, so it also serves to hold expectations about the server's
    // state.
    void Change(const std::function<void(server::Player&)>& change) {
        play.server.Change([&](server::Game& game) { change(game.players.begin()->second); });
    }
    void OpenFirst() {
        play.Tap(180, 320);
        play.Until(Detail + "Title");
        play.UntilCalm();
    }
    // Waits for the prompt to tap, for a tap before it would cut the effect short instead of
    // ending it.
    void EndEffect() {
        play.See("画面をタップ");
        play.Tap(800, 540);
        play.UntilCalm();
    }
    static AccessoryThumbnailListController& List() {
        return *FindVisible(Grid)->Get<AccessoryThumbnailListController>();
    }
    static std::vector<int64_t> Shown() {
        std::vector<int64_t> ids;
        for (const auto& charm : List().SortedData())
            ids.push_back(charm->id);
        return ids;
    }
    // Switches on the buttons whose type is listed and leaves the others as they are, so choices
    // confirmed earlier remain. The answer is the name of the closing button, ok or cancel.
    void Choose(std::initializer_list<const char*> values, const char* answer) {
        play.Tap(Grid + "/Menu/Narrow");
        play.UntilReachable("SettingView/Buttons/ok");
        for (auto* button : FindNode("/Dialogs")->GetAllInChildren<N7::View::Thumb::SortButton>(true))
            if (std::ranges::count(values, button->ButtonType))
                button->ToggleComponent().SetOn(true);
        play.Tap(std::string("SettingView/Buttons/") + answer);
        play.UntilGone("SettingView");
    }

    SettledPlay play;
};

TEST_F(Charms, ALevelIsPaidOnceAndShownAsAResult) {
    Open({{1, 1, 7}, {2, 2, 0}}, 500);
    OpenFirst();
    // Copies owned against copies needed. The first level takes two of the seven, which leaves
    // 5/4, and 200 of the 500 coins, which leaves 300.
    play.Expect(Detail + "Values/Level/Copies", "7/2");
    play.Tap(Detail + "Buttons/Submit");
    play.Tap(Detail + "Title");  // cuts the effect short
    play.UntilReads(Detail + "Values/Level/Copies", "5/4", 1.5);
    play.UntilCalm();
    play.Expect(Detail + "Values/Level/Copies", "5/4");
    play.Expect(Detail + "Stage/Reward/Count", "x1");
    EXPECT_TRUE(FindVisible(Detail + "Values/Status/Gain/Change"));
    EXPECT_EQ(*UserManager::IData().GameCoinPoint, 300);
    // The back key is blocked during the effect and must be free again even when the effect was
    // cut short.
    EXPECT_FALSE(N7::Utils::BackKeyManager::Instance()->IsBlocked());

    play.Tap(Detail + "Buttons/Submit");  // the last 300 coins are just enough
    play.See("レベルアップ");
    // Pressed while the effect runs; the detail must survive it, as the checks below still read
    // from it.
    play.Back();
    EndEffect();
    // At level 3 the button is gone, whereas a mere lack of coins leaves it visible but locked.
    EXPECT_FALSE(FindVisible(Detail + "Buttons/Submit"));
    Change([](server::Player& player) {
        EXPECT_EQ(player.money, 0);
        EXPECT_EQ(player.braveCoin, 2);
        EXPECT_EQ(player.accessories[1].level, 3);
    });
    EXPECT_EQ(*UserManager::IData().BraveCoinPoint, 2);

    // Going to the neighbour and back shows that the raised level was stored in the list's entry
    // and not just in the open view.
    play.Tap(Detail + "Next");
    play.UntilCalm();
    play.Expect(Detail + "Title/Name", "雨ふり人形");
    play.Tap(Detail + "Prev");
    play.UntilCalm();
    play.Expect(Detail + "Values/Level/Value", "3");
    play.Tap(Detail + "Values/Skill");
    play.Until("SkillDetail");
}

TEST_F(Charms, TwoQuickTapsBuyOneLevel) {
    // Thirty copies and the default purse would pay for a second level too, so a second accepted
    // tap would show as level 3.
    Open({{1, 1, 30}});
    OpenFirst();
    const engine::Vec2 button = play::MiddleOf(*FindVisible(Detail + "Buttons/Submit"));
    // The place is taken once and tapped without waiting. MiddleOf counts y from the bottom and
    // Tap from the top, hence the subtraction from the screen's height of 1080.
    for (int tap = 0; tap < 4; ++tap)
        play.Tap(button.x, 1080 - button.y);
    play.Linger(2);
    Change([](server::Player& player) { EXPECT_EQ(player.accessories[1].level, 2); });
}

TEST_F(Charms, OneCoinTooFewLocksTheButton) {
    // Two copies are enough for the first level, so the missing coin alone, 199 against 200, locks
    // the button.
    Open({{1, 1, 2}}, 199);
    OpenFirst();
    EXPECT_FALSE(FindVisible(Detail + "Buttons/Submit")->Get<engine::Button>()->interactable);
    play.Expect(Detail + "Values/Payment/Left", "-1");
}

TEST_F(Charms, ARefusedLevelChangesNothingAndLeavesTheWayToTheOthers) {
    Open({{1, 1, 2}, {2, 2, 0}});
    OpenFirst();
    // Takes the copies away behind the client's back: its button is still open, and the refusal
    // comes from the server.
    Change([](server::Player& player) { player.accessories[1].quantity = 0; });
    play.Tap(Detail + "Buttons/Submit");
    play.See("足りません");
    play.Run("tap ok");
    play.UntilCalm();
    EXPECT_EQ(*UserManager::IData().GameCoinPoint, 10'000);
    play.Tap(Detail + "Next");
    play.UntilCalm();
    play.Expect(Detail + "Title/Name", "雨ふり人形");
}

TEST_F(Charms, AnEmptyReplyIsAFailedCall) {
    Open({{1, 1, 2}});
    OpenFirst();
    // An empty object is valid JSON but lacks the charm, so it has to be reported like any other
    // failure.
    play.server.Break("PUT /my/accessories/{id}", {.times = 1, .reply = "{}"});
    play.Tap(Detail + "Buttons/Submit");
    play.See("エラー");
}

TEST_F(Charms, ThoseReadyToRiseComeFirstInBothDirections) {
    Open({{1, 2, 1}, {2, 1, 5}, {3, 9, 1}, {4, 5, 0}});
    EXPECT_THAT(Shown(), ElementsAre(2, 4, 1, 3)) << "by element, then rarity";
    // By quantity, charms 3 and 2 can rise and stand before 4 and 1. Turning the order swaps the
    // two within each group, but the groups keep their places.
    Choose({"Quantity"}, "ok");
    EXPECT_THAT(Shown(), ElementsAre(3, 2, 4, 1));
    play.Tap(Grid + "/Menu/Order");
    EXPECT_THAT(Shown(), ElementsAre(2, 3, 1, 4));
    Choose({"SR"}, "cancel");
    // Builds the list afresh, which would bring out a filter left behind by the cancelled choice.
    List().Refresh();
    EXPECT_EQ(Shown().size(), 4u);
    Choose({"N", "Red"}, "ok");
    EXPECT_THAT(Shown(), ElementsAre(2));
}

TEST_F(Charms, AMixedListLeadsFromCardsToCharmsAndBack) {
    play.OpenHome();
    const auto card = engine::MakeShared<CardData>(100010);
    ModalUtil::CardOpne(
        card, ModalUtil::Entries{ModalUtil::Card(), card, engine::MakeShared<AccessoryData>(1),
                                 engine::MakeShared<AccessoryData>(2), engine::MakeShared<CardData>(200030)});
    play.See("はじめての灯");
    EXPECT_FALSE(FindVisible("Prev"));
    for (const char* next : {"木の鈴", "雨ふり人形", "焼きたてをどうぞ"}) {
        play.UntilCalm();
        play.Tap("Next");
        play.See(next, 3);
    }
}

TEST_F(Charms, SoldFoodBecomesCoins) {
    Change([](server::Player& player) { player.items[ItemCategory::EnhancementItem][2] = 5; });
    play.OpenHome();
    const auto food = engine::MakeShared<EnhancementItemData>();
    food->id = food->master_id = 2;
    food->quantity = 5;
    // Starts the cache empty, so the two pieces found at the end can only have come from the
    // sale's reply.
    DataStore::SetEnhancementItemData(engine::MakeShared<DataStore::Records<EnhancementItemData>>());
    int told = 0;
    ModalUtil::DisposeEnhacementItem(food, [&] { ++told; });
    // The dialog begins with one piece, and two taps make it three: at 120 coins each that is 360,
    // with two of the five left over.
    play.Run("tap More");
    play.Run("tap More");
    play.Expect("ItemSaleDialog/Total/Value", "360");
    play.Expect("ItemSaleDialog/Purse/Value", "10,360");
    play.Run("tap ItemSaleDialog/ok");
    play.Until([&] { return told == 1; });
    EXPECT_EQ(*UserManager::IData().GameCoinPoint, 10'360);
    EXPECT_EQ(DataStore::EnhancementItemData()->at(2)->quantity, 2);
    Change([](server::Player& player) { EXPECT_EQ(player.money, 10'360); });
}

TEST_F(Charms, TheNextLevelIsOfferedAsSoonAsThePurseIsRight) {
    Open({{1, 1, 7}}, 500);
    OpenFirst();
    // Together with the load started below, these delays keep a header request open while the
    // level is being paid, so the replies overlap.
    play.server.Break("GET /my/header", {.delay = 4, .times = 2});
    play.server.Break("PUT /my/accessories/{id}", {.delay = 6, .times = 1, .afterwards = true});
    HeaderManager::Instance()->LoadData();
    play.Tap(Detail + "Buttons/Submit");
    EndEffect();
    // The first level leaves 300 of the 500 coins, exactly the price of the second, and five
    // copies against the four needed. The button must therefore be open as soon as the purse reads
    // right.
    play.Until([] { return *UserManager::IData().GameCoinPoint == 300; });
    EXPECT_TRUE(FindVisible(Detail + "Buttons/Submit")->Get<engine::Button>()->interactable);
}

}  // namespace
