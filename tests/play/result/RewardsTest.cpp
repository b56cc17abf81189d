/*
 * Checks how single rewards, rematches and offers of friendship appear after a won battle. Win
 * starts a real fight, gives the reward on the server and replaces the reply to the result call,
 * so that the screen shows just that reward. It returns as soon as the victory is sent, so each
 * test must wait for what it wants to see. From there the tests press on, some with calls that
 * fail.
 */
#include "app/text/TextIds.h"
#include "app/time/TimeUtil.h"
#include "data/api/ClubWorking.h"
#include "data/api/Quests.h"
#include "play/Sight.h"
#include "tests/play/result/Fixture.h"

using namespace N7::Data;
using N7::Utils::TextData;

namespace {

struct ResultRewards : ResultScreens {
    // Ends a battle that brings nothing but this, and perhaps the offer of a friend.
    void Win(const server::Item& found, int64_t stage = FirstStage,
             std::vector<BattleResultSuppoter> guests = {}) {
        Fight(stage);
        AwaitBattle();
        // Given for real as well as told in the reply, so that the data read from the server
        // afterwards contains it.
        AtServer([&](server::Call& call) { server::Give(call, found); });
        N7::Entities::QuestResult reply{.stage = {.id = stage, .master_id = stage}};
        reply.battle_result = engine::MakeShared<QuestTransactionBattleInfo>();
        // The same level before and after, so no rank-up comes between the battle and the reward.
        reply.battle_result->user = BattleResultUser{.level = 1, .before_level = 1};
        reply.battle_result->supporters = std::move(guests);
        reply.battle_result->drop_rewards.push_back({.item_category = found.category,
                                                     .item_master_id = found.id,
                                                     .drop_box_type = DropBoxType::Gold,
                                                     .quantity = static_cast<int32_t>(found.quantity)});
        // A stage other than FirstStage is taken for a special one, so only those may be passed in
        // its place.
        const std::string tree = stage == FirstStage ? "PUT " : "PUT /special";
        // Must be laid before WinBattle, which sets off the call that it answers.
        play.server.Break(tree + "/stages/{id}/transactions/{id}/result",
                          {.times = 1, .reply = engine::ToJson(reply)});
        WinBattle();
    }
    static BattleResultSuppoter Stranger() {
        BattleResultSuppoter guest;
        guest.user_id = "010000001";
        guest.requestable = true;
        guest.leader_card = engine::MakeShared<CardDataWithSupport>();
        guest.leader_card->master_id = 300080;
        return guest;
    }
};

}  // namespace

TEST_F(ResultRewards, AnEventsPointsComeOutOfTheirBox) {
    Win({ItemCategory::StackEventPoint, 905, 37});
    play.See("×37");
}

TEST_F(ResultRewards, TheCachedOrdersGrowUpToTheirLimitWhichIsToldOf) {
    constexpr int64_t Umbrellas = 1;
    // 80 + 10 stays below the limit and gives 90. 95 + 10 would be 105, stops at 99, and only then
    // is the surplus mentioned, so 99 also tells the two cases apart.
    for (const auto& [held, after] : {std::pair{80, 90}, {95, 99}}) {
        const auto order = engine::MakeShared<ClubWorkingOrderData>();
        order->master_id = Umbrellas;
        order->quantity = held;
        N7::ClubWorking::ClubWorkingOrderEntity reply;
        reply.club_orders = {order};
        DataStore::UpdateClubWorkingOrderData(reply);
        Win({ItemCategory::ClubWoirkingOrder, Umbrellas, 10});
        play.UntilReachable("Items/Onward");
        // Read through the test's own pointer: the cached order itself has to grow, without being
        // fetched anew.
        EXPECT_EQ(order->quantity, after);
        EXPECT_EQ(play::Sees("所持上限をこえた分"), after == 99);
    }
}

TEST_F(ResultRewards, TheHeaderShowsButLeadsNowhere) {
    Win({ItemCategory::EnhancementItem, 1, 1});
    play.UntilReachable("Items/Onward");
    EXPECT_TRUE(play::IsReachable(*play::FindVisible("Header/Values/Stamina")));
    // The back button still exists but lies beyond the left edge of the screen, where it cannot be
    // tapped.
    EXPECT_LT(play::MiddleOf(*play::FindVisible("Header/Title/Back")).x, 0);
    EXPECT_FALSE(play::FindVisible("Doors/Home"));
}

TEST_F(ResultRewards, ARematchOffersRoomForAFullBoxAndThenStamina) {
    // As many items as the box holds, so it is full whatever the limit is.
    Win({ItemCategory::EnhancementItem, 1, *UserManager::IData().BoxCapacity});
    // Taken away only after the battle, which needed stamina itself.
    AtServer([](server::Call& call) { server::PayStamina(call, call.player->StaminaAt(call.now)); });
    play.UntilReachable("Items/Onward");
    play.Press("再戦");
    play.Press(TextData::Get(TextData::IDs::Stage_Alert_FullUdonExpand).text);
    play.Press("キャンセル");
    Tap("CloseShop");
    play.Press("再戦");
    play.Press(TextData::Get(TextData::IDs::Stage_Alert_FullUdonGo).text);
    play.See("現在 0");
    play.Press("出撃する");
    play.Press("1個使う");
    // Boxes are answered before the rematch is confirmed again, with one tap a round. The loop
    // ends once the battle's door is in sight or ten rounds have passed.
    for (int seconds = 0; seconds < 10 && !play::FindVisible("ToBattle"); ++seconds) {
        for (const char* way : {"Buttons/ok", "Buttons/cancel", "Again/Confirm"})
            if (const auto* button = play::FindVisible(way); button && play::IsReachable(*button)) {
                Tap(way);
                break;
            }
        play.UntilCalm();
    }
    play.Scene("BattleMainScene");
}

