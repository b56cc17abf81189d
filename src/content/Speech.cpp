/*
 * Speaks a line by imitating a throat: a buzzing source and noise pass through resonances that
 * glide from sound to sound. Speak puts the voice's own words in, has the reading split into
 * syllables, and lets Say turn each into a few aims that one Mouth holds in turn. The Mouth keeps
 * its state between syllables, so they run into each other and must come in order. Levelled then
 * brings the whole line to a common loudness.
 */
#include "content/Speech.h"

#include <array>
#include <cmath>
#include <numbers>
#include <pugixml.hpp>
#include <random>
#include <stdexcept>

#include "content/Loudness.h"
#include "content/Syllables.h"

namespace content {
namespace {

using Sound = Syllable::Sound;
using Formants = std::array<double, 3>;

constexpr double Turn = 2 * std::numbers::pi;
constexpr double loudness = -15, highestPeak = 0.85;  // LUFS: above the music
constexpr size_t step = 32;                           // samples between two moves of the mouth

// In the order of Sound.
constexpr Formants vowels[] = {{750, 1200, 2600}, {300, 2250, 2950}, {350, 1350, 2400},
                               {480, 1900, 2550}, {500, 850, 2550},  {250, 1100, 2300}};

// How a syllable begins: how long the mouth stays shut and the consonant is heard, how much of the voice and
// of a hiss is in it, and where the mouth comes from.
struct Consonant {
    // Each letter stands alone: "zJ" serves both z and J.
    std::string_view letters;
    double shut, seconds, voice, hiss, hissPitch;
    Formants mouth;
};
constexpr Consonant consonants[] = {
    {"k", 0.03, 0.022, 0, 0.25, 2000, {350, 1900, 2500}},
    {"t", 0.03, 0.014, 0, 0.25, 3800, {350, 1700, 2700}},
    {"p", 0.03, 0.012, 0, 0.25, 900, {350, 900, 2300}},
    {"T", 0.03, 0.03, 0, 0.35, 6000, {350, 1600, 2700}},
    {"C", 0.03, 0.03, 0, 0.3, 3600, {300, 2100, 2900}},
    {"s", 0, 0.07, 0, 0.3, 6000, {350, 1600, 2700}},
    {"S", 0, 0.07, 0, 0.25, 3600, {300, 2100, 2900}},
    {"h", 0, 0.045, 0.1, 0.2, 1400, {550, 1500, 2500}},
    {"g", 0, 0.03, 0.2, 0.03, 2000, {250, 1900, 2500}},
    {"d", 0, 0.03, 0.2, 0.02, 3500, {250, 1700, 2700}},
    {"b", 0, 0.03, 0.2, 0, 900, {250, 850, 2300}},
    {"zJ", 0, 0.045, 0.3, 0.05, 4200, {280, 1800, 2700}},
    {"n", 0, 0.045, 0.5, 0, 1000, {250, 1600, 2700}},
    {"m", 0, 0.045, 0.5, 0, 1000, {250, 950, 2300}},
    {"r", 0, 0.022, 0.4, 0, 1000, {330, 1500, 2500}},
    {"y", 0, 0.04, 0.7, 0, 1000, {280, 2250, 3000}},
    {"w", 0, 0.04, 0.7, 0, 1000, {320, 750, 2400}},
};

// Null for a syllable without a consonant, whose letter is 0, and for letters not in the table.
const Consonant* ConsonantOf(char letter) {
    for (const Consonant& consonant : consonants)
        if (letter && consonant.letters.find(letter) != std::string_view::npos)
            return &consonant;
    return nullptr;
}

// Lets through what lies around one pitch, there as loud as it came.
class Resonance {
public:
    // Two poles at the wanted pitch, nearer to the unit circle the narrower the width. The width
    // must be above 0, or the radius reaches 1 and the ringing never dies. What has passed is
    // kept, so tuning amid a sound doesn't break it off.
    void Tune(double hertz, double width) {
        const double radius = std::exp(-std::numbers::pi * width / SampleRate);
        a = 2 * radius * std::cos(Turn * hertz / SampleRate);
        b = -radius * radius;
        gain = (1 + b) / 2;
    }
    double Pass(double in) {
        const double out = gain * (in - in2) + a * out1 + b * out2;
        in2 = std::exchange(in1, in);
        out2 = std::exchange(out1, out);
        return out;
    }

private:
    double a = 0, b = 0, gain = 0, in1 = 0, in2 = 0, out1 = 0, out2 = 0;
};

// Glides towards what it is asked to do, as a real one must.
class Mouth {
public:
    // Levels of voice and hiss, the hiss's pitch in Hz, the voice's in semitones, and the
    // resonances in Hz before the throat scales them.
    struct Aim {
        double voice, hiss, hissPitch, pitch;
        Formants formants;
    };

