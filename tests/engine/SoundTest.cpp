/*
 * Checks the timing, fading and mixing of sounds, first by the clock of the world without a
 * device, then by what a device really receives. For the latter, SDL's disk driver writes the mix
 * to a file, which is searched for jumps, clipped peaks and sounds that should not be there. The
 * clips are computed waves, so that levels and steepness can be foretold. The recorder must be set
 * up before the device is opened, and is read after the world is gone.
 */
#include <SDL.h>
#include <gtest/gtest.h>

#include <chrono>
#include <cmath>
#include <fstream>
#include <numbers>
#include <thread>

#include "engine/io/Sound.h"
#include "engine/scene/World.h"
#include "tests/TempFolder.h"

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

// One wave of so many moments, to be played in a loop.
std::shared_ptr<SoundClip> Wave(int length) {
    std::vector<int16_t> samples;
    for (int i = 0; i < length; ++i)
        samples.insert(samples.end(), 2,
                       static_cast<int16_t>(16000 * std::sin(2 * std::numbers::pi * i / length)));
    return SoundClip::Of(std::move(samples));
}

void Play(World& world, double seconds) {
    for (int i = 0; i < std::lround(seconds * 100); ++i)
        world.Frame(0.01);
}

// A sound device that writes all that it gets to a file, faster than anybody could hear it.
class Recorder {
public:
    // SDL reads these variables when audio starts, so this has to come before Sound::OpenDevice.
    Recorder() {
        setenv("SDL_AUDIODRIVER", "disk", true);
        setenv("SDL_DISKAUDIOFILE", file.c_str(), true);
        setenv("SDL_DISKAUDIODELAY", "1", true);
    }
    ~Recorder() {
        SDL_QuitSubSystem(SDL_INIT_AUDIO);  // else it would write on until the program ends
        for (const char* variable : {"SDL_AUDIODRIVER", "SDL_DISKAUDIOFILE", "SDL_DISKAUDIODELAY"})
            unsetenv(variable);
    }
    // Until the device has taken what was going on when this was called.
    void Listen() const {
        // 50,000 bytes are 12,500 moments of two 16-bit channels, about 0.28 seconds at 44,100 a
        // second. The device must be open and running, else the file is missing or never grows.
        const auto enough = std::filesystem::file_size(file) + 50'000;
        while (std::filesystem::file_size(file) < enough)
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    std::vector<int16_t> Samples() const {
        std::vector<int16_t> samples(std::filesystem::file_size(file) / sizeof(int16_t));
        std::ifstream(file).read(reinterpret_cast<char*>(samples.data()),
                                 std::ssize(samples) * sizeof(int16_t));
        return samples;
    }

private:
    // Declared before the path, which is built from it.
    TempFolder folder;
    std::filesystem::path file = folder.path / "record";
};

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
    // The root mean square of a sine is its peak divided by the root of 2: 16000 / 32768 * 0.707 =
    // 0.345. The mean swing below is the peak times 2 / pi, 0.31.
    EXPECT_NEAR(once.Level(), 0.345, 0.02);
    EXPECT_NEAR(once.MeanSwing(512), 0.31, 0.02);
    EXPECT_NEAR(loop.Level(), 0.345, 0.02) << "whatever its volume";
    EXPECT_NEAR(loop.Loudness(), 0.5, 0.01);
    once.Pause(true);
    Play(world, 1);
    EXPECT_TRUE(once.IsPlaying());
    // The loop has run for 2.5 seconds through a clip of 2, while the other sound rested at 1.5.
    EXPECT_NEAR(loop.Position(), 0.5, 0.03);
    once.Pause(false);
    // Half a second was left, and 0.3 caught up plus 0.3 played go beyond it.
    Sound::CatchUp(0.3);
    Play(world, 0.3);
    EXPECT_EQ(ends, 1) << "it was heard while the world stood still";
    EXPECT_FALSE(once.IsPlaying());
    loop.Stop(0.5);
    Play(world, 0.25);
    // Half of the fade is over, which halves the volume of 0.5.
    EXPECT_NEAR(loop.Loudness(), 0.25, 0.05);
    Play(world, 0.3);
    EXPECT_FALSE(loop.IsPlaying());
    auto silenced = Sound::Play(clip);
    silenced.Pause(true);
    // A paused sound cannot be heard fading, so it ends at once in spite of the half second.
    silenced.Stop(0.5);
    EXPECT_FALSE(silenced.IsPlaying());
}

