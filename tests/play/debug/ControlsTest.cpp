#include <gtest/gtest.h>

#include "engine/controls/Toggle.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Screen.h"
#include "play/Sight.h"
#include "tests/play/Play.h"

// The controls as the templates build them, on the sheet that shows them all.
TEST(Controls, AnswerAFinger) {
    Play play;
    play.Open("Debug/Controls");
    const auto isOn = [](const char* path) { return play::FindAny(path)->Get<engine::Toggle>()->IsOn(); };
    const engine::Node& lastRow = *play::FindAny("List/Row6");
    EXPECT_LT(engine::LocalToScreen(lastRow, {}).y, 390);
    play.Drag(1250, 600, 1250, 250, 0.3);
    play.UntilCalm();
    EXPECT_GT(engine::LocalToScreen(lastRow, {}).y, 410);

    play.Tap("Inputs/Name");
    play.Type("灯野ミオリと旅の仲間たち");
    play.Back();
    play.Expect("Inputs/Name", "灯野ミオリと旅の仲間");

    play.Tap("Inputs/Speed/Fast");
    EXPECT_FALSE(isOn("Inputs/Speed/Slow"));

    EXPECT_FALSE(isOn("Inputs/Switch"));
    play.Tap("Inputs/Switch");
    EXPECT_TRUE(isOn("Inputs/Switch"));

    // The window changes while a list is open over everything else.
    play.Tap("Inputs/Order");
    engine::Screen::Resize(1334, 750);
    play.UntilCalm();
    play.Tap(575, 591);
    play.Expect("Inputs/Order", "攻撃力順");
}