TEST_F(ResultRewards, ARematchIsOfferedAtTheUsualPriceOnceACampaignIsOver) {
    Win({ItemCategory::EnhancementItem, 1, 1});
    StageData stage = DataStore::TheBattleData().quest;
    // Half of the usual 5 is 2.5, which is shown as 3. The change is made to a copy of the stage,
    // which is then chosen for the rematch.
    stage.campaign_stamina_rate = 0.5f;
    stage.end_at_stamina_campaign = N7::Utils::TimeUtil::UtcNow() + 1000;
    SortieRecord::Choose(stage);
    play.Press("再戦");
    play.See("消費スタミナ 3");
    // The dialog stays open while the campaign runs out, so its price has to change by itself.
    play.Later(1000);
    play.See("消費スタミナ 5");
}

TEST_F(ResultRewards, AFriendRequestThatFailsMayBeSentAgainOrLeftByTheBackKey) {
    const std::string request = "POST /users/010000001/fellow_requests";
    Win({ItemCategory::EnhancementItem, 1, 1}, FirstStage, {Stranger()});
    play.server.Break(request, {.status = 500, .code = "X1", .times = 2});
    for (int tries = 1; tries <= 2; ++tries) {
        play.Press("申請する");
        Tap("ok");
        // Failed requests are counted too, so each press must have sent exactly one.
        EXPECT_EQ(play.server.Count(request), tries);
    }
    play.UntilReachable("Offer/Request");
    play.Back();
    play.Press("次へ");
    play.Scene("BattleTerminatorScene");
}

TEST_F(ResultRewards, TheOfferOfAFriendOutlastsAnEarlyThoughtOfARematch) {
    Win({ItemCategory::EnhancementItem, 1, 1}, FirstStage, {Stranger()});
    play.Press("再戦");
    play.UntilReachable("Again/Cancel");
    // Gives the offer time to appear, to show that it is held back while the rematch is being
    // asked about.
    play.UntilCalm();
    EXPECT_FALSE(play::FindVisible("Offer/Request"));
    Tap("Again/Cancel");
    play.Press("申請する");
    play.Press("次へ");
    play.Scene("BattleTerminatorScene");
}

TEST_F(ResultRewards, CardsThatCannotBeReadAreNotCombined) {
    // Laid before the battle, so no other reading of the cards may come before the one for the
    // result. The reward is a card already owned, so there would be something to combine.
    play.server.Break("GET /my/cards", {.status = 500, .code = "X1", .times = 1});
    Win({ItemCategory::Card, DataStore::CardData()->begin()->second->master_id, 1});
    Tap("ok");
    play.Press("次へ");
    play.Scene("BattleTerminatorScene");
}

TEST_F(ResultRewards, ARefillOfTheDaysStaminaIsPaidOnceThoughItsCallsFail) {
    const std::string refill = "/billing_point_shop/weekday_stamina_recovery/transactions";
    const int64_t purse = *UserManager::IData().BillingPoint;
    Win({ItemCategory::EnhancementItem, 1, 1}, 9020101);
    AtServer([](server::Call& call) {
        server::PayWeekdayStamina(call, server::Player::weekdayStaminaLimit - 1);  // one went into the battle
    });
    play.Press("再戦");
    play.See("消費曜日スタミナ 1（現在 0）");
    play.server.Break("GET /billing_point_shop", {.status = 500, .code = "X1", .times = 1});
    play.server.Break("POST " + refill, {.status = 500, .code = "X1", .times = 1});
    play.server.Break("PUT " + refill + "/1", {.status = 500, .code = "X1", .times = 1, .afterwards = true});
    // Closes an error when there is one and otherwise confirms again. The wait between the taps
    // keeps two of them from being taken for a double tap.
    for (int taps = 0; taps < 12 && !play::Sees("現在 5"); ++taps) {
        Tap(play::FindVisible("ok") ? "ok" : "Again/Confirm");
        play.OutwaitDoubleTap();
        play.UntilCalm();
    }
    play.See("現在 5");
    // One start that failed and one that worked. The PUT fails after the server has done its work,
    // and it must be repeated without a new start, so the price is taken once.
    EXPECT_EQ(play.server.Count("POST " + refill), 2);
    EXPECT_EQ(*UserManager::IData().BillingPoint, purse - DataStore::WeekdayStaminaRecoveryPoint());
}

TEST_F(ResultRewards, ADuplicateMeltsIntoItsCard) {
    Win({ItemCategory::Card, DataStore::CardData()->begin()->second->master_id, 1});
    play.See("×1");
    play.Until([] { return play::Sees("次へ"); });
    // The words are on screen, yet even after a pause they are no control that can be pressed.
    // Only tapping the result through makes them one.
    play.Linger(3);
    EXPECT_EQ(play::ControlThatReads("次へ"), nullptr);
    play.TapUntil(
        800, 40, [] { return play::ControlThatReads("次へ") != nullptr; }, 10);
    play.Press("次へ");
    EXPECT_EQ(DataStore::CardData()->begin()->second->potential, 1);
}
