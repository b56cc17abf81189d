/*
 * Plays the club's errand screens against a simulated server: orders are handed to a player, a
 * pair of cards is sent out, time is moved on and the reward is collected. Club gives each test
 * its own play and the taps that most of them share, from Open, which enters the club, to Send,
 * which picks an order and two cards and skips the cut-in. Changes to the server and broken
 * replies have to be set up before the step that makes the screen ask. Expectations look at what
 * is visible, at what the server received, and at the client's cached data.
 */
#include <gmock/gmock.h>

#include <ranges>

#include "app/device/Platform.h"
#include "data/api/Ask.h"
#include "data/api/ClubWorking.h"
#include "data/api/PlayerLists.h"
#include "data/master/CardTables.h"
#include "data/master/ClubTables.h"
#include "data/master/MasterDataStore.h"
#include "data/player/ClubWorkingNotices.h"
#include "data/player/DataStore.h"
#include "data/player/UserManager.h"
#include "engine/base/Time.h"
#include "engine/scene/World.h"
#include "features/cards/CardThumbListController.h"
#include "features/club/OrderView.h"
#include "features/club/RootController.h"
#include "features/common/CardThumbnail.h"
#include "features/common/cutscenes/CardAutoCombineController.h"
#include "flow/title/StartSceneController.h"
#include "play/Holdings.h"
#include "play/Sight.h"
#include "server/Items.h"
#include "tests/play/Ear.h"
#include "tests/play/Home.h"
#include "ui/bars/FooterManager.h"
#include "ui/bars/HeaderManager.h"

using namespace N7::ClubWorking;
using N7::Data::MasterDataStore;
using play::FindVisible;
using play::Sees;
using server::Item;
using server::ItemCategory;
using testing::Contains;
using testing::ElementsAre;

namespace {

constexpr int64_t Umbrellas = 1, Cart = 2, Patrol = 3, Fair = 4, Bridge = 5, Lost = 8;  // orders
constexpr int64_t Miori = 1, Sorane = 2, Ruchika = 3, Kagane = 4, Miori2 = 10;          // cards
constexpr int64_t Isumi = 90;                                                           // speaks slowly
constexpr auto CutIn = "Club/Play";
constexpr auto AskSlots = "GET /my/club_working/slots";
constexpr auto SetOut = "POST /my/club_working/workings/start";
constexpr auto Collect = "POST /my/club_working/workings/1/result";
// A slot whose errand ended long ago: with a finish time of 1 the slot is taken and its reward is
// already waiting to be collected.
const std::string BusySlot =
    R"({"id": 1, "club_working_id": 1, "club_order_master_id": 1, "finishment_time": 1,
    "primary_user_card_id": 1, "secondary_user_card_id": 2})";