    // Starts silent. The voice is kept by reference and must outlive the mouth.
    explicit Mouth(const Voice& own) : own(own), now{0, 0, 1000, own.pitch, vowels[2]} {}

    // Works in blocks of 32 samples, so a time is rounded up to whole blocks, and 0 seconds add
    // nothing, as for consonants that never shut the mouth.
    void Hold(const Aim& aim, double seconds) {
        for (double passed = 0; passed < seconds; passed += double{step} / SampleRate) {
            MoveTowards(aim);
            for (size_t i = 0; i < step; ++i)
                samples.push_back(Next());
        }
    }
    std::vector<double> samples;

private:
    void MoveTowards(const Aim& aim) {
        // Covers about 63% of the way in the given seconds, whatever the block size. The pitch, at
        // 0.028, thus lags behind the voice, at 0.009.
        const auto follow = [](double& value, double wanted, double seconds) {
            value += (wanted - value) * (1 - std::exp(-double{step} / SampleRate / seconds));
        };
        follow(now.voice, aim.voice, 0.009);
        follow(now.hiss, aim.hiss, 0.007);
        follow(now.pitch, aim.pitch, 0.028);
        for (size_t i = 0; i < resonances.size(); ++i) {
            follow(now.formants[i], aim.formants[i], 0.014);
            // A throat of 1.15 lifts 750 Hz to 862.5. The widths are 130, 190 and 250 Hz.
            resonances[i].Tune(now.formants[i] * own.throat, 130 + 60 * double(i));
        }
        // Aims without a hiss may give its pitch as 0, which would make the width 0. Keeping the
        // old tuning also lets a fading hiss end at its own pitch.
        if (aim.hiss > 0)
            hiss.Tune(aim.hissPitch, aim.hissPitch / 2);
        // Timed by all samples so far, so the wave runs on across syllables.
        const double vibrato = 0.12 * std::sin(Turn * 5.5 * double(samples.size()) / SampleRate);
        // Pitch 69 gives 440 Hz, 64 about 330.
        turnPerSample = 440 * std::exp2((now.pitch + vibrato - 69) / 12) / SampleRate;
    }

    double Next() {
        phase = std::fmod(phase + turnPerSample, 1);
        // The generator starts from its default seed in each mouth, so the same line gives the
        // same noise.
        const double noise = double(random()) / double{std::minstd_rand::max()} * 2 - 1;
        // A saw whose edge is rounded off: rich enough for vowels, never sharp.
        const double saw = 2 * phase - 1, power4 = saw * saw * saw * saw,
                     power16 = power4 * power4 * power4 * power4;
        // The 32nd power leaves the middle alone and pulls the ends to 0: at 0.9 only some 3% is
        // lost, at 1 everything.
        const double cords = saw * (1 - power16 * power16);
        const double source = cords + noise * own.breath;
        const double vowel =
            resonances[0].Pass(source) - 1.8 * resonances[1].Pass(source) + 1.5 * resonances[2].Pass(source);
        return now.voice * (vowel - 0.16 * std::sin(Turn * phase)) + now.hiss * hiss.Pass(noise);
    }

