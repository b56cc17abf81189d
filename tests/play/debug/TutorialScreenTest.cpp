#include <gtest/gtest.h>

#include "engine/base/Time.h"
#include "engine/scene/Layout.h"
#include "tests/play/Home.h"

TEST(TutorialScreen, LeadsToTheTitleFromAnyOtherScene) {
    Play play;
    play.Open("Debug/Controls");
    engine::Instantiate(engine::LoadTemplate("Debug/TutorialTest"));
    play.Scene("StartScene");
}

TEST(TutorialScreen, PointsAtTheCardsAfterItsLatePages) {
    SettledPlay play;
    play.OpenHome();
    play.Open("TutorialTest");
    play.UntilReachable("/Footer/Window/Doors/Home");
    play.Press("説明のあとに指さす");
    const double pressed = engine::Time::real;
    play.See("レベルが上がりました");
    EXPECT_NEAR(engine::Time::real - pressed, 3, 0.3);
    play.Run("tap Lesson/Close");
    play.See("いい食べっぷり");
    play.Run("tap Lesson/Close");
    play.UntilReachable("Pointed/Card");
}
