/*
 * Checks in day after day and compares the bonuses with the row of days a player has kept. The
 * tests on Served move the server's clock and send the call; those on Visits set call.now and run
 * the same handler directly, so that a day can also lie in the past or far ahead. A bonus with an
 * empty name is the reward for a row, while stamped cards have names. Each visit changes the
 * stored check-ins, so the order of visits matters.
 */
#include <map>
#include <random>

#include "app/text/Format.h"
#include "engine/base/Time.h"
#include "server/Calendar.h"
#include "server/Items.h"
#include "tests/server/Served.h"

using testing::ElementsAre;

namespace {

constexpr int64_t DayInMilliseconds = 86'400'000;

struct Visits : Served {
    using Names = std::vector<std::string>;

    Visits() { Enter(); }

    // What the check-in brings: the cards that are stamped, and a nameless reward for a row of days. `stored`
    // is how an earlier version has left the player's check-ins.
    Names On(int day, const std::string& stored = {}) {
        Names names;
        Act([&](server::Call& call) {
            // Without a stored text the visit goes on from what the last one has left.
            if (!stored.empty())
                call.player->parts.Load("checkIns", stored);
            names = On(day, call);
        });
        return names;
    }
    Names On(int day, server::Call& call) const {
        // start is in milliseconds and now in seconds. The day may be negative.
        call.now = start / 1000 + day * server::Day;
        const auto reply =
            engine::FromJson<Json>(server::Calls::Find("POST /my/checkin", call.ids)->answer(call).json);
        Names names;
        for (const Json& bonus : reply["login_bonuses"].Items())
            names.push_back(bonus["name"].Text());
        return names;
    }
    // This is a visit too and uses up the bonuses of that day, so it cannot be asked twice.
    bool BringsARowsReward(int day) { return std::ranges::count(On(day), "") > 0; }

    // Lets so many players be new on day 0, one after the other.
    void ForPlayers(int count, const std::function<void(server::Call&)>& play) {
        Act([&](server::Call& call) {
            // One account plays all of them, with its check-ins emptied each time. A failed ASSERT
            // leaves only the play function, so the loop has to look for failures itself.
            for (int player = 0; player < count && !HasFailure(); ++player) {
                SCOPED_TRACE(player);
                call.player->parts.Load("checkIns", "{}");
                EXPECT_FALSE(On(0, call).empty());
                play(call);
            }
        });
    }

    // Read once, so that all days are counted from the same moment. today is made from it and has
    // to be declared after it.
    const int64_t start = engine::Time::WallMilliseconds();
    const int32_t today = server::GameDay(start / 1000);
};

}  // namespace

TEST_F(Served, ARowOfDaysGoesOnPaying) {
    Enter();
    const int64_t start = engine::Time::WallMilliseconds();
    std::vector<int> paid;
    // The first check-in is on day 1, so the number of the day is also the length of the row.
    for (int day = 1; day <= 150; ++day) {
        game->SetClock(start + day * DayInMilliseconds);
        const Json reply = Ask("POST /my/checkin");
        for (const Json& bonus : reply["login_bonuses"].Items())
            if (bonus["name"].Text().empty())  // no card to be stamped
                paid.push_back(day);
    }
    EXPECT_THAT(paid, ElementsAre(3, 7, 14, 30, 60, 90, 100, 120, 150));
}

// A new device shows the notices as if he were new.
TEST_F(Served, TheGiftsOfTheFirstDaysArePromisedUntilTheyHaveAllCome) {
    constexpr int welcome = 1;
    Enter();
    const int64_t start = engine::Time::WallMilliseconds();
    std::vector<int> promised;
    for (int day = 1; day <= 8; ++day) {
        game->SetClock(start + day * DayInMilliseconds);
        // The check-in comes before the look at the notices, so on day 7 the last gift has already
        // come and the promise is gone.
        Ask("POST /my/checkin");
        const Json notices = Ask("GET /popups");
        for (const Json& popup : notices["popups"].Items())
            if (popup["id"].Int() == welcome)
                promised.push_back(day);
    }
    EXPECT_THAT(promised, ElementsAre(1, 2, 3, 4, 5, 6));
}

// Nobody pays a day on the card for a story that he has.
TEST_F(Served, TheStoriesOfTheLongCardComeOnceAndAreNewInTheAlbum) {
    Enter();
    const int64_t start = engine::Time::WallMilliseconds();
    std::map<int64_t, std::vector<int>> days;  // by story
    // Sixty days reach far beyond the last story on day 24; one that came again would have a
    // second day in its list.
    for (int day = 1; day <= 60; ++day) {
        game->SetClock(start + day * DayInMilliseconds);
        const Json reply = Ask("POST /my/checkin");
        for (const Json& bonus : reply["login_bonuses"].Items())
            for (const Json& item : bonus["items"].Items())
                if (item["aquired_status"].Int() == 1 &&
                    item["item_category_id"].Int() == static_cast<int>(server::ItemCategory::AdventureBook))
                    days[item["master_id"].Int()].push_back(day);
    }
    EXPECT_THAT(days, ElementsAre(testing::Pair(302, ElementsAre(12)), testing::Pair(303, ElementsAre(18)),
                                  testing::Pair(304, ElementsAre(24))));
    const Json album = Ask("GET /my/adventure_books");
    // The fallback of true makes a story fail that is missing from the album.
    for (const auto& [story, day] : days)
        EXPECT_FALSE(album["adventure_books"][std::to_string(story)]["watched"].Bool(true)) << story;
}