class Club : public testing::Test {
protected:
    // Changes only the server's record of the first player, so at least one must exist. What a
    // screen has already loaded stays as it was until it asks again, and several tests use that
    // gap to make the client's counts out of date.
    void Change(const std::function<void(server::Player&)>& change) {
        play.server.Change([&](server::Game& game) { change(game.players.begin()->second); });
    }
    // Replaces the player's whole set of orders, so an empty map means that no order is held. The
    // server must be changed before home opens, because the screens load from it afterwards, and
    // the flag is set before Enter so that the club finds it true on the first visit.
    void Open(const std::map<int64_t, int32_t>& orders) {
        Change([&](server::Player& player) { player.items[ItemCategory::ClubWoirkingOrder] = orders; });
        play.OpenHome();
        UserManager::Cache().AlreadyShowClubWorking = true;
        Enter();
    }
    void Enter() {
        play.Press("部活動");
        play.Scene("ClubWorkingScene");
        play.UntilCalm();
    }
    // Returns null when the card has no cell in the grid, which tests use to show that a card is
    // left out. The grid itself must be visible, since it is used without a check.
    CardThumbnail* Cell(int64_t card) {
        for (auto* cell : FindVisible("Members/Grid")->GetAllInChildren<CardThumbnail>())
            if (cell->CardId == card)
                return cell;
        return nullptr;
    }
    // The card must have a cell. A node's middle is measured from the bottom and a tap from the
    // top of a screen 1080 high, so a middle at y 800 is tapped at 280. The wait afterwards lets
    // the marks on the cells settle before they are read.
    void TapCard(int64_t card) {
        const engine::Vec2 middle = play::MiddleOf(*engine::Ref<CardThumbnail>(Cell(card))->node);
        play.Tap(middle.x, 1080 - middle.y);
        play.UntilCalm();
    }
    // The button is found by its text alone, so the caller does not say which order is taken. It
    // ends on the page where the pair is chosen, with nobody picked by this method.
    void ChooseOrder() {
        play.Press("依頼を選ぶ");
        play.Press("選ぶ");
        play.UntilCalm();
    }
    // Miori is tapped first and so becomes the leader, Sorane her partner. Both must be at home,
    // because TapCard needs their cells.
    void ChooseAll() {
        ChooseOrder();
        TapCard(Miori);
        TapCard(Sorane);
    }
    void Send() {
        ChooseAll();
        play.Press("部活動をはじめる");
        Skip();
    }
    // The first wait makes the tap count, the second gives the cut-in time to go before it is
    // looked for. Play therefore runs on for at least 1.2 seconds here, which is why an errand
    // just sent has already lost part of its first minute.
    void Skip() {
        constexpr double betweenSkips = 0.6;  // a quicker one would not count
        play.Until(CutIn);
        play.Wait(betweenSkips);
        play.Tap(800, 540);
        play.Wait(betweenSkips);
        EXPECT_FALSE(FindVisible(CutIn));
    }
    void CloseMessage() {
        play.Run("tap Dialogs/ok");
        play.UntilCalm();
    }
    // From the top; 0 is the closing notice.
    std::vector<int64_t> Listed() {
        // Rows are keyed by their place in the data, because the order in which the nodes are
        // found need not be the order on the screen. Rows met with places 2, 0, 1 come out as 0,
        // 1, 2.
        std::map<int, int64_t> rows;
        for (const auto* row : FindVisible("Orders/List")->GetAllInChildren<OrderView>())
            rows[row->DataIndex()] = row->Shown() ? row->Shown()->master_id : 0;
        std::vector<int64_t> ids;
        for (const auto& [place, id] : rows)
            ids.push_back(id);
        return ids;
    }
    // Switches to the order page directly instead of through a free slot, so no slot has been
    // chosen when an order is picked.
    void OpenOrdersWithoutASlot() {
        auto* screen = engine::Find<RootController>();
        screen->SwitchWindow("Orders", screen->GetCurrentActiveWindow());
        play.Until("Orders/List");
        play.UntilCalm();
    }
    // The canned text is read into its entity and written out again, so the reply has been through
    // both directions of that entity's JSON code before the client reads it.
    template <class Entity>
    void AnswerCanned(const std::string& call) {
        play.server.Break(call, {.reply = engine::ToJson(Entity::FromJson(Entity::Canned))});
    }
    // Compares the client's cache with the server's player at the present time, and an empty text
    // means that they agree. The comparison runs inside Change because only there is the server's
    // player at hand.
    std::string CacheDifferences() {
        std::string found;
        Change([&](server::Player& player) {
            found = play::CacheDifferences(player, engine::Time::WallSeconds());
        });
        return found;
    }
    // Looks only at lines recorded since this test began, as the platform's record goes on from
    // test to test. The text is that of the Umbrellas order, so the answer means something only
    // after that errand was sent.
    bool WasNotified() const {
        return std::ranges::any_of(Platform::Current().Record() | std::views::drop(noted),
                                   [](const std::string& line) {
                                       return line.find("落とし物を届けてから帰ってきました") != line.npos;
                                   });
    }

    // Declared before play, and so counted before play is built: whatever starting up records
    // already belongs to this test.
    const size_t noted = Platform::Current().Record().size();  // by the tests before
    SettledPlay play;
};

}  // namespace