    const Voice& own;
    Aim now;
    std::array<Resonance, 3> resonances;
    Resonance hiss;
    double phase = 0, turnPerSample = 0;
    std::minstd_rand random;
};

// Consonant and slide are taken out of the syllable's time, and the vowel gets the rest. One beat
// at pace 8 is 0.125 s; "k" takes 0.052 and a slide 0.035, leaving 0.038, which is raised to
// 0.045. Short syllables may so outlast their beats.
void Say(Mouth& mouth, const Syllable& syllable, const Voice& voice, bool flowsOn) {
    constexpr double slide = 0.035, shortestVowel = 0.045;
    const double pitch = voice.pitch + syllable.melody * voice.range;
    const auto vowel = [&](Sound sound) { return vowels[static_cast<size_t>(sound)]; };
    const Consonant* start = ConsonantOf(syllable.consonant);
    double seconds = syllable.beats / voice.pace;
    // A silent syllable with a consonant is that hiss alone, held throughout; without one it is a
    // pause.
    if (syllable.sound == Sound::Silence)
        return mouth.Hold({0, start ? start->hiss : 0, start ? start->hissPitch : 0, pitch, vowels[2]},
                          seconds);
    if (start) {
        // Still silent, but the mouth already moves to where the consonant begins.
        mouth.Hold({0, 0, 0, pitch, start->mouth}, start->shut);
        mouth.Hold({start->voice, start->hiss, start->hissPitch, pitch, start->mouth}, start->seconds);
        seconds -= start->shut + start->seconds;
    }
    if (syllable.slides) {
        mouth.Hold({0.8, 0, 0, pitch, vowel(Sound::I)}, slide);
        seconds -= slide;
    }
    seconds = std::max(seconds, shortestVowel);
    const double level = syllable.whispers ? 0.1 : syllable.sound == Sound::Hum ? 0.5 : 1;
    mouth.Hold({level, 0, 0, pitch, vowel(syllable.sound)}, seconds * 0.7);
    // The last 30% sinks to 65% of the level, unless a vowel follows directly.
    mouth.Hold({flowsOn ? level : level * 0.65, 0, 0, pitch, vowel(syllable.sound)}, seconds * 0.3);
}

std::vector<Stereo> Levelled(const std::vector<double>& samples) {
    std::vector<Stereo> sound;
    for (const double sample : samples)
        sound.push_back({static_cast<float>(sample), static_cast<float>(sample)});
    const double peak = PeakOf(sound);
    // The smaller gain wins: at -21 LUFS the loudness asks for about 2, but a peak of 0.5 allows
    // only 0.85 / 0.5 = 1.7. Silence gets 0, which avoids dividing by its peak.
    const double gain =
        peak > 0 ? std::min(std::pow(10, (loudness - LoudnessOf(sound)) / 20), highestPeak / peak) : 0;
    for (Stereo& sample : sound)
        sample.left = sample.right *= static_cast<float>(gain);
    return sound;
}

// What is put in is not searched again, so an "@" within an ending stays.
std::string WithOwnWords(std::string_view line, const Voice& voice) {
    std::string words;
    for (const char byte : line)
        words += byte == '@' ? voice.name : byte == '~' ? voice.ending : std::string(1, byte);
    return words;
}

}  // namespace

Voice ReadVoice(std::string_view voicesXml, std::string_view id) {
    pugi::xml_document document;
    if (const auto result = document.load_buffer(voicesXml.data(), voicesXml.size()); !result)
        throw std::runtime_error(std::string("voices.xml: ") + result.description());
    const auto list = document.child("voices");
    auto entry = list.find_child_by_attribute("id", std::string(id).c_str());
    if (!entry)
        entry = list.child("voice");
    const Voice usual;
    // In the order of Voice's fields. Missing attributes take the defaults of Voice, as do all of
    // them if the list has no voice.
    return {entry.attribute("pitch").as_double(usual.pitch),
            entry.attribute("pace").as_double(usual.pace),
            entry.attribute("throat").as_double(usual.throat),
            entry.attribute("range").as_double(usual.range),
            entry.attribute("breath").as_double(usual.breath),
            entry.attribute("name").value(),
            entry.attribute("ending").value()};
}

std::vector<Stereo> Speak(std::string_view line, const Voice& voice, const Reading& reading) {
    Mouth mouth(voice);
    const std::vector<Syllable> syllables = ToSyllables(reading.Read(WithOwnWords(line, voice)));
    for (size_t i = 0; i < syllables.size(); ++i) {
        // True if the next syllable starts with its vowel, so that the level doesn't dip between
        // the two.
        const bool flowsOn = i + 1 < syllables.size() && !syllables[i + 1].consonant &&
                             syllables[i + 1].sound != Sound::Silence;
        Say(mouth, syllables[i], voice, flowsOn);
    }
    Say(mouth, {.beats = 0.6}, voice, false);
    return Levelled(mouth.samples);
}

}  // namespace content
