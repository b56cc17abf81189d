#include <gtest/gtest.h>

#include "engine/base/Time.h"
#include "play/Sight.h"
#include "tests/play/Play.h"

namespace {

std::string Panel() {
    for (const char* name : {"Studio", "Notice", "Headphones"})
        if (engine::Node* panel = play::FindAny(std::string("Panels/") + name); panel && panel->IsActive())
            return name;
    return "";
}

}  // namespace

TEST(Splash, ShowsEachPanelForAWhileAndThenTheTitle) {
    Play play;
    play.Open("SplashScene");
    for (const char* name : {"Studio", "Notice", "Headphones"}) {
        EXPECT_EQ(Panel(), name);
        const double start = engine::Time::real;
        play.Until([&] { return Panel() != name; });
        EXPECT_NEAR(engine::Time::real - start, 4.2, 0.1);
    }
    play.Until("TapToStart");
}

TEST(Splash, ATapAdvancesByOnePanelAndTwoByOne) {
    Play play;
    play.Open("SplashScene");
    play.Wait(0.2);  // still fading in
    play.Tap("Skip");
    play.Tap("Skip");
    play.Wait(0.7);  // the fade has ended
    EXPECT_EQ(Panel(), "Notice");
    play.Linger(3.5);  // longer than the first panel's wait would have lasted
    EXPECT_EQ(Panel(), "Notice");
    play.Wait(0.3);  // fading out by itself: a tap begins the fade anew
    play.Tap("Skip");
    play.Wait(0.8);  // the fade has ended
    EXPECT_EQ(Panel(), "Headphones");
}
