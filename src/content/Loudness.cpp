/*
 * Decodes Ogg Vorbis sounds and measures how loud they are. Measure sends both channels through a
 * chain of filters, gathers their energy in steps of a tenth of a second, and averages overlapping
 * blocks of four steps, leaving out the quiet ones. LoudnessOf and PhoneLoudnessOf differ only in
 * the chain they hand to it. PrintLoudness decodes the chosen sounds one after another and prints
 * a sorted table of the results.
 */
#include "content/Loudness.h"

#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <iomanip>
#include <iostream>
#include <numbers>
#include <numeric>
#include <stdexcept>

#include "content/Build.h"

namespace content {
namespace {

// The lowest result there is, which also marks the level below which a block counts as a pause,
// and the constant that BS.1770 adds to the decibels.
constexpr double silence = -70, channelOffset = -0.691;

// Being an OggVorbis_File itself, it can be handed to the library as it is. A constructor that
// throws doesn't lead to the destructor, so ov_clear only meets files that did open. A copy would
// clear the same decoder twice.
struct OpenSound : OggVorbis_File {
    explicit OpenSound(const std::filesystem::path& path) {
        if (ov_fopen(path.c_str(), this) != 0)
            throw std::runtime_error("cannot read " + path.string());
    }
    ~OpenSound() { ov_clear(this); }
    OpenSound(const OpenSound&) = delete;
};

// A filter of second order.
class Filter {
public:
    static Filter HighPass(double hertz, double q) {
        const auto [cosine, alpha] = At(hertz, q);
        return {(1 + cosine) / 2, -1 - cosine, (1 + cosine) / 2, 1 + alpha, -2 * cosine, 1 - alpha};
    }
    static Filter HighShelf(double hertz, double decibels, double q) {
        const auto [cosine, alpha] = At(hertz, q);
        // The gain is split over two factors of a: 4 decibels give a = 1.259, and high tones leave
        // a * a = 1.585 times as strong.
        const double a = std::pow(10, decibels / 40), slope = 2 * std::sqrt(a) * alpha;
        return {a * (a + 1 + (a - 1) * cosine + slope), -2 * a * (a - 1 + (a + 1) * cosine),
                a * (a + 1 + (a - 1) * cosine - slope), a + 1 - (a - 1) * cosine + slope,
                2 * (a - 1 - (a + 1) * cosine),         a + 1 - (a - 1) * cosine - slope};
    }

    // The two remembered values carry the past into the next sample, so a filter must get the
    // samples of a single channel in their order.
    double Pass(double in) {
        const double out = b0 * in + first;
        first = b1 * in - a1 * out + second;
        second = b2 * in - a2 * out;
        return out;
    }

private:
    // Dividing by a0 beforehand spares Pass a division for each sample.
    Filter(double b0, double b1, double b2, double a0, double a1, double a2)
        : b0(b0 / a0), b1(b1 / a0), b2(b2 / a0), a1(a1 / a0), a2(a2 / a0) {}
    static std::pair<double, double> At(double hertz, double q) {
        const double turn = 2 * std::numbers::pi * hertz / SampleRate;
        return {std::cos(turn), std::sin(turn) / 2 / q};
    }