TEST(Sound, WhatPassedBeforeItIsNotPlayed) {
    World world;
    const auto clip = Tone();
    Sound sound = Sound::Play(clip), next;
    Play(world, 0.5);
    world.On(Stage::Input, [&] {
        // Keeps the handler, which runs in each frame, from starting the sound again.
        if (next.IsPlaying())
            return;
        sound.Stop(0.2);
        next = Sound::Play(clip);
    });
    world.Frame(0.25);  // the tap came in a hiccup
    world.Frame(0.25);  // it loaded a screen first
    // Neither long frame counts for the new sound, since its time begins after them. The fade of
    // 0.2 seconds is spared in the same way.
    EXPECT_EQ(next.Position(), 0);
    EXPECT_TRUE(sound.IsPlaying()) << "it is still fading out";
    Play(world, 0.5);
    EXPECT_NEAR(next.Position(), 0.5, 0.001);
    EXPECT_FALSE(sound.IsPlaying());
}

TEST(Sound, NothingTicksWhenItBreaksOffAndNothingIsCutFlat) {
    const Recorder recorder;
    {
        World world;
        ASSERT_TRUE(Sound::OpenDevice());
        // Pausing, resuming and stopping hit the wave at varying points, and none of them may show
        // as a jump.
        for (int i = 0; i < 12; ++i) {
            Sound sound = Sound::Play(Wave(100), {.loop = true});
            recorder.Listen();
            sound.Pause(true);
            recorder.Listen();
            sound.Pause(false);
            recorder.Listen();
            sound.Stop();
            recorder.Listen();
        }
        // Four waves of 16000 add up to 64000 where 16 bits end at 32767, so the mixer has to
        // press them down without flattening the peaks.
        for (int i = 0; i < 4; ++i)
            Sound::Play(Wave(128), {.loop = true});  // with each other wherever they begin
        recorder.Listen();
    }
    const auto samples = recorder.Samples();
    int steepest = 0, flat = 0, loudest = 0;
    for (size_t i = 2; i < samples.size(); ++i) {
        // Channels alternate, so the sample before on the same channel is two back.
        const int size = std::abs(samples[i]), step = std::abs(samples[i] - samples[i - 2]);
        loudest = std::max(loudest, size);
        steepest = std::max(steepest, step);
        // Two equal samples in a row near the limit are the mark of a clipped peak.
        flat += size > 30000 && step == 0;
    }
    EXPECT_GT(loudest, 30000);
    EXPECT_LT(steepest, 2000) << "a wave of 100 moments rises by 1005 at most";
    EXPECT_EQ(flat, 0);
}

// As when a sound server hangs, or a headset sleeps.
TEST(Sound, WhatEndsWhileTheDeviceStandsStillIsNotHeardLater) {
    const Recorder recorder;
    {
        World world;
        ASSERT_TRUE(Sound::OpenDevice());
        Sound::Play(Wave(100), {.volume = 0.1f, .loop = true});
        recorder.Listen();
        const SDL_AudioDeviceID device = 2;  // SDL's first
        // Holds off SDL's callback, so that the device takes nothing while the world goes on.
        SDL_LockAudioDevice(device);
        // Just 100 moments, about 2 milliseconds, so it is over long before the device wakes.
        Sound::Play(Wave(100));
        Play(world, 0.1);
        std::this_thread::sleep_for(std::chrono::milliseconds(600));
        // Must come before Listen, which waits for a file that would not grow.
        SDL_UnlockAudioDevice(device);
        recorder.Listen();
    }
    // The quiet loop alone peaks at 0.1 * 16000. With the loud wave on top the peak could reach
    // 17600.
    EXPECT_NEAR(std::ranges::max(recorder.Samples()), 1600, 10);
}
