/*
 * Checks when particle effects stop emitting and when their last particle is gone, and that absurd
 * settings neither hang a frame nor break it. Time passes through World::Frame alone, so the tests
 * count frames instead of waiting.
 */
#include <gtest/gtest.h>

#include <limits>

#include "engine/draw/Particles.h"
#include "engine/scene/World.h"

using namespace engine;

TEST(Particles, StreamsStopAndBurstsDieOut) {
    World world;
    Node& node = CreateNode("Effect");
    auto& sparks = node.Add<Particles>();
    sparks.rate = 50;
    sparks.life = {0.2f, 0.2f};
    const auto pass = [&](double seconds) {
        // Rounded, because a product such as 0.14 * 50 may come out just below 7 and would lose a
        // frame if it were cut off.
        for (int frames = static_cast<int>(std::lround(seconds * 50)); frames-- > 0;)
            world.Frame(0.02);
    };
    pass(1);
    EXPECT_TRUE(sparks.IsEmitting());
    sparks.Stop();
    pass(0.1);
    EXPECT_TRUE(sparks.IsAnyLeft());
    // Now 0.24 seconds have passed since the stop, more than the life of 0.2 that the last
    // particles had.
    pass(0.14);
    EXPECT_FALSE(sparks.IsAnyLeft());

    sparks.rate = 0;
    sparks.burst = 3;
    sparks.Play();
    pass(0.1);
    EXPECT_FALSE(sparks.IsEmitting());
    EXPECT_TRUE(sparks.IsAnyLeft());
    // The second spent switched off does not age the particles, or none would be left after it.
    node.SetActive(false);
    pass(1);
    node.SetActive(true);
    pass(0.1);
    EXPECT_TRUE(sparks.IsAnyLeft());
    pass(0.14);
    EXPECT_FALSE(sparks.IsAnyLeft());
    sparks.seconds = 0.1f;
    sparks.rate = 50;
    sparks.Play();
    // Emission is limited to 0.1 seconds, so it ends by itself although the rate is still 50.
    pass(0.12);
    EXPECT_FALSE(sparks.IsEmitting());
}

TEST(Particles, NumbersThatCannotBeAreHeldInBounds) {
    World world;
    auto& sparks = CreateNode("Effect").Add<Particles>();
    for (const float rate : {1e38f, -1e38f, std::numeric_limits<float>::infinity()}) {
        sparks.rate = rate;
        sparks.Play();
        for (int frame = 0; frame < 3; ++frame)
            world.Frame(frame * 0.02);
        EXPECT_EQ(sparks.IsAnyLeft(), rate > 0) << rate;
        sparks.Clear();
    }
    sparks.rate = 1;
    // The largest int leaves no room for adding even one more particle without overflow.
    sparks.burst = std::numeric_limits<int>::max();
    sparks.ahead = 1e38f;
    sparks.Play();
    world.Frame(0.02);
    EXPECT_TRUE(sparks.IsAnyLeft());
}