// Follows one errand through its whole life: running, announced, badged at home, collected, and
// its slot free again.
TEST_F(Club, AnErrandIsAnnouncedAndItsBadgeGoesWithItsBoxes) {
    Open({{Umbrellas, 1}});
    Send();
    // The errand takes 1800 seconds, and the cut-in has used up a few of them, so 29 full minutes
    // are left.
    EXPECT_TRUE(Sees("あと29分"));
    play.Press("依頼を選ぶ");
    play.See("依頼書を持っていません");
    play.Back();
    play.Until("Slots/Board");

    // Leaves less than 30 of the 1800 seconds, enough to go home and come back before the end. The
    // first check below therefore has to find no notice yet.
    play.Later(1770);
    play.Back();
    play.Scene("HomeScene");
    Enter();
    EXPECT_FALSE(WasNotified());
    play.Until("Run/Done");
    // The slot may show the end a moment before the notice is recorded, so the notice gets two
    // seconds to follow.
    play.Until([this] { return WasNotified(); }, 2);
    play.See("報酬を受け取る");
    play.Back();
    play.Scene("HomeScene");
    play.Until("Doors/Club/Badge");
    EXPECT_TRUE(*FooterManager::Instance()->HasCompleteClubWorking);

    Enter();
    play.Press("報酬を受け取る");
    Skip();
    EXPECT_FALSE(*FooterManager::Instance()->HasCompleteClubWorking);
    EXPECT_TRUE(FindVisible("Chest"));
    play.Back();
    play.UntilGone("Chest", 0.2);  // the key skips like a tap
    // The first Back was spent on the chest, so leaving the result takes a second one.
    play.Back();
    play.See("空いている活動枠");
    EXPECT_FALSE(FindVisible("Run"));
}

// Dropping the planned notices and marking the start as a first one imitates a restarted app. The
// notice can then come only if it is planned anew. At 1740 of 1800 seconds at most a minute is
// left, and 70 seconds cover it.
TEST_F(Club, AnErrandIsAnnouncedAlsoAfterANewStart) {
    Open({{Umbrellas, 1}});
    Send();
    play.Later(1740);
    ClubWorkingNotices::CancelAllLocalPush();
    StartSceneController::IsFirst() = true;
    play.Open("HomeScene");
    play.Until([this] { return WasNotified(); }, 70);
}

TEST_F(Club, AnErrandIsAnnouncedWhenThePlayerWantsNoticesAgain) {
    Open({{Umbrellas, 1}});
    Send();
    play.Later(1740);
    play.Run("tap Doors/Menu");
    play.Scene("MenuScene");
    // Two rounds flip the switch twice, so it ends as it began but with the other setting saved in
    // between. The notice dropped by the first save must be planned again by the second.
    for (int save = 0; save < 2; ++save)
        for (const char* step : {"Entries/System", "ClubWorking/Switch", "Buttons/Save"}) {
            play.UntilReachable(step);
            play.Tap(step);
            play.UntilCalm();
        }
    play.Until([this] { return WasNotified(); }, 70);
}

TEST_F(Club, AnErrandThatWasFinishedAtOnceIsNotAnnounced) {
    Open({{Umbrellas, 1}});
    Send();
    play.Later(1740);
    play.Back();
    play.Scene("HomeScene");
    Enter();  // a minute is left
    play.Press("ようすを見る");
    play.Press("すぐに完了");
    play.Press("完了する");
    play.See("依頼「落とし物を届けて」を完了しました！");
    // The errand would have ended within the minute that was left. Playing on for 70 seconds
    // passes that moment, since a notice that was still planned would come only then.
    play.Linger(70);
    EXPECT_FALSE(WasNotified());
}

// The order of the rows is checked for both directions and two kinds of sorting. The closing
// notice, listed as 0, has to stay at the end whichever way the orders run.
TEST_F(Club, OrdersSortWithTheNoticeLast) {
    Open({{Umbrellas, 12}, {Cart, 1}, {Patrol, 1}, {Bridge, 1}});
    play.Press("依頼を選ぶ");
    play.See("x12");
    EXPECT_THAT(Listed(), ElementsAre(Patrol, Cart, Umbrellas, Bridge, 0));
    play.Press("降順");
    play.UntilCalm();
    // This is not the mirror image of the first list: Umbrellas stays ahead of Bridge in both
    // directions, while Cart and Patrol change places. Orders that tie keep their order when the
    // direction turns.
    EXPECT_THAT(Listed(), ElementsAre(Umbrellas, Bridge, Cart, Patrol, 0));

    const auto sortBy = [&](const char* kind, const char* answer) {
        play.Tap("Orders/Menu/Setting");
        play.Press(kind);
        play.Tap(std::string("SettingView/") + answer);
        play.UntilCalm();
    };
    // Cancelling must throw the picked kind away, so turning the direction back has to give the
    // very first list again.
    sortBy("入手順", "cancel");
    play.Press("昇順");
    play.UntilCalm();
    EXPECT_THAT(Listed(), ElementsAre(Patrol, Cart, Umbrellas, Bridge, 0));
    // Cart takes two hours and Umbrellas half an hour, so this list runs from long to short
    // although the button pressed last read 昇順. The button names the direction in force, and
    // pressing it leaves that direction.
    sortBy("所要時間", "ok");
    EXPECT_THAT(Listed(), ElementsAre(Patrol, Cart, Bridge, Umbrellas, 0));
}

