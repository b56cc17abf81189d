/*
 * Puts a list back to a saved place that lies beyond its end, then turns the wheel.
 */
#include <gtest/gtest.h>

#include "engine/controls/ScrollView.h"
#include "screens/ScrolledLists.h"
#include "tests/engine/Touch.h"

TEST(ScrolledLists, ObeyTheWheelThoughTheyHaveBecomeTooShortForTheirOldPlace) {
    TouchScreen screen(
        "<node name='List' size='400 400'><Image/><ScrollView content='Rows'/>"
        "<node name='Rows' size='400 1000' anchor='top'/></node>");
    const auto& list = screen.Get<engine::ScrollView>("List");
    engine::Start(N7::Scene::ScrollAgain({{list.node->Path(), {0, 1500}}}));
    screen.Frames(3);
    // Rows of 1000 in a view of 400 leave 600 to scroll, so 1500 is cut to 600.
    EXPECT_NEAR(list.Scrolled().y, 600, 1);
    engine::Input::Scroll({800, 540}, {0, 2});
    screen.Frames(60);
    EXPECT_NEAR(list.Scrolled().y, 400, 1);
}
