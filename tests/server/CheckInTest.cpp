#include "engine/base/Time.h"
#include "tests/server/Served.h"

using testing::ElementsAre;

TEST_F(Served, ARowOfDaysGoesOnPaying) {
    Enter();
    const int64_t start = engine::Time::WallMilliseconds();
    std::vector<int> paid;
    for (int day = 1; day <= 150; ++day) {
        game->SetClock(start + day * int64_t{86'400'000});
        const Json reply = Ask("POST /my/checkin");
        for (const Json& bonus : reply["login_bonuses"].Items())
            if (bonus["name"].Text().empty())  // no card to be stamped
                paid.push_back(day);
    }
    EXPECT_THAT(paid, ElementsAre(3, 7, 14, 30, 60, 90, 100, 120, 150));
}