    double b0, b1, b2, a1, a2, first = 0, second = 0;
};

// Without a block above the limit the mean is 0, which DecibelsOf turns into silence.
double MeanOf(const std::vector<double>& blocks, double least) {
    double sum = 0, count = 0;
    for (const double block : blocks)
        if (block > least)
            sum += block, ++count;
    return count > 0 ? sum / count : 0;
}

double DecibelsOf(double energy) {
    return energy > 0 ? std::max(silence, channelOffset + 10 * std::log10(energy)) : silence;
}

double Measure(const std::vector<Stereo>& samples, const std::vector<Filter>& filters) {
    constexpr size_t hop = SampleRate / 10, hopsOfBlock = 4;
    // The extra hop takes the remainder, and four is the least, so that a short sound still fills
    // a block: 0.25 s gives 2 + 1 = 3 hops, raised to 4 with the last ones at zero.
    std::vector<double> hops(std::max(hopsOfBlock, samples.size() / hop + 1));
    for (float Stereo::*side : {&Stereo::left, &Stereo::right}) {
        // A fresh copy for each side, as what the left one leaves in the filters would otherwise
        // leak into the right one.
        std::vector<Filter> chain = filters;
        for (size_t i = 0; i < samples.size(); ++i) {
            double sample = samples[i].*side;
            for (Filter& filter : chain)
                sample = filter.Pass(sample);
            // Both sides add to the same hop, so equal sides count double, as the standard sums
            // channels.
            hops[i / hop] += sample * sample / hop;
        }
    }
    std::vector<double> blocks;
    // Blocks begin one hop apart and so share three of their four hops with the next.
    for (size_t i = 0; i + hopsOfBlock <= hops.size(); ++i)
        blocks.push_back(std::accumulate(&hops[i], &hops[i] + hopsOfBlock, 0.0) / hopsOfBlock);
    // Pauses don't count.
    const double audible = std::pow(10, (silence - channelOffset) / 10);
    // The inner mean leaves out pauses only; a tenth of it, 10 decibels less, is the limit for the
    // outer one. Energies of 1, 1 and 0.01 have the mean 0.67, so the limit is 0.067 and the last
    // block drops out.
    return DecibelsOf(MeanOf(blocks, std::max(audible, MeanOf(blocks, audible) / 10)));
}

// Measure copies these filters before use, so the shared ones keep their empty memory.
const std::vector<Filter>& Ear() {
    static const std::vector<Filter> filters = {Filter::HighShelf(1500, 4, 0.707), Filter::HighPass(38, 0.5)};
    return filters;
}

}  // namespace

std::vector<Stereo> ReadVorbis(const std::filesystem::path& path) {
    OpenSound file(path);
    std::vector<Stereo> samples;
    samples.reserve(static_cast<size_t>(ov_pcm_total(&file, -1)));
    float** sides = nullptr;
    // A call may give fewer than 4096 samples a side. 0 means the end and a negative number an
    // error; either ends the loop with what has been read.
    for (long read; (read = ov_read_float(&file, &sides, 4096, nullptr)) > 0;)
        for (long i = 0; i < read; ++i)
            samples.push_back({sides[0][i], sides[1][i]});
    return samples;
}

double SecondsOf(const std::filesystem::path& path) {
    OpenSound file(path);
    return ov_time_total(&file, -1);
}

float PeakOf(const std::vector<Stereo>& samples) {
    float peak = 0;
    for (const Stereo& sample : samples)
        peak = std::max({peak, std::abs(sample.left), std::abs(sample.right)});
    return peak;
}

double LoudnessOf(const std::vector<Stereo>& samples) {
    return Measure(samples, Ear());
}

double PhoneLoudnessOf(const std::vector<Stereo>& samples) {
    std::vector<Filter> filters = Ear();
    // Two equal filters in a row fall off twice as steeply as one, by 24 decibels an octave, and
    // take 6 at 500 Hz itself.
    filters.insert(filters.end(), 2, Filter::HighPass(500, 0.707));
    return Measure(samples, filters);
}

void PrintLoudness(const std::filesystem::path& output, const std::string& beginning) {
    struct Row {
        double loudness, phone, peak, seconds;
        std::string cue;
    };
    std::vector<Row> rows;
    for (const auto& file : FilesBelow(output / "sounds", ".ogg")) {
        // Compared before decoding, so that a narrow choice is quick.
        if (!file.string().starts_with(beginning))
            continue;
        const std::vector<Stereo> samples = ReadVorbis(output / "sounds" / file);
        rows.push_back({LoudnessOf(samples), PhoneLoudnessOf(samples), PeakOf(samples),
                        static_cast<double>(samples.size()) / SampleRate,
                        (file.parent_path() / file.stem()).string()});
    }
    // Sounds of equal loudness keep the order in which they were found.
    std::ranges::stable_sort(rows, std::greater(), &Row::loudness);
    std::cout << "  LUFS   phone  peak  seconds  cue\n" << std::fixed;
    for (const Row& row : rows)
        std::cout << std::setprecision(1) << std::setw(6) << row.loudness << std::setw(8) << row.phone
                  << std::setprecision(2) << std::setw(6) << row.peak << std::setprecision(1) << std::setw(9)
                  << row.seconds << "  " << row.cue << "\n";
}

}  // namespace content