// Miori and Miori2 are two cards of one character, so they can never go together. The test swaps
// one for the other, then sends a pair and looks at who is left.
TEST_F(Club, APairIsTwoCharactersWhoAreAtHome) {
    Open({{Umbrellas, 2}});
    ChooseOrder();
    TapCard(Miori);
    play.Press("降順");
    play.UntilCalm();
    EXPECT_TRUE(Cell(Miori)->GetCurrentlyInParty());
    // The grey cell still takes a tap: choosing Miori2 replaces Miori instead of adding a third
    // state. Letting Miori2 go clears the grey from Miori as well.
    EXPECT_TRUE(Cell(Miori2)->grayOutImage->IsActive());
    TapCard(Miori2);
    EXPECT_FALSE(Cell(Miori)->GetCurrentlyInParty());
    EXPECT_TRUE(Cell(Miori2)->GetCurrentlyInParty());
    TapCard(Miori2);
    EXPECT_FALSE(Cell(Miori2)->GetCurrentlyInParty());
    EXPECT_FALSE(Cell(Miori)->grayOutImage->IsActive());

    // Sorane is tapped first this time, so her id, 2, must be sent as the primary card.
    TapCard(Sorane);
    TapCard(Miori);
    play.Press("部活動をはじめる");
    // The cut-in is left to play to its end here, because the slots have to appear underneath
    // while it is still visible.
    play.Until(CutIn);
    play.Until("Slots/Run");
    EXPECT_TRUE(FindVisible(CutIn)) << "it ends over the slots";
    play.UntilGone(CutIn);
    EXPECT_EQ(engine::ToJson(play.server.Body(SetOut)["club_working"]["primary_user_card_id"]), "2");

    ChooseOrder();
    // Miori2 is missing too although that card was not sent, since her character is away with
    // Miori.
    EXPECT_FALSE(Cell(Miori) || Cell(Miori2) || Cell(Sorane));
    EXPECT_TRUE(Cell(Ruchika));
}

TEST_F(Club, WhoIsAwayLeavesTheFilter) {
    Open({{Umbrellas, 2}});
    ChooseOrder();
    TapCard(Ruchika);
    auto& cards = *FindVisible("Members")->GetInChildren<CardThumbListController>();
    // The grid now shows Miori's character only. Ruchika was chosen before and stays chosen while
    // hidden, so a tap on Miori completes the pair. Once Miori is away this filter would leave
    // nobody, so it has to let go and show Sorane again.
    cards.SetCharaType({static_cast<int32_t>(Cell(Miori)->CharacterId)});
    cards.Refresh();
    play.UntilCalm();
    EXPECT_FALSE(Cell(Sorane));
    TapCard(Miori);
    play.Press("部活動をはじめる");
    Skip();
    ChooseOrder();
    EXPECT_TRUE(Cell(Sorane));
}

// Cart takes 120 minutes. After 30 of them the price is 20, more than the 15 in the purse, and
// declining the shop must create no transaction. After 31 more, 59 minutes are left and the price
// is 10, which leaves 15 - 10 = 5.
TEST_F(Club, FinishingAtOnceFollowsTheClockAndThePurse) {
    Change([](server::Player& player) { player.billingPoint = 15; });
    Open({{Cart, 1}});
    Send();
    play.Later(30 * 60);
    play.Press("ようすを見る");
    play.Press("すぐに完了");
    play.Until("QuickFinishConfirm/Notice");
    play.Expect("Price/Count", "20");
    play.Press("完了する");
    play.Press("やめとく");
    EXPECT_EQ(play.server.Count("POST /my/club_working/workings/1/transactions"), 0);

    play.Press("すぐに完了");
    // The dialog stays open while the clock moves, so the price has to change in place, without
    // being opened again.
    play.Until("QuickFinishConfirm");
    play.Later(31 * 60);
    play.UntilReads("Price/Count", "10", 1.5);
    play.Press("完了する");
    play.See("依頼「坂の上まで荷運び」を完了しました！");
    EXPECT_EQ(*UserManager::IData().BillingPoint, 5);
}

