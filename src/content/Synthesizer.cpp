/*
 * Renders a score into stereo samples. Play adds the notes to a Mix, which keeps the direct sound
 * in dry and what goes to the room in wet; then Echo turns wet into reverberation on top of dry,
 * and Finish sets the volume. The order matters: Echo needs all notes in wet, and the volume is
 * measured with the echoes included. In a loop, notes and echoes that pass the end go on at the
 * start.
 */
#include "content/Synthesizer.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>
#include <random>

#include "content/Loudness.h"
#include "content/Score.h"

namespace content {

namespace {

constexpr double Turn = 2 * std::numbers::pi;

// Rises in a straight line, then falls towards its resting loudness, then to silence after the note's end.
class Envelope {
public:
    Envelope(const Instrument& instrument, double length) : instrument(instrument), length(length) {}

    double At(double time) const {
        // Held stops at the note's end, so the release sinks from the level reached there. A note
        // of 0.05 seconds with an attack of 0.1 starts its release at half loudness.
        const double held = std::min(time, length);
        double level =
            held < instrument.attack
                ? held / instrument.attack
                : instrument.sustain +
                      (1 - instrument.sustain) * std::exp(-4 * (held - instrument.attack) / instrument.decay);
        if (time > length)
            level *= std::exp(-5 * (time - length) / instrument.release);
        return level;
    }

private:
    const Instrument& instrument;
    const double length;
};

// One turn of a wave, for any phase, also a negative one. The triangle starts at 0, reaches 1 at a
// quarter and -1 at three quarters. The pulse is 0.7 for 30% of the turn and -0.3 for the rest,
// which averages to zero.
double Wave(const std::string& wave, double phase) {
    const double turn = phase - std::floor(phase);
    switch (wave[0]) {
        case 't':
            return 4 * std::abs(std::abs(turn - 0.25) - 0.5) - 1;
        case 'p':
            return turn < 0.3 ? 0.7 : -0.3;
        case 's':
            return wave == "saw" ? 1 - 2 * turn : std::sin(Turn * turn);
        default:
            throw std::runtime_error("no wave " + wave);
    }
}

class Mix {
public:
    explicit Mix(const Score& score)
        : loop(score.loop),
          dry(static_cast<size_t>((score.length + (loop ? 0 : 2)) * SampleRate)),
          wet(dry.size()) {}

    void Add(const Note& note) {
        const Instrument& instrument = *note.instrument;
        const Envelope envelope(instrument, note.length);
        const auto start = static_cast<size_t>(note.start * SampleRate);
        const auto count = static_cast<size_t>((note.length + instrument.release) * SampleRate);
        // The squares of both sides add up to 1, so a note keeps its power wherever it stands: in
        // the middle each side gets 0.71. Pan must lie within -1 and 1.
        const double left = std::sqrt((1 - note.pan) / 2), right = std::sqrt((1 + note.pan) / 2);
        // A share of 1 lets the sample through unchanged; a smaller one follows it slowly and so
        // dulls high tones.
        const double smoothing =
            instrument.cutoff > 0 ? 1 - std::exp(-Turn * instrument.cutoff / SampleRate) : 1;
        // Seeded by the note's place, so the same score gives the same noise each time.
        std::minstd_rand random(static_cast<unsigned>(start + 1));
        double phase = 0, second = 0, color = 0, filtered = 0;
        for (size_t i = 0; i < count; ++i) {
            const double time = static_cast<double>(i) / SampleRate;
            double pitch = note.pitch;
            if (instrument.slide != 0)
                pitch += instrument.slide * std::exp(-5 * time / instrument.slidetime);
            if (instrument.vibrato != 0)
                pitch +=
                    instrument.vibrato * std::min(1.0, time * 2) * std::sin(Turn * instrument.rate * time);
            // Turns per sample: pitch 69 is 440 Hz, and 12 more doubles it, so 81 moves on by 880
            // / 44100.
            const double step = 440 * std::exp2((pitch - 69) / 12) / SampleRate;
            double sample;
            if (instrument.wave == "noise") {
                sample = static_cast<double>(random()) / std::minstd_rand::max() * 2 - 1;
            } else {
                double bend = 0;
                // The index counts in radians, the phase in turns, hence the division. The bend
                // fades with time, so a note begins brighter than it ends.
                if (instrument.index != 0)
                    bend = instrument.index / Turn * std::exp(-4 * time / instrument.fade) *
                           std::sin(Turn * color);
                sample = Wave(instrument.wave, phase + bend);
                if (instrument.detune != 0)
                    sample = (sample + Wave(instrument.wave, second + bend)) * 0.6;
            }
            // The phases are summed up step by step, not computed from the time, so slides and
            // vibrato bend the tone without a jump in the wave.
            phase += step;
            second += step * std::exp2(instrument.detune / 12);
            color += step * instrument.ratio;
            filtered += (sample - filtered) * smoothing;
            // The release leaves about 0.7% at its end. The last 200 samples bring that down
            // towards zero, so the note does not end with a click.
            const double loudness = instrument.volume * note.volume * envelope.At(time) *
                                    std::min(1.0, static_cast<double>(count - i) / 200);
            size_t at = start + i;
            if (at >= dry.size()) {
                if (!loop)
                    break;
                // In a loop of 441000 samples, sample 441100 is added to sample 100.
                at %= dry.size();
            }
            const auto out = static_cast<float>(filtered * loudness);
            dry[at].left += out * static_cast<float>(left);
            dry[at].right += out * static_cast<float>(right);
            wet[at] += out * static_cast<float>(instrument.reverb);
        }
    }

