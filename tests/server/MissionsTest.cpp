/*
 * Plays a player against a running server and checks how missions count what he does. Deeds are
 * done by requests or directly inside the server with Act and Did, and the replies then show
 * progress, badges and gifts. The fixture enters a player before each test, so a test that needs
 * other settings changes them and enters again. A refused request yields a null reply, which tells
 * a mission that can't be reported yet from one that can.
 */
#include "engine/base/Time.h"
#include "server/Hooks.h"
#include "server/Items.h"
#include "server/presents/Presents.h"
#include "server/quests/Progress.h"
#include "tests/server/Served.h"

using N7::Data::ItemCategory;
using server::Deed;

namespace {

struct Missions : Served {
    Missions() { Enter(); }

    int64_t Progress(int id) {
        return Ask("GET /my/missions")["missions"][std::to_string(id)]["progress"].Int();
    }
    bool HasBadge() { return Ask("GET /my/badge")["badge"]["has_complete_mission"].Bool(); }
    void WriteProfile(const char* comment) {
        Ask("PUT /my/profile", Object({{"profile", Object({{"nickname", "ミオリ"}, {"comment", comment}})}}));
    }
};

}  // namespace

TEST_F(Missions, OnlyAChangeAfterTheFirstNameEditsTheProfile) {
    // The first write sets the name and the second changes nothing, so neither may finish the
    // mission; only the new comment does.
    WriteProfile("");
    WriteProfile("");
    EXPECT_FALSE(HasBadge());
    WriteProfile("道に迷った");
    EXPECT_TRUE(HasBadge());
    Ask("PUT /my/missions/12");
    EXPECT_FALSE(HasBadge());
}

TEST_F(Missions, NobodyIsAskedForWhatTheTutorialHasLetHimDo) {
    // The setting has to change before the second Enter, because the player of the constructor
    // came in without it.
    game->Change([](server::Game& all) { all.settings.tutorial = true; });
    Enter();
    constexpr int Feed = 4, Draw = 5, FormParty = 6, Evolve = 11;
    for (const int mission : {Feed, Draw, FormParty, Evolve})
        EXPECT_EQ(Progress(mission), 1) << mission;
}

TEST_F(Missions, LaterOnesHaveCountedWhileTheBeginnersWereOpen) {
    Act([](server::Call& call) {
        call.player->exchangePoint = 1000;
        Give(call, server::Item{ItemCategory::BingoOpenItem, 1, 4});
    });
    Ask("POST /exchange_booths/101/exchange_item/103/exchange", Object({{"exchange_booth_id", 101},
                                                                        {"exchange_booth_item_id", 103},
                                                                        {"count", 1},
                                                                        {"before_count", 0}}));
    Ask("POST /my/bingo_sheets/1/exchanges");
    // Mission 27 can't be reported while those of the beginners are open, though the exchange
    // above has already happened.
    EXPECT_TRUE(Ask("PUT /my/missions/27").IsNull());

    Act([](server::Call& call) {
        call.player->Part<server::Progress>().stars = {{10101, 3}, {10102, 3}, {10103, 3}};
        for (const Deed deed :
             {Deed::CheckIn, Deed::ClearStage, Deed::ReceivePresent, Deed::EnhanceCard, Deed::Draw,
              Deed::EditDeck, Deed::BringSupporter, Deed::EarnStar, Deed::EvolveCard, Deed::EditProfile,
              Deed::AskFriend, Deed::FinishErrand, Deed::Buy, Deed::CompleteDailyMission})
            Did(call, deed, 9);
    });
    // These are 15 reports; that of mission 27 further down makes the sixteenth, which the badge
    // at the end depends on.
    for (const int id : {1, 2, 3, 4, 5, 6, 7, 9, 10, 11, 12, 13, 14, 15, 16})
        ASSERT_FALSE(Ask("PUT /my/missions/" + std::to_string(id)).IsNull()) << id;
    EXPECT_TRUE(Ask("GET /my/missions")["beginner_complete"].Bool());
    EXPECT_EQ(Progress(27), 1);
    EXPECT_EQ(Progress(29), 4);
    ASSERT_FALSE(Ask("PUT /my/missions/27").IsNull());
    EXPECT_NE(Ask("GET /my/badge")["badge"]["new_title"].Int(), 0) << "the sixteenth report brings one";
}

TEST_F(Missions, WhatADayHasEarnedOutlastsIt) {
    Act([](server::Call& call) {
        Did(call, Deed::ClearStage, 3);
        Did(call, Deed::Draw);
        Did(call, Deed::SpendStamina, 29);
        // Empties the presents last, so that the gifts counted below are only those that come
        // after these deeds.
        call.player->Part<server::Presents>() = {};
    });
    Ask("PUT /my/daily_missions/106");
    game->SetClock(engine::Time::WallMilliseconds() + 2 * int64_t{86'400'000});
    // The second look must not hand out the rewards of the past day again.
    for (int look = 0; look < 2; ++look)
        EXPECT_EQ(Ask("GET /my/daily_missions")["missions"]["103"]["progress"].Int(), 0);
    std::vector<int64_t> quantities;
    const Json gifts = Ask("GET /my/gifts")["gifts"];
    for (const Json& present : gifts.Items())
        quantities.push_back(present["quantity"].Int());
    EXPECT_THAT(quantities, testing::UnorderedElementsAre(3, 1, 10, 30, 1)) << "two missions and a milestone";
}

TEST_F(Missions, TheLoginCountsAgainOnADayThatComesASecondTimeButNotOverAndOver) {
    const int64_t now = engine::Time::WallMilliseconds();
    // Pairs of a day, counted from now, and the progress expected there. Day 0 counts at first and
    // once more after day 1, but its third visit gives 0; day 2 is new and counts again.
    const std::pair<int, int> visits[] = {{0, 1}, {1, 1}, {0, 1}, {1, 1}, {0, 0}, {1, 0}, {2, 1}};
    for (const auto& [day, counted] : visits) {
        game->SetClock(now + day * int64_t{86'400'000});
        Ask("POST /my/checkin");
        EXPECT_EQ(Ask("GET /my/daily_missions")["missions"]["101"]["progress"].Int(), counted) << day;
    }
}
