#include <gtest/gtest.h>

#include <cmath>

#include "engine/io/Sound.h"
#include "engine/scene/World.h"

using namespace engine;

namespace {

// A second of tone after a second of silence.
std::shared_ptr<SoundClip> Tone() {
    const int rate = 44100;
    std::vector<int16_t> samples;
    for (int i = 0; i < rate * 2; ++i)
        samples.insert(samples.end(), 2, static_cast<int16_t>(i < rate ? 0 : 16000 * std::sin(i * 0.06)));
    return SoundClip::Of(std::move(samples));
}

void Play(World& world, double seconds) {
    for (int i = 0; i < std::lround(seconds * 100); ++i)
        world.Frame(0.01);
}

}  // namespace

TEST(Sound, PlaysInRealTimeWithoutADevice) {
    World world;
    const auto clip = Tone();
    EXPECT_NEAR(clip->Seconds(), 2, 0.01);
    int ends = 0;
    auto once = Sound::Play(clip, {.onEnd = [&] { ++ends; }});
    auto loop = Sound::Play(clip, {.volume = 0.5f, .loop = true});
    Play(world, 0.5);
    EXPECT_EQ(once.Level(), 0);
    Play(world, 1);
    EXPECT_NEAR(once.Level(), 0.345, 0.02);
    EXPECT_NEAR(once.MeanSwing(512), 0.31, 0.02);
    EXPECT_NEAR(loop.Level(), 0.345, 0.02) << "whatever its volume";
    EXPECT_NEAR(loop.Loudness(), 0.5, 0.01);
    once.Pause(true);
    Play(world, 1);
    EXPECT_TRUE(once.IsPlaying());
    EXPECT_NEAR(loop.Position(), 0.5, 0.03);
    once.Pause(false);
    Play(world, 0.6);
    EXPECT_EQ(ends, 1);
    EXPECT_FALSE(once.IsPlaying());
    loop.Stop(0.5);
    Play(world, 0.25);
    EXPECT_NEAR(loop.Loudness(), 0.25, 0.05);
    Play(world, 0.3);
    EXPECT_FALSE(loop.IsPlaying());
    auto silenced = Sound::Play(clip);
    silenced.Pause(true);
    silenced.Stop(0.5);
    EXPECT_FALSE(silenced.IsPlaying());
}

TEST(Sound, WhatPassedBeforeItIsNotPlayed) {
    World world;
    const auto clip = Tone();
    Sound sound = Sound::Play(clip), next;
    Play(world, 0.5);
    world.On(Stage::Input, [&] {
        if (next.IsPlaying())
            return;
        sound.Stop(0.2);
        next = Sound::Play(clip);
    });
    world.Frame(0.25);  // the tap came in a hiccup
    world.Frame(0.25);  // it loaded a screen first
    EXPECT_EQ(next.Position(), 0);
    EXPECT_TRUE(sound.IsPlaying()) << "it is still fading out";
    Play(world, 0.5);
    EXPECT_NEAR(next.Position(), 0.5, 0.001);
    EXPECT_FALSE(sound.IsPlaying());
}