TEST_F(Visits, ARowOfDaysOutlivesAClockThatWasWrong) {
    for (int day = 1; day <= 8; ++day)
        On(day);
    // Days 9 and 10 are visited here and once more below. They count for the row the first time
    // and bring nothing the second.
    for (const int ahead : {9, 10})
        EXPECT_FALSE(On(ahead).empty());
    for (const int day : {8, 9, 10})
        EXPECT_TRUE(On(day).empty()) << "has got its bonuses";
    // Four visits far from the row, one of them in the past. Each brings something, and none may
    // break the row.
    for (const int wrong : {40, 42, -300, 44})
        EXPECT_FALSE(On(wrong).empty());
    for (const int day : {11, 12, 13})
        EXPECT_FALSE(BringsARowsReward(day)) << day;
    // Days 1 to 10 are kept and 11 to 13 follow, so this is the fourteenth of the row.
    EXPECT_TRUE(BringsARowsReward(14));
}

TEST_F(Visits, WhoeverComesEachDayKeepsHisRowWhateverOtherClocksSay) {
    // The seed is fixed and the standard lays down the numbers of mt19937, so each run meets the
    // same errors.
    std::mt19937 dice(2);
    const auto roll = [&](int sides) { return static_cast<int>(dice() % sides); };
    constexpr int errors[] = {-400, -30, -7, -2, -1, 1, 2, 3, 7, 30, 365}, rewarded[] = {3, 7, 14, 30};
    ForPlayers(8, [&](server::Call& call) {
        int64_t rewards = 0;
        const auto visit = [&](int day) { rewards += std::ranges::count(On(day, call), ""); };
        for (int today = 1; today < 32; ++today) {
            for (int wrong = roll(3); wrong > 0; --wrong)
                visit(today + errors[roll(std::size(errors))]);
            visit(today);
            ASSERT_TRUE(On(today, call).empty()) << today;
            // Day 0 counts too: on day 6 the row is 7 long, and at least the rewards for 3 and 7
            // must have come. There may be more, as visits on wrong days are counted as well.
            ASSERT_GE(rewards,
                      std::ranges::count_if(rewarded, [&](int length) { return length <= today + 1; }))
                << today;
        }
    });
}

TEST_F(Visits, NobodyWhoComesEachDayGoesLongWithoutBonusesAfterAClockThatWasWrong) {
    int error = -18;
    ForPlayers(6, [&](server::Call& call) {
        int without = 0;
        for (int day = 1; day < 45; ++day) {
            // The clock is wrong from day 6 to day 17, by -18 days for the first player and by 22
            // for the last. With an error of 6 it visits days 12 to 23, so from day 18 on he comes
            // to six days that were visited before. Even then no more than three visits in
            // succession may bring nothing.
            without = On(day > 5 && day <= 17 ? day + error : day, call).empty() ? without + 1 : 0;
            ASSERT_LE(without, 3) << error << " days, on day " << day;
        }
        error += 8;
    });
}

TEST_F(Visits, APlayerOfAnEarlierVersionKeepsHisRowsAndHisHalfFullCard) {
    constexpr const char *Beginners = "ブリンドルの道 はじめての長旅", *Long = "ブリンドルの道 長旅スタンプ";
    const std::string stamps = R"(,"stamps":{"1":13,"2":7,"3":9})";
    // Six days up to today and one more make 7, which brings the row's reward beside the stamps of
    // both cards.
    EXPECT_THAT(On(1, Format(R"({{"lastDay":{0},"streak":6{1}}})", today, stamps)),
                testing::IsSupersetOf({"", Beginners, Long}));
    EXPECT_THAT(On(0, Format(R"({{"lastDay":{1},"streak":1,"otherRows":[{{"lastDay":{0},"streak":6}}],)"
                             R"("paidDays":[{1},{0}]}})",
                             today, today + 30)),
                testing::IsEmpty())
        << "today's bonuses came before the update";
    // This goes on from the check-ins loaded above. The row of six among otherRows ended today, so
    // day 1 is its seventh, although the main row lies 30 days ahead.
    EXPECT_THAT(On(1), testing::Contains(""));
    EXPECT_THAT(On(1, Format(R"({{"lastDay":{0},"streak":1,"lastDayBefore":{1},"streakBefore":6}})",
                             today + 30, today)),
                testing::Contains(""))
        << "his clock ran ahead when the new version came";
    // Ten days up to today and three up to day 3 join without a gap. Together they are 13, and day
    // 4 makes the fourteenth.
    EXPECT_THAT(On(4, Format(R"({{"lastDay":{0},"streak":3,"otherRows":[{{"lastDay":{1},"streak":10}}]}})",
                             today + 3, today)),
                testing::Contains(""))
        << "two clocks had cut his row in two";
}
