/*
 * Tries the loudness measures on sine tones of known strength, then holds every built .ogg sound
 * to limits for its peak and the songs among them to one common loudness.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <numbers>

#include "content/Build.h"
#include "content/Loudness.h"

using content::Stereo;

namespace {

std::vector<Stereo> Tone(double hertz, double seconds, float peak) {
    std::vector<Stereo> samples(static_cast<size_t>(seconds * content::SampleRate));
    for (size_t i = 0; i < samples.size(); ++i) {
        const double turn = hertz * static_cast<double>(i) / content::SampleRate;
        samples[i].left = samples[i].right = peak * static_cast<float>(std::sin(2 * std::numbers::pi * turn));
    }
    return samples;
}

}  // namespace

TEST(Loudness, IsMeasuredAsTheEarHears) {
    std::vector<Stereo> tone = Tone(1000, 3, 0.1f);
    // A peak of 0.1 is 20 * log10(0.1) = -20 decibels.
    EXPECT_NEAR(content::LoudnessOf(tone), -20, 0.1);
    EXPECT_NEAR(content::PhoneLoudnessOf(tone), -20.5, 0.3);
    EXPECT_LT(content::PhoneLoudnessOf(Tone(100, 3, 0.1f)), -45);
    tone.resize(tone.size() * 3);  // silence
    // Two thirds are now silence. A plain average over all of it would fall by about 4.8, so
    // silent stretches must be left out of the measure.
    EXPECT_NEAR(content::LoudnessOf(tone), -20, 0.3);
}

TEST(Loudness, NothingIsSilentOrClipsAndSongsAreEquallyLoud) {
    const std::filesystem::path folder = BUILT_CONTENT "/sounds";
    int songs = 0;
    for (const auto& cue : content::FilesBelow(folder, ".ogg")) {
        const std::vector<Stereo> samples = content::ReadVorbis(folder / cue);
        EXPECT_GT(content::PeakOf(samples), 0.08) << cue;
        EXPECT_LT(content::PeakOf(samples), 0.98) << cue;
        if (!cue.parent_path().string().ends_with("_bgm") && cue.stem() != "bgm_title")
            continue;
        ++songs;
        EXPECT_NEAR(content::LoudnessOf(samples), -17, 0.5) << cue;
    }
    // Without a song the loudness check above would never run and the test would pass for nothing.
    EXPECT_GT(songs, 0);
}