// Loses the reply to each of three calls once. After each loss the player must find a way on, and
// the errand may cost one order only.
TEST_F(Club, LostRepliesLeaveAWayOnAndCountOnce) {
    ExpectErrors("500");
    // Set before Open, because entering the club is what asks for the slots.
    play.server.Break(AskSlots, {.status = 500, .times = 1});
    Open({{Umbrellas, 2}});
    CloseMessage();
    EXPECT_FALSE(FindVisible("Waiting/loading[auto]"));
    play.Back();
    play.Scene("HomeScene");
    Enter();

    // With afterwards the server has done its work when the reply fails: the player reads an error
    // although the errand is running. The same holds for collecting below, where the second press
    // must still bring the result.
    play.server.Break(SetOut, {.status = 500, .times = 1, .afterwards = true});
    ChooseAll();
    play.Press("部活動をはじめる");
    CloseMessage();
    play.Later(1800);
    for (int page = 0; page < 3; ++page) {
        play.Back();
        play.UntilCalm();
    }
    play.server.Break(Collect, {.status = 500, .times = 1, .afterwards = true});
    play.Press("報酬を受け取る");
    CloseMessage();
    play.Press("報酬を受け取る");
    play.See("依頼「落とし物を届けて」を完了しました！");
    // Two orders were held and one errand was sent, so one is left. A start counted twice would
    // leave none.
    Change([](server::Player& player) {
        EXPECT_EQ(player.items[ItemCategory::ClubWoirkingOrder][Umbrellas], 1);
    });
}

TEST_F(Club, ADuplicateMeltsIntoItsCardAndALeftResultIsForgotten) {
    Open({{Lost, 1}});
    Send();
    play.Press("ようすを見る");
    play.Press("すぐに完了");
    play.Press("完了する");
    // The reward of this order is a card the player owns already. It raises that card's potential
    // to 1, and the cached card must show this while the animation is still running.
    play.Until(&CardAutoCombineController::HasAnimation);
    EXPECT_EQ(N7::Data::DataStore::GetCardData(Ruchika)->potential, 1);
    play.TapUntil(
        800, 200, [] { return !CardAutoCombineController::HasAnimation(); }, 20);

    play.Press("なかよし度");
    play.Scene("FamiliarityListScene");
    play.UntilCalm();
    play.Expect("Chalk/Partner", "霧笛ソラネ");
    EXPECT_FALSE(FindVisible("Detail/Next"));
    // Leaves the result through the bar instead of closing it. On the next visit the club must
    // open on its slots, not on the old result.
    play.Tap("Doors/Home");
    play.Scene("HomeScene");
    Enter();
    EXPECT_TRUE(Sees("空いている活動枠"));
}

TEST_F(Club, TheLeaderSaysHerWholeLineBeforeTheyGoOn) {
    Change([](server::Player& player) { player.cards[Isumi] = N7::Data::CardData(Isumi, 300080, 1); });
    Open({{Umbrellas, 1}});
    // Has to exist before the errand starts, since it gathers what is heard from then on.
    const Ear ear;
    ChooseOrder();
    TapCard(Isumi);
    TapCard(Miori);
    play.Press("部活動をはじめる");
    // No skip here: the end of the voice is heard only if the cut-in waits for the slow speaker,
    // both at the start and at the reward. Isumi was tapped first, so she leads and speaks.
    play.Until(CutIn);
    play.UntilGone(CutIn);
    EXPECT_THAT(ear.heard, Contains("VOICE/activity_receive_08/end"));
    play.Later(1800);
    play.Press("報酬を受け取る");
    play.Until(CutIn);
    play.UntilGone(CutIn);
    EXPECT_THAT(ear.heard, Contains("VOICE/activity_complete_08/end"));
}

TEST_F(Club, ABigHitIsCelebrated) {
    Open({{Umbrellas, 1}});
    Send();
    play.Later(1800);
    // Replaces the reward that the server would work out, so that a big hit, a full box and three
    // kinds of items come together in one result.
    play.server.Break(Collect, {.reply = R"({"club_working_result": {"big_hit": true, "lacked_room": true,
        "reward_items": [{"item_category": 13, "quantity": 12345}, {"item_category": 32, "item_master_id": 2, "quantity": 777},
                         {"item_category": 2, "item_master_id": 5, "quantity": 1, "reward_box_type": 1}],
        "character_familiarity": {"familiarity": 9, "rank": 1, "before_rank": 1}}})"});
    play.Press("報酬を受け取る");
    play.See("大成功！");
    play.See("12,345");
    play.UntilReachable("Result/Ok");
    EXPECT_FALSE(Sees("777")) << "a buff shows no count";
    EXPECT_TRUE(Sees("持ちきれない分は、プレゼントボックスに届けました。"));
}

