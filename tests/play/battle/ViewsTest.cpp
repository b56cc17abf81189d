#include <gtest/gtest.h>

#include "tests/play/battle/AutoFight.h"

// Whole battles, with special attacks, summons and bosses of several phases.
TEST(Views, ASeedGivesTheSameBattleWithPicturesAsWithout) {
    for (AutoFight fight : {AutoFight{.stage = 10101, .seed = 3, .speed = 2},
                            AutoFight{.stage = 20103, .party = Party::Random, .seed = 5, .speed = 2}}) {
        SCOPED_TRACE(fight.stage);
        const auto plain = fight.Run();
        fight.shown = true;
        const auto shown = fight.Run();
        EXPECT_EQ(shown.won, plain.won);
        EXPECT_EQ(shown.seconds, plain.seconds);
        EXPECT_EQ(shown.treeHp, plain.treeHp);
        EXPECT_EQ(shown.log, plain.log);
    }
}
