#include "data/player/UserManager.h"
#include "features/quests/autoplay/AutoPlayTicketDialog.h"
#include "server/decks/Decks.h"
#include "server/sortie/EventBonus.h"
#include "tests/play/sortie/Fixture.h"

using namespace N7::Data;
using server::Item;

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
        exp = call.player->exp;
    });
    OpenParties({.AutoPlay = true});
    Tap("Sheet/Attack");
    Tap("More");
    Tap("More");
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
    AtServer([&](server::Call& call) {
        EXPECT_EQ(call.player->exp - exp, 3 * server::Stages::WagesOf(FairStage).exp);
        EXPECT_EQ(*UserManager::IData().GameCoinPoint, call.player->money);
    });
}

TEST_F(SortieScreens, ABonusCardBringsMoreOfItsOwnEventItem) {
    AtServer([](server::Call& call) {
        server::Decks::Of(*call.player).all[0].pairs[2].card =
            server::Give(call, Item{ItemCategory::Card, 300080}).cards.at(0).after.id;
        const auto found = [&](int64_t deck, int64_t item) {
            const server::Sortie sortie{.choice = {.using_deck_id = deck}};
            return server::WithEventBonus(call, sortie, {ItemCategory::EventItem, item, 10}).quantity;
        };
        EXPECT_EQ(found(1, 901), 12);  // twice 10%: the duplicate has raised its potential
        EXPECT_EQ(found(1, 902), 10);
        EXPECT_EQ(found(1, 903), 12);
        EXPECT_EQ(found(2, 903), 10);
    });
}