TEST_F(Club, WithoutASlotTheOrderPageTakesTheFirstFreeOne) {
    play.server.Break(AskSlots,
                      {.reply = R"({"club_working_slots": [)" + BusySlot + R"(, {"id": 2}, {"id": 3}]})"});
    Open({{Umbrellas, 2}});
    OpenOrdersWithoutASlot();
    play.Press("選ぶ");
    play.UntilCalm();
    TapCard(Ruchika);
    TapCard(Kagane);
    play.Press("部活動をはじめる");
    Skip();
    // Slot 1 is busy while 2 and 3 are free, so the request has to name 2.
    EXPECT_EQ(engine::ToJson(play.server.Body(SetOut)["club_working"]["user_club_working_slot_id"]), "2");
}

TEST_F(Club, WithoutAFreeSlotNoOrderCanBeChosen) {
    play.server.Break(AskSlots, {.reply = R"({"club_working_slots": [)" + BusySlot + "]}"});
    Open({{Umbrellas, 1}});
    OpenOrdersWithoutASlot();
    // The only slot is busy, so the order is listed but its button must be dead.
    EXPECT_FALSE(FindVisible("Orders/List")->GetInChildren<OrderView>()->button->interactable);
    play.Back();
    play.See("報酬を受け取る");
}

TEST_F(Club, AnOrderThatExpiresIsRefusedAndThenLeftOut) {
    Open({{Fair, 1}});
    auto& row =
        const_cast<N7::Data::MasterClubWorkingOrderData&>(*MasterDataStore::GetClubWorkingOrder(Fair));
    // The row belongs to the master data and not to this fixture, so its old date is kept and put
    // back at the end for the tests that follow.
    const auto kept = std::exchange(row.expired_at, "2037-12-31 23:59:00");
    play.Press("依頼を選ぶ");
    play.See("2037/12/31 23:59");
    // The order expires while the list is open: its button is still there, but the press is
    // refused. Only when the list is opened again is the order left out, and then not even the
    // closing notice remains.
    row.expired_at = "2020-01-01 00:00:00";
    play.Press("選ぶ");
    play.See("この依頼書は使用期限が過ぎています");
    CloseMessage();
    play.Back();
    play.Press("依頼を選ぶ");
    play.UntilCalm();
    EXPECT_THAT(Listed(), ElementsAre());
    row.expired_at = kept;
}

TEST_F(Club, NoSlotsAtAllLeadToTheTitle) {
    play.server.Break(AskSlots, {.reply = R"({"club_working_slots": []})"});
    Open({});
    play.Tap("Dialogs/cancel");
    play.Scene("StartScene");
}

TEST_F(Club, AShortageLeadsToTheShopAndBack) {
    Change([](server::Player& player) { player.billingPoint = 0; });
    Open({{Cart, 1}});
    Send();
    play.Press("ようすを見る");
    play.Press("すぐに完了");
    play.Press("完了する");
    play.Press("ショップで購入");
    play.Scene("ShopScene");
    play.UntilCalm();
    play.Back();
    play.UntilGone("CloseShop");
    play.Press("戻る");
    // Neither the shop nor the way back may touch the errand: Cart's two hours are still running
    // down.
    play.See("あと1時間59分");
}

TEST_F(Club, OrdersThatComeMeanwhileCanBeUsed) {
    const auto hold = [&](int32_t count) {
        Change([=](server::Player& player) {
            player.items[ItemCategory::ClubWoirkingOrder][Umbrellas] = count;
        });
    };
    Open({});
    play.Press("依頼を選ぶ");
    play.See("依頼書を持っていません");
    HeaderManager::ShowShop("");
    play.Scene("ShopScene");
    play.UntilCalm();
    // Given on the server while the shop covers the club, so the list can show x1 only if it asks
    // again when the shop closes.
    hold(1);
    play.Tap("CloseShop");
    play.See("x1");

    // The server refuses a count that is out of date, and asks to choose again.
    ExpectErrors("A0120");
    hold(2);
    play.Press("選ぶ");
    play.UntilCalm();
    TapCard(Miori);
    // The card arrives while the pair is being chosen. TapCard needs a cell for it, so the open
    // grid has to take up the renewed list.
    Change([](server::Player& player) { player.cards[90] = N7::Data::CardData(90, 200060, 1); });
    RunOn(N7::Data::Renew(N7::Data::PlayerList::Cards));  // as after a purchase
    play.UntilCalm();
    TapCard(90);
    play.Press("部活動をはじめる");
    CloseMessage();
    play.Back();
    play.UntilCalm();
    play.Back();
    play.See("x2");
}

