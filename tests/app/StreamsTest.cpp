/*
 * Checks values that tell their subscribers about changes, and countdowns that run on a node. Both
 * tests collect what the subscribers hear and compare the whole sequence, so a message too many
 * fails as well as a missing one.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/ReactiveVariable.h"
#include "app/time/ObservableCountdownTimer.h"
#include "engine/scene/World.h"

using testing::ElementsAre;

TEST(ReactiveVariables, RememberTheValueBefore) {
    engine::World world;
    ReactiveVariable<int> level(5);
    EXPECT_EQ(level.OldValue(), 0);
    std::vector<int> told;
    // Subscribing tells the present value at once, so the pairs of old and new are 0 and 5, 5 and
    // 7, 7 and 9. Setting 9 again tells nothing and leaves 7 as the old value.
    level.Subscribe(nullptr, [&](int now) {
        told.push_back(level.OldValue());
        told.push_back(now);
    });
    level = 7;
    level = 9;
    level = 9;
    EXPECT_EQ(level.OldValue(), 7);
    EXPECT_THAT(told, ElementsAre(0, 5, 5, 7, 7, 9));

    ReactiveVariable<int> copy = level;
    copy = 10;
    EXPECT_EQ(copy.OldValue(), 9);
    EXPECT_EQ(*level, 9);
}

TEST(Countdowns, TellEachStepAndTheEndOnce) {
    engine::World world;
    engine::Scenes::SetActive(&engine::Scenes::CreateEmpty("Scene"));
    engine::Node& node = engine::CreateNode("Timer");
    std::vector<double> left;
    int ends = 0;
    const auto frames = [&](int count) {
        for (int i = 0; i < count; ++i)
            world.Frame(0.1);
    };
    OnCountdownAsObservable(&node, 1).Subscribe(&node,
                                                [&](TimeSpan span) { left.push_back(span.TotalSeconds()); });
    OnCountdownFinishAsObservable(&node).Subscribe(&node, [&] { ++ends; });
    StartCountdown(&node, 2.5);
    // Starting tells nothing by itself; the first value comes with a frame.
    EXPECT_THAT(left, ElementsAre());
    frames(60);
    // Steps of 1 lead from 2.5 to 0.5, and the end is told as exactly 0. The 60 frames last 6
    // seconds, long enough for a second end to show.
    EXPECT_THAT(left, ElementsAre(2.5, 1.5, 0.5, 0));
    EXPECT_EQ(ends, 1);

    left.clear();
    StartCountdown(&node, 5);
    frames(5);
    // Starting again after half a second replaces the running countdown, so no 4 follows the 5.
    StartCountdown(&node, 1);
    frames(40);
    EXPECT_THAT(left, ElementsAre(5, 1, 0));

    bool completed = false;
    // Without a node there is nothing to count, so the stream completes at once instead of staying
    // open.
    OnCountdownAsObservable(nullptr, 1)
        .Subscribe(
            nullptr, [](TimeSpan) {}, [&] { completed = true; });
    EXPECT_TRUE(completed);
}
