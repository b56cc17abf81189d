/*
 * Follows the tutorial's test scene from its buttons to the lessons and the pointer, and checks
 * which steps are reported to the server.
 */
#include <gtest/gtest.h>

#include "engine/base/Time.h"
#include "engine/scene/Layout.h"
#include "tests/play/Home.h"
#include "ui/tutorial/TutorialRootController.h"

using N7::Tutorial::TutorialRootController;
using N7::Tutorial::TutorialState;

namespace {

// Needs a player who is already logged in. The server's record is changed first and the client
// then asks for its state again; this returns once the client takes the player for a tutee.
void GoBackToStep(Play& play, TutorialState step) {
    play.server.Change([=](server::Game& game) {
        game.settings.tutorial = true;
        game.players.begin()->second.tutorial = static_cast<int32_t>(step);
    });
    TutorialRootController::Instance()->ProcessGetState([](auto&) {}, {}, {});
    play.Until(&TutorialRootController::Tutee);
}

}  // namespace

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
    play.UntilReachable("Doors/Home");
    play.Press("説明のあとに指さす");
    const double pressed = engine::Time::real;
    play.See("レベルが上がりました");
    // The first page comes 3 seconds after the press, which the measured time allows to differ by
    // 0.3.
    EXPECT_NEAR(engine::Time::real - pressed, 3, 0.3);
    play.Run("tap Lesson/Close");
    play.See("いい食べっぷり");
    play.Run("tap Lesson/Close");
    play.UntilReachable("Pointed/Card");
}

TEST(TutorialScreen, ReportsTheStepOfATuteeOnly) {
    // Each round has a Play of its own, so the second starts with a new server.
    for (const bool isTutee : {false, true}) {
        SettledPlay play;
        play.OpenHome();
        if (isTutee)
            GoBackToStep(play, TutorialState::Battle1_Terminator);
        // Subtracted below, so that reports sent on the way here do not count.
        const int earlier = play.server.Count("PUT /my/tutorial_progress");
        play.Open("TutorialTest");
        play.Until("Doors/Home");
        play.Press("進めて指さす");
        play.UntilReachable("Pointed/Home");
        // Gives a report that should not come the time to show itself.
        play.Linger(1);
        EXPECT_EQ(play.server.Count("PUT /my/tutorial_progress") - earlier, isTutee ? 1 : 0);
        EXPECT_EQ(TutorialRootController::CurrentState() == TutorialState::Home, isTutee);
        play.Run("tap Pointed/Home");
        play.Scene("HomeScene");
    }
}
