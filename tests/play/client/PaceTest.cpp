/*
 * Runs the client's own loop until the thirtieth call of its Input stage and checks the real time
 * that took.
 */
#include <gtest/gtest.h>

#include <chrono>

#include "engine/base/Log.h"
#include "engine/scene/World.h"
#include "tests/play/Play.h"

// A slow machine only takes longer.
TEST(Pace, NoMoreThanSixtyFramesASecond) {
    Play play;
    int frames = 0;
    engine::World::Current().On(engine::Stage::Input, [&] {
        if (++frames == 30)
            engine::World::Current().Quit();
    });
    const auto begin = std::chrono::steady_clock::now();
    play.Client::Run();
    engine::LimitLogToErrors(false);
    // Thirty frames at sixty a second take 500 ms; 5 ms are left as tolerance.
    EXPECT_GE(std::chrono::steady_clock::now() - begin, std::chrono::milliseconds(495));
}
