/*
 * Clears stages with tickets through the screens and checks the outcome in the server's own books.
 * AtServer prepares the player before the taps and reads tickets, experience and stamina after
 * them, so a value to compare with is taken down in between. The ticket limit and the event bonus
 * are worked out by direct calls instead, without a tap.
 */
#include "data/api/Ask.h"
#include "data/api/Items.h"
#include "data/player/UserManager.h"
#include "features/quests/autoplay/AutoPlayTicketDialog.h"
#include "server/decks/Decks.h"
#include "server/sortie/EventBonus.h"
#include "tests/play/sortie/Fixture.h"
#include "ui/bars/HeaderManager.h"

using namespace N7::Data;
using server::Item;

// The answer is the least of three: the tickets held, ten, and the stamina divided by the price.
// 50 stamina at 20 each pays for 2 of the 3 held, 1000 at 10 would pay for 100 but ten is the
// limit, and a price of 0 leaves the 4 held.
TEST(Tickets, NoMoreThanTenThanAreHeldOrThanStaminaPays) {
    for (const auto [held, stamina, price, most] :
         {std::array{3, 50, 20, 2}, {40, 1000, 10, 10}, {4, 0, 0, 4}, {4, 9, 10, 0}}) {
        const auto tickets = engine::MakeShared<AutoClearTicketData>();
        tickets->quantity = held;
        EXPECT_EQ((N7::AutoPlay::AutoPlayTicketDialog::Param{tickets, price, stamina}.MostTickets()), most);
    }
}

TEST_F(SortieScreens, TicketsClearAStageOnceEach) {
    const Item tickets{ItemCategory::AutoClearTicket, 2, 5};
    int64_t exp = 0;
    Select(FairStage);
    AtServer([&](server::Call& call) {
        call.player->Part<server::Progress>().stars[FairStage] = 3;
        server::Give(call, tickets);
        // Taken after the gift, so that the difference at the end holds the three clears alone.
        exp = call.player->exp;
    });
    OpenParties({.AutoPlay = true});
    Tap("Decks/Next");
    play.server.Break("GET /check_battle_tokens", {.reply = R"({"is_token":true})"});  // tickets don't end it
    Tap("Sheet/Attack");
    Tap("More");
    Tap("More");
    // The count starts at 1, so two taps make 3 of the 5; the 2 left over are looked for on the
    // party screen below.
    play.See("3 / 5");
    play.Press("出撃する");
    for (const char* page : {"Cards", "Reward", "Items"}) {
        play.Until("AutoPlayResult/" + std::string(page));
        if (page == std::string("Reward"))
            Tap("Rankup/Ok");
        play.Press("次へ");
    }
    play.UntilReachable("Formation");
    play.Expect("Tickets/Premium", "2");
    play.UntilCalm();
    EXPECT_TRUE(play::Sees("パーティ2"));
    AtServer([&](server::Call& call) {
        EXPECT_EQ(call.player->exp - exp, 3 * server::Stages::WagesOf(FairStage).exp);
        EXPECT_EQ(*UserManager::IData().GameCoinPoint, call.player->money);
    });
}

TEST_F(SortieScreens, TicketsInADailyDungeonPassARefillAndAFullBox) {
    constexpr int64_t DailyStage = 9020101;
    constexpr int32_t Limit = server::Player::weekdayStaminaLimit;
    Select(DailyStage);
    AtServer([&](server::Call& call) {
        call.player->Part<server::Progress>().stars[DailyStage] = 3;
        call.player->items[ItemCategory::EnhancementItem][1] = call.player->Capacity();
        server::Give(call, Item{ItemCategory::AutoClearTicket, 1, 5});
        // With no weekday stamina left, the first attack has to offer a refill; the full box of
        // item 1 then stops the second.
        server::PayWeekdayStamina(call, Limit);
    });
    // The server was changed behind the client's back, so the header and the item list are fetched
    // anew before the screens judge by them.
    HeaderManager::Instance()->LoadData();
    RunOn([]() -> engine::Routine {
        DataStore::UpdateEnhancementItems(co_await Ask<N7::Entities::EnhancementItemsEntity>());
    }());
    const int32_t stamina = *UserManager::IData().CurrentStamina;
    OpenParties({.AutoPlay = true});
    Tap("Sheet/Attack");
    play.Press("回復する");
    Tap("Sheet/Attack");
    play.Press("枠を広げる");
    play.Press("キャンセル");
    Tap("CloseShop");
    Tap("Sheet/Attack");
    play.Press("このまま進む");
    play.Press("出撃する");
    play.Until("AutoPlayResult/Cards");
    AtServer([&](server::Call& call) {
        EXPECT_EQ(server::Held(*call.player, {ItemCategory::AutoClearTicket, 1}), 4);
        // Ordinary stamina may have grown meanwhile but must not have paid: the price comes off
        // the refilled weekday stamina.
        EXPECT_GE(call.player->StaminaAt(call.now), stamina);
        EXPECT_EQ(
            call.player->weekdayStamina.Points(Limit, server::Player::secondsPerWeekdayStamina, call.now),
            Limit - MasterDataStore::GetStageData(DailyStage, true)->stamina_usage);
    });
}

TEST_F(SortieScreens, ABonusCardBringsMoreOfItsOwnEventItem) {
    AtServer([](server::Call& call) {
        auto& decks = server::Decks::Of(*call.player).all;
        decks[0].pairs[2].card = server::Give(call, Item{ItemCategory::Card, 300080}).cards.at(0).after.id;
        decks[2].pairs[2].helper = decks[0].pairs[2].card;
        // Deck ids count from 1: deck 1 is decks[0], and deck 3 has the same card as a helper,
        // which earns the bonus too.
        const auto found = [&](int64_t deck, int64_t item) {
            const server::Sortie sortie{.choice = {.using_deck_id = deck}};
            return server::WithEventBonus(call, sortie, {ItemCategory::EventItem, item, 10}).quantity;
        };
        EXPECT_EQ(found(1, 901), 12);  // twice 10%: the duplicate has raised its potential
        EXPECT_EQ(found(1, 902), 10);
        EXPECT_EQ(found(1, 903), 12);
        EXPECT_EQ(found(2, 903), 10);
        EXPECT_EQ(found(3, 901), 12);
    });
}
