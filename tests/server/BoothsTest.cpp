/*
 * Checks what the exchange booths and events keep and what they reset while the server's clock
 * moves on by weeks and months. A trade is a GET of the ware's current state and then a POST with
 * the count wanted and the count had before. Tests then move the clock, log in again and compare
 * the counts. The two tests of bonus cards stand apart and read their lists through CardsOf.
 */
#include <set>

#include "app/time/UnixTime.h"
#include "data/master/DateTimeText.h"
#include "data/master/EventTables.h"
#include "data/master/MasterDataContainer.h"
#include "data/master/MasterDataStore.h"
#include "data/master/MasterLoader.h"
#include "data/master/QuestTables.h"
#include "server/Items.h"
#include "tests/server/Served.h"

namespace {

struct Booths : Served {
    std::set<int64_t> BonusCards(const std::string& list) { return CardsOf(Ask("GET /cards/" + list)); }
    // The lists come in two forms: an entry names one card in master_id or, where that is 0, holds
    // several in card. The set drops those that stand under more than one entry.
    static std::set<int64_t> CardsOf(const Json& reply) {
        std::set<int64_t> cards;
        for (const Json& entry : reply["event_bonus_cards"].Items())
            if (entry["master_id"].Int())
                cards.insert(entry["master_id"].Int());
            else
                for (const Json& card : entry["card"].Items())
                    cards.insert(card.Int());
        return cards;
    }
};

}  // namespace

TEST_F(Booths, AllCardsWithAnEventBonusAreListedAlsoForWhoHasNone) {
    Enter();
    // Without a single card of his own, whatever is listed must come from the tables.
    Act([](server::Call& call) { call.player->cards.clear(); });
    EXPECT_EQ(BonusCards("event_bonus_cards"), (std::set<int64_t>{200030, 300080}));
    const auto byCharacter = BonusCards("event_bonus_character_cards");
    EXPECT_TRUE(byCharacter.contains(300080) && byCharacter.contains(200030));
}

TEST_F(Booths, TheBonusOfACharacterIsForHisCardsFromItsRarityUpward) {
    Enter();
    Act([](server::Call& call) {
        const auto tables = N7::Data::LoadMasterData(BUILT_CONTENT "/master");
        auto bonus = std::make_shared<N7::Data::MasterSpecialAttackCharactersData>();
        bonus->character_id = 3;
        bonus->effect_rate = 20;
        bonus->rarity = static_cast<int32_t>(N7::Data::CardRarity::SSR);
        // The row given here has to take the place of the usual ones, under which 200030 is listed
        // as well, as the test above shows.
        tables->specialAttackCharacters.Fill({bonus});
        N7::Data::MasterDataStore::Install(tables);
        // The handler is called directly inside the same Act, so that it answers from the tables
        // just installed.
        const auto* list = server::Calls::Find("GET /cards/event_bonus_character_cards", call.ids);
        const auto cards = CardsOf(engine::FromJson<Json>(list->answer(call).json));
        EXPECT_TRUE(cards.contains(400030));
        EXPECT_FALSE(cards.contains(200030)) << "an SR card";
    });
}

TEST_F(Booths, StockComesBackWhenABoothHasClosedAndMonthlyForSeedsButNoCard) {
    const Account account = Enter();
    Act([](server::Call& call) {
        server::Give(call, {{server::ItemCategory::ExchangePoint, 0, 1000},
                            {server::ItemCategory::EvolutionItem, 90001, 50},
                            {server::ItemCategory::EventItem, 901, 60}});
    });
    const std::string monthly = "/exchange_booths/101/exchange_item/103",
                      seeds = "/exchange_booths/102/exchange_item/204",
                      single = "/exchange_booths/102/exchange_item/201",
                      event = "/exchange_booths/1/exchange_item/307";
    // Tells how many he has bought of the present stock. The GET also shows him the ware anew, and
    // after that an order equal to the last one is no longer a repetition.
    const auto traded = [&](const std::string& ware) {
        return Ask("GET " + ware + "/current")["exchange"]["product"]["before_count"].Int();
    };
    const Json two = Object({{"count", 2}, {"before_count", 0}});
    for (const std::string& ware : {monthly, seeds, event}) {
        Ask("POST " + ware + "/exchange", two);
        EXPECT_EQ(traded(ware), 2) << ware;
    }
    Ask("POST " + single + "/exchange", Object({{"count", 1}, {"before_count", 0}}));

    // Forty days lead into another month from whatever day the test runs. The clock is set in
    // milliseconds, hence the factor of 1000.
    game->SetClock((time(nullptr) + 40 * 24 * 60 * 60) * 1000);
    ASSERT_TRUE(Login(account.uuid));
    EXPECT_EQ(traded(monthly), 0);
    EXPECT_EQ(traded(event), 0);
    EXPECT_EQ(traded(seeds), 0);
    // The card was bought once and stays sold, though seeds of the same booth have come back.
    EXPECT_EQ(traded(single), 1);
    Ask("POST " + event + "/exchange", two);
    EXPECT_EQ(error.errorCode, "") << "last season's order again is a new one";
    EXPECT_EQ(traded(event), 2);
}

