#include "engine/base/Time.h"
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
