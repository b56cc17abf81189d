#include <map>

#include "app/text/Format.h"
#include "engine/base/Time.h"
#include "server/Calendar.h"
#include "server/Items.h"
#include "tests/server/Served.h"

using testing::ElementsAre;

namespace {

constexpr int64_t DayInMilliseconds = 86'400'000;

struct Visits : Served {
    Visits() { Enter(); }

    // What the check-in brings: the cards that are stamped, and a nameless reward for a row of days. `stored`
    // is how an earlier version has left the player's check-ins.
    std::vector<std::string> On(int day, const std::string& stored = {}) {
        game->SetClock(start + day * DayInMilliseconds);
        std::vector<std::string> names;
        Act([&](server::Call& call) {
            if (!stored.empty())
                call.player->parts.Load("checkIns", stored);
            const auto reply =
                engine::FromJson<Json>(server::Calls::Find("POST /my/checkin", call.ids)->answer(call).json);
            for (const Json& bonus : reply["login_bonuses"].Items())
                names.push_back(bonus["name"].Text());
        });
        return names;
    }
    bool BringsARowsReward(int day) { return std::ranges::count(On(day), "") > 0; }

    const int64_t start = engine::Time::WallMilliseconds();
    const int32_t today = server::GameDay(start / 1000);
};

}  // namespace

TEST_F(Served, ARowOfDaysGoesOnPaying) {
    Enter();
    const int64_t start = engine::Time::WallMilliseconds();
    std::vector<int> paid;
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
    for (const auto& [story, day] : days)
        EXPECT_FALSE(album["adventure_books"][std::to_string(story)]["watched"].Bool(true)) << story;
}

TEST_F(Visits, ARowOfDaysOutlivesAClockThatWasWrong) {
    for (int day = 1; day <= 8; ++day)
        On(day);
    for (const int ahead : {9, 10})
        EXPECT_FALSE(On(ahead).empty());
    for (const int day : {8, 9, 10})
        EXPECT_TRUE(On(day).empty()) << "has got its bonuses";
    for (const int wrong : {40, 42, -300, 44})
        EXPECT_FALSE(On(wrong).empty());
    for (const int day : {11, 12, 13})
        EXPECT_FALSE(BringsARowsReward(day)) << day;
    EXPECT_TRUE(BringsARowsReward(14));
    EXPECT_FALSE(On(20).empty());
    EXPECT_TRUE(On(19).empty()) << "as after a journey to the west";
}

TEST_F(Visits, APlayerOfAnEarlierVersionKeepsHisRowsAndHisHalfFullCard) {
    constexpr const char *Beginners = "ブリンドルの道 はじめての長旅", *Long = "ブリンドルの道 長旅スタンプ";
    const std::string stamps = R"(,"stamps":{"1":13,"2":7,"3":9})";
    EXPECT_THAT(On(1, Format(R"({{"lastDay":{0},"streak":6{1}}})", today, stamps)),
                testing::IsSupersetOf({"", Beginners, Long}));
    EXPECT_THAT(On(1, Format(R"({{"lastDay":{0},"streak":1,"lastDayBefore":{1},"streakBefore":6}})",
                             today + 30, today)),
                testing::Contains(""))
        << "his clock ran ahead when the new version came";
}
