#include <map>

#include "engine/base/Time.h"
#include "server/Items.h"
#include "tests/server/Served.h"

using testing::ElementsAre;

namespace {

constexpr int64_t DayInMilliseconds = 86'400'000;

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
