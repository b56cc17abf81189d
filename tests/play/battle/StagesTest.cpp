/*
 * Plays stages to their end with AutoFight and checks the winner, the length of the battle and
 * that a seed repeats it.
 */
#include <gtest/gtest.h>

#include "tests/play/battle/AutoFight.h"

// bench/balance fights all stages, many times.

TEST(Stages, TheFirstPartyWinsTheFirstChapterInAMinuteOrTwoAStage) {
    for (const int64_t stage : {10101, 10102, 10103}) {
        const auto outcome = AutoFight{.stage = stage, .speed = 2}.Run();
        EXPECT_TRUE(outcome.won) << stage;
        // Anything from 50 to 130 seconds passes.
        EXPECT_NEAR(outcome.seconds, 90, 40) << stage;
    }
}

TEST(Stages, EachDifficultyAsksForAStrongerParty) {
    for (const auto& [stage, weaker, stronger] :
         {std::tuple{10111, Party::First, Party::Evolved}, {10121, Party::Evolved, Party::Grown}}) {
        // The same stage must be lost by the weaker party and won by the stronger, which pins its
        // difficulty from both sides.
        EXPECT_FALSE((AutoFight{.stage = stage, .party = weaker, .speed = 2}.Run().won)) << stage;
        EXPECT_TRUE((AutoFight{.stage = stage, .party = stronger, .speed = 2}.Run().won)) << stage;
    }
}

TEST(Stages, AnyPartyComesToAnEndAndOneSeedGivesOneLog) {
    for (const auto& [stage, speed] : {std::pair{20113, 0}, {9010123, 2}}) {
        const AutoFight fight{.stage = stage, .party = Party::Random, .seed = 5, .speed = speed};
        const auto outcome = fight.Run();
        EXPECT_EQ(outcome.stuckTelegrams, 0) << stage;
        // The second run starts from the same const settings, so anything the first one leaves
        // behind would show as a different log.
        EXPECT_EQ(outcome.log, fight.Run().log) << stage;
    }
}
