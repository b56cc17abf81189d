/*
 * Lets RoughHand touch the client at random, starting from home, once on a sound line and once on
 * a failing one; any exception fails the test.
 */
#include <gtest/gtest.h>

#include "play/RoughHand.h"
#include "tests/play/Home.h"

using play::RoughHand;

// bench/rough plays many more of these.
TEST(Rough, RandomTouchesMeetNoErrorAndNoDeadEnd) {
    SettledPlay play;
    play.OpenHome();
    EXPECT_NO_THROW(RoughHand(play, play, RoughHand::Line::Sound).Play(4000));
}

TEST(Rough, NorDoTheyWhileCallsFail) {
    SettledPlay play;
    play.OpenHome();
    EXPECT_NO_THROW(RoughHand(play, play, RoughHand::Line::Failing).Play(4001));
}
