// Every built cue, by measure.
#include <gtest/gtest.h>
#include <vorbis/vorbisfile.h>

#include <cmath>
#include <filesystem>

#include "content/Build.h"

namespace {

struct Measure {
    double seconds = 0, peak = 0, decibels = 0;
};

Measure MeasureOf(const std::filesystem::path& path) {
    OggVorbis_File file;
    if (ov_fopen(path.c_str(), &file) != 0)
        throw std::runtime_error("cannot read " + path.string());
    Measure measure{.seconds = ov_time_total(&file, -1)};
    constexpr int every = 7;  // samples: close enough, and quick
    double energy = 0, count = 0;
    float** sides = nullptr;
    for (long read; (read = ov_read_float(&file, &sides, 4096, nullptr)) > 0;)
        for (long i = 0; i < read; i += every, count += 2)
            for (const float sample : {sides[0][i], sides[1][i]}) {
                energy += sample * sample;
                measure.peak = std::max<double>(measure.peak, std::abs(sample));
            }
    ov_clear(&file);
    measure.decibels = 10 * std::log10(energy / count);
    return measure;
}

}  // namespace

TEST(Loudness, NothingIsSilentOrClipsAndSongsAreEquallyLoud) {
    const std::filesystem::path folder = BUILT_CONTENT "/sounds";
    int songs = 0;
    for (const auto& cue : content::FilesBelow(folder, ".ogg")) {
        const Measure measure = MeasureOf(folder / cue);
        EXPECT_GT(measure.peak, 0.08) << cue;
        EXPECT_LT(measure.peak, 0.98) << cue;
        if (measure.seconds < 10)
            continue;
        ++songs;
        EXPECT_NEAR(measure.decibels, -19.7, 1) << cue;
    }
    EXPECT_GT(songs, 0);
}