TEST_F(Booths, AnEventWithAnEndHasOneSeasonHoweverAnUpdateMovesIt) {
    const Account account = Enter();
    const int64_t now = time(nullptr);
    const auto text = [](int64_t moment) {
        return engine::WriteText(N7::Utils::UnixTime::FromUnixTime(moment));
    };
    // Moves both ends of the event's window in the installed tables themselves, as new content
    // would. The days count from the start of the test.
    const auto update = [&](int64_t firstDay, int64_t lastDay) {
        Act([&](server::Call&) {
            const auto row = N7::Data::MasterDataStore::GetEpisodeReleaseCondition(90101, true);
            auto& window = const_cast<N7::Data::AbstractEpisodeReleaseMasterData&>(*row);
            window.start_at = text(now + firstDay * server::Day);
            window.end_at = text(now + lastDay * server::Day);
        });
    };
    const auto at = [&](int64_t day) {
        game->SetClock((now + day * server::Day) * 1000);
        ASSERT_TRUE(Login(account.uuid));
    };
    const std::string ware = "/exchange_booths/1/exchange_item/307";
    // Wares bought and points collected, the two things that have to last exactly as long as the
    // season.
    const auto had = [&] {
        return std::pair{Ask("GET " + ware + "/current")["exchange"]["product"]["before_count"].Int(),
                         Ask("GET /special/chapters")["chapters"]["901"]["stack_point"].Int()};
    };
    Act([](server::Call& call) {
        server::Give(call, {{server::ItemCategory::EventItem, 901, 60},
                            {server::ItemCategory::StackEventPoint, 901, 70}});
    });
    Ask("POST " + ware + "/exchange", Object({{"count", 2}, {"before_count", 0}}));
    // The default constructor of pair fills none with zeros.
    const std::pair<int64_t, int64_t> all{2, 70}, none;
    EXPECT_EQ(had(), all);

    update(0, 60);
    EXPECT_EQ(Ask("GET /special/chapters")["chapters"]["901"]["end_at"].Int(), now + 60 * server::Day);
    EXPECT_EQ(Ask("GET /event_item_booths")["exchange"][size_t{0}]["end_at"].Int(), now + 60 * server::Day);
    // In the test above the stock had come back after 40 days. Here the window ends on day 60, so
    // days 1, 40 and 59 belong to one season and nothing is reset.
    for (const int64_t day : {1, 40, 59}) {
        at(day);
        EXPECT_EQ(had(), all) << day;
    }
    // Day 70 lies beyond the old end but before the new one. The season also goes on when the end
    // moves back to 75, which is still ahead.
    update(0, 90);
    at(70);
    EXPECT_EQ(had(), all) << "it lasts longer";
    update(0, 75);
    EXPECT_EQ(had(), all) << "it ends earlier";
    const auto advertisements = [&] {
        return std::pair{Ask("GET /banners")["banners"].Items().size(),
                         Ask("GET /popups")["popups"].Items().size()};
    };
    // Counted on day 70, while the event runs; on day 76 one banner and one popup must be gone,
    // together with the chapter and the ware.
    const auto [banners, popups] = advertisements();
    at(76);
    EXPECT_EQ(advertisements(), std::pair(banners - 1, popups - 1));
    EXPECT_TRUE(Ask("GET /special/chapters")["chapters"]["901"].IsNull());
    EXPECT_TRUE(Ask("GET " + ware + "/current").IsNull());
    // This window begins on day 100, after the old one has ended on day 75, so it is another
    // season and both counts are 0 again.
    update(100, 120);
    at(101);
    EXPECT_EQ(had(), none) << "it has come again";
}

TEST_F(Booths, AnOrderWhoseReplyWasLostCountsOnceAlsoWhenTheStockHasComeBackMeanwhile) {
    const Account account = Enter();
    Act([](server::Call& call) { server::Give(call, {server::ItemCategory::ExchangePoint, 0, 1000}); });
    const std::string ware = "/exchange_booths/101/exchange_item/103";
    const Json order = Object({{"count", 1}, {"before_count", 0}});
    const auto tickets = [&] { return Ask("GET /my/header")["header"]["exchange_point"].Int(); };
    Ask("GET " + ware + "/current");
    Ask("POST " + ware + "/exchange", order);
    game->SetClock((time(nullptr) + 40 * server::Day) * 1000);
    ASSERT_TRUE(Login(account.uuid));
    // The same order comes again without a GET in between. Its before_count of 0 would suit the
    // renewed stock too, yet it is taken for the one already done: 1000 - 300 = 700.
    Ask("POST " + ware + "/exchange", order);
    EXPECT_EQ(tickets(), 700);
    // After this GET an equal order is a new one, and 700 goes down to 400.
    Ask("GET " + ware + "/current");
    Ask("POST " + ware + "/exchange", order);
    EXPECT_EQ(tickets(), 400) << "a new order";
}

TEST_F(Booths, TheDoorCountsDownToTheFirstBoothThatCloses) {
    const Account account = Enter();
    // On each of five dates, from today to 28 days ahead, the badge must name the earlier of the
    // two ends.
    for (int week = 0; week < 5; ++week) {
        game->SetClock((time(nullptr) + week * 7 * 24 * 60 * 60) * 1000);
        ASSERT_TRUE(Login(account.uuid));
        const int64_t points = Ask("GET /exchange_booths")["exchange"]["end_at"].Int(),
                      event = Ask("GET /event_item_booths")["exchange"].Items().at(0)["end_at"].Int();
        const Json badge = Ask("GET /my/badge")["badge"];
        EXPECT_EQ(badge["end_at_exchange"].Int(), std::min(points, event));
        EXPECT_EQ(badge["end_at_event"].Int(), event);
    }
}
