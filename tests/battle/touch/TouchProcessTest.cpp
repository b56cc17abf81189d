/*
 * Feeds input events to a TouchProcess in a small world of its own and compares the words that its
 * listeners write down. Events are put in first and passed on when a frame runs, so a test decides
 * by its calls to Frames() which of them fall into the same frame.
 */
#include <gtest/gtest.h>

#include "battle/touch/TouchProcess.h"
#include "engine/controls/Input.h"
#include "engine/scene/Node.h"
#include "engine/scene/World.h"

using namespace Battle;
using engine::Input;

namespace {

// Notes what it hears, each word once in a row.
struct Ear : TouchListener {
    Ear(int order, bool accepts) : order(order), accepts(accepts) {}

    int Order() const override { return order; }
    bool IsTouchProcess(const TouchInfo&) override { return accepts; }
    void OnTouchDown(const TouchInfo& info) override {
        Hear("down ");
        down = info.ScreenPosition.x;
    }
    void OnDrag(const TouchInfo& info) override {
        Hear("drag ");
        last = info.ScreenPosition.x;
    }
    void OnFlick(const TouchInfo&, engine::Vec2 diff) override {
        Hear("flick" + std::to_string(int(diff.x)) + " ");
    }
    void OnTouchUpWithoutFlick(const TouchInfo&) override { Hear("calm "); }
    void OnTouchUp(const TouchInfo&) override { Hear("up "); }
    // The run of drags that a held finger causes shrinks to one word: "down drag drag " becomes
    // "down drag ", whatever the number of frames.
    void Hear(const std::string& word) { heard += heard.ends_with(word) ? "" : word; }

    int order;
    bool accepts;
    std::string heard;
    float down = 0, last = 0;  // where the finger was
};

struct Finger : testing::Test {
    std::shared_ptr<Ear> Listen(int order = 0, bool accepts = true) {
        const auto ear = std::make_shared<Ear>(order, accepts);
        process.RegisterGesture(ear);
        return ear;
    }
    void Frames(int count) {
        while (count-- > 0)
            world.Frame(1.0 / 60);
    }
    void Swipe(float pixels, int restingFrames) {
        Input::Press({0, 0});
        Frames(2);
        Input::Move({pixels, 0});
        Frames(restingFrames);
        Input::Release({pixels, 0});
        Frames(2);
    }

    // Declared before the process, because members are made in this order and the node needs a
    // world to go into.
    engine::World world;
    TouchProcess& process = engine::CreateNode("Input").Add<TouchProcess>();
};

}  // namespace

TEST_F(Finger, AFlickIsAHundredPixelsWithinTheLastTwentyFrames) {
    const auto ear = Listen();
    // The limit itself counts: 100 pixels are a flick and 99.9 are not. With 19 frames of rest the
    // jump of 150 is still recent enough; with 20 it has dropped out of the window and the release
    // is calm.
    const std::tuple<float, int, std::string> cases[] = {
        {100, 1, "flick100"}, {99.9f, 1, "calm"}, {150, 19, "flick150"}, {150, 20, "calm"}};
    for (const auto& [pixels, restingFrames, end] : cases) {
        ear->heard.clear();
        Swipe(pixels, restingFrames);
        EXPECT_EQ(ear->heard, "down drag " + end + " up ");
    }
}

TEST_F(Finger, ATapWithinOneFrameEndsInTheNext) {
    const auto ear = Listen();
    Input::Press({5, 5});
    Input::Release({5, 5});
    Frames(2);
    EXPECT_EQ(ear->heard, "down up ");
}

TEST_F(Finger, TouchesWithinOneFrameAreToldFromWhereTheyBeganToWhereTheyEnded) {
    const auto ear = Listen();
    Input::Press({10, 0});
    Input::Move({20, 0});
    Input::Release({30, 0});
    Frames(1);
    EXPECT_EQ(ear->heard, "down drag calm up ");
    EXPECT_EQ(ear->down, 10);
    EXPECT_EQ(ear->last, 30);

    Input::Press({40, 0});
    Frames(1);
    Input::Release({40, 0});
    Input::Press({50, 0});
    ear->heard.clear();
    Frames(1);
    // The old touch is ended before the new one begins, though both events fall into one frame.
    EXPECT_EQ(ear->heard, "calm up down drag ");
    EXPECT_EQ(ear->down, 50);
}

TEST_F(Finger, ATouchGoesToTheFirstWhoWantsItAlone) {
    // The deaf one comes first by its order but refuses, so the touch passes on. The two of order
    // 0 are tied, and the one registered earlier wins; once it is gone, the other gets the touch.
    const auto late = Listen(1), deaf = Listen(-1, false), first = Listen(0), second = Listen(0);
    Swipe(0, 1);
    EXPECT_NE(first->heard, "");
    EXPECT_EQ(late->heard + deaf->heard + second->heard, "");

    process.UnregisterGesture(first);
    Swipe(0, 1);
    EXPECT_NE(second->heard, "");
}