    // A small room: echoes that feed themselves, smeared.
    void Echo(double room) {
        static constexpr std::array<std::array<size_t, 4>, 2> delays = {
            {{1367, 1759, 1823, 1931}, {1217, 1531, 1627, 1723}}};
        // At most 0.95: it must stay below 1, or the echoes would grow instead of dying away.
        const double feedback = 0.7 + 0.25 * std::clamp(room, 0.0, 1.0);
        for (int side = 0; side < 2; ++side) {
            std::vector<float> sum(wet.size());
            for (size_t delay : delays[side]) {
                std::vector<float> line(delay);
                float dull = 0;
                size_t at = 0;
                // A loop runs twice. The first round just fills the delay line, so that the
                // second, which is heard, begins with the echoes of the end.
                for (int round = loop ? 0 : 1; round < 2; ++round)
                    for (size_t i = 0; i < wet.size(); ++i) {
                        const float out = line[at];
                        // Each trip through the line loses some of the high tones, as in a real
                        // room.
                        dull += (out - dull) * 0.6f;
                        line[at] = wet[i] + dull * static_cast<float>(feedback);
                        at = (at + 1) % delay;
                        if (round == 1)
                            sum[i] += out;
                    }
            }
            for (size_t delay : {size_t{225}, size_t{556}}) {
                std::vector<float> line(delay);
                size_t at = 0;
                // A single 1 comes out as -0.5 at once, then after one delay as 1, after two as
                // 0.5, and so on by halves. After 20 delays next to nothing is left, so a loop
                // needs no longer run before its start.
                const auto pass = [&](float in) {
                    float& slot = line[at++ % delay];
                    const float out = slot - in * 0.5f;
                    slot = in + slot * 0.5f;
                    return out;
                };
                // What still sounds at the end of a loop is in the line when it begins.
                for (size_t i = loop ? sum.size() - std::min(sum.size(), 20 * delay) : sum.size();
                     i < sum.size(); ++i)
                    pass(sum[i]);
                // Overwrites sum, so the run over its end has to come before.
                for (float& sample : sum)
                    sample = pass(sample);
            }
            for (size_t i = 0; i < sum.size(); ++i)
                (side == 0 ? dry[i].left : dry[i].right) += sum[i] * 0.22f;
        }
    }

    std::vector<Stereo> Finish(double volume, double cut) {
        const auto gain = static_cast<float>(Gain(volume));
        for (Stereo& sample : dry) {
            sample.left *= gain;
            sample.right *= gain;
        }
        if (!loop)
            End(static_cast<float>(std::max(0.002, 2 * cut * volume)));
        return std::move(dry);
    }

private:
    // After the last sample that is louder it fades within a moment.
    void End(float loudness) {
        constexpr size_t fade = SampleRate / 40;
        size_t end = dry.size();
        // Stops at 1 if everything is quiet, so a silent effect keeps a short rest instead of
        // becoming empty.
        while (end > 1 && std::abs(dry[end - 1].left) + std::abs(dry[end - 1].right) < loudness)
            --end;
        dry.resize(std::min(end + fade, dry.size()));
        for (size_t i = end; i < dry.size(); ++i) {
            const float left = 1 - static_cast<float>(i - end) / static_cast<float>(fade);
            dry[i].left *= left;
            dry[i].right *= left;
        }
    }

    // An effect's volume is its peak. What loops is heard for long: its volume is its loudness.
    double Gain(double volume) const {
        constexpr double loudnessOfOne = -11.8, highestPeak = 0.9;
        // Silence has no peak to divide by and stays silent.
        const double peak = PeakOf(dry);
        if (peak == 0)
            return 0;
        // A loop of volume 0.5 measured at -17.8 gets a gain of about 1; if its peak is 1.2, the
        // limit lowers that to 0.75. An effect with peak 0.5 and volume 0.8 gets 1.6.
        return loop ? std::min(volume * std::pow(10, (loudnessOfOne - LoudnessOf(dry)) / 20),
                               highestPeak / peak)
                    : volume / peak;
    }

    // Must be declared before dry, whose size depends on it, as wet's size depends on dry.
    const bool loop;
    std::vector<Stereo> dry;
    std::vector<float> wet;
};

}  // namespace

std::vector<Stereo> Play(const Score& score) {
    Mix mix(score);
    for (const Note& note : score.notes)
        mix.Add(note);
    mix.Echo(score.room);
    return mix.Finish(score.volume, score.cut);
}

}  // namespace content
