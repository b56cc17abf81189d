/*
 * Runs one seeded stage twice, on auto and then with orders from a Hand, while a referee gathers
 * the faults that the idler check finds.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "tests/battle/Hand.h"
#include "tests/battle/Idlers.h"
#include "tests/play/battle/AutoFight.h"
#include "tests/play/battle/Referee.h"

// bench/balance watches every stage.
TEST(Fights, NobodyStandsIdleOnAutoOrByHand) {
    for (const bool isByHand : {false, true}) {
        Referee referee(3, Battle::Idlers());
        // Passed by reference, so that the faults land in this referee and not in a copy.
        AutoFight fight{.stage = 10121, .party = Party::Random, .seed = 101220, .watch = std::ref(referee)};
        if (isByHand)
            fight.orders = Hand(fight.seed);
        fight.Run();
        EXPECT_THAT(referee.faults, testing::IsEmpty()) << (isByHand ? "by hand" : "on auto");
    }
}