TEST_F(Club, WhoGetsMoreOfTheChosenOrderElsewhereCanStillSendThem) {
    Open({{Umbrellas, 1}});
    ChooseAll();
    play.Tap("Doors/Menu");
    play.Scene("MenuScene");
    Change([](server::Player& player) { ++player.items[ItemCategory::ClubWoirkingOrder][Umbrellas]; });
    play.Back();
    // The count is renewed on return, while the chosen order and both cards must survive the visit
    // to the menu, or the button below would send nobody.
    play.See("x2");
    play.Press("部活動をはじめる");
    Skip();
    play.Until("Slots/Run");
}

TEST_F(Club, WhoMissesTheAnswerSendsThemOnceWithOneOrder) {
    ExpectErrors("A9999");
    Open({{Umbrellas, 3}});
    ChooseAll();
    // The errand is already under way on the server when this error arrives. The second press must
    // therefore join it rather than start another: of three orders two remain, on the server, on
    // the screen and in the cache.
    play.server.Break(SetOut, {.status = 500, .code = "A9999", .times = 1, .afterwards = true});
    play.Press("部活動をはじめる");
    CloseMessage();
    play.Press("部活動をはじめる");
    Skip();
    play.Until("Slots/Run");
    Change([](server::Player& player) {
        EXPECT_EQ(player.items[ItemCategory::ClubWoirkingOrder][Umbrellas], 2);
    });
    play.Press("依頼を選ぶ");
    play.See("x2");
    EXPECT_EQ(CacheDifferences(), "");
}

TEST_F(Club, TheOrderOfAnErrandIsGoneEverywhere) {
    Open({{Umbrellas, 3}});
    Send();
    play.UntilCalm();
    EXPECT_EQ(CacheDifferences(), "");
}

TEST_F(Club, APairWithAGuestHasNoWayToItsRoom) {
    Open({{Umbrellas, 1}});
    auto& row =
        const_cast<N7::Data::MasterCardData&>(*N7::Data::DataStore::GetCardData(Sorane)->MasterData());
    // Gives Sorane's card another character before the pair is sent, so the result has no
    // familiarity to lead to. The remaining button must then stand in the middle, at x 0. The row
    // is shared master data and is put back at the end.
    const auto kept = std::exchange(row.character_id, 50);
    Send();
    play.Press("ようすを見る");
    play.Press("すぐに完了");
    play.Press("完了する");
    play.UntilReachable("Result/Ok");
    EXPECT_FALSE(FindVisible("Result/Familiarity"));
    EXPECT_EQ(FindVisible("Result/Ok")->Position().x, 0);
    row.character_id = kept;
}

TEST_F(Club, TheCannedRepliesCarryBothWaysHome) {
    AnswerCanned<ClubWorkingSlotEntity>(AskSlots);
    AnswerCanned<ClubWorkingOrderEntity>("GET /my/club_working/orders");
    AnswerCanned<ClubWorkingStartEntity>(SetOut);
    AnswerCanned<ClubWorkingRewardEntity>(Collect);
    // The paths carry the ids of errand 2 and transaction 1. The client builds them from the
    // canned replies, so those have to fit together, or these two calls would go elsewhere.
    AnswerCanned<ClubWorkingForceCompleteTransactionCreateEntity>(
        "POST /my/club_working/workings/2/transactions");
    AnswerCanned<ClubWorkingForceCompleteTransactionUpdateEntity>(
        "PUT /my/club_working/workings/2/transactions/1");
    Open({});
    play.Press("報酬を受け取る");
    play.See("3,000");
    play.UntilReachable("Result/Ok");
    play.Tap("Result/Ok");

    Send();
    auto* screen = engine::Find<RootController>();
    screen->ShowConfirmDialog(screen->Slots->front());
    play.Press("完了する");
    play.See("依頼「坂の上まで荷運び」を完了しました！");
    play.See("6,000");
}
