#include <gtest/gtest.h>

#include <cmath>

#include "content/Build.h"
#include "content/Loudness.h"
#include "content/Speech.h"
#include "content/Steps.h"
#include "content/Syllables.h"
#include "engine/base/Utf8.h"

using namespace content;

namespace {

const Reading& Reader() {
    static const Reading reading(ReadFile("content/sounds/readings.txt"));
    return reading;
}

std::vector<Syllable> Read(std::string_view line) {
    return ToSyllables(Reader().Read(line));
}

std::string Heard(std::string_view line) {
    std::string letters;
    for (const Syllable& syllable : Read(line)) {
        if (syllable.consonant)
            letters += syllable.consonant;
        letters += "aiueon_"[static_cast<size_t>(syllable.sound)];
    }
    return letters;
}

bool HoldsLetters(std::string_view text) {
    while (!text.empty())
        if (const char32_t letter = engine::TakeCharacter(text);
            (letter >= 0x4E00 && letter <= 0x9FFF) ||
            (letter < 0x80 && std::isalnum(static_cast<int>(letter))))
            return true;
    return false;
}

// Of the note that is held in the middle, in hertz.
double PitchOf(const std::vector<Stereo>& sound) {
    const size_t middle = sound.size() / 2;
    double best = 0;
    int period = 1;
    for (int lag = 60; lag < 300; ++lag) {
        double likeness = 0;
        for (size_t i = middle; i < middle + 2000; ++i)
            likeness += sound[i].left * sound[i + lag].left;
        if (likeness > best * 1.02)
            best = likeness, period = lag;
    }
    return double{SampleRate} / period;
}

}  // namespace

TEST(Speech, ReadsKanjiNumbersAndParticles) {
    const std::pair<std::string_view, std::string_view> cases[] = {
        {"しゅっぱつ、だよ！", "Su_paTu_dayo"},
        {"町へ行こう", "maCieikoo"},
        {"道守は一本道で迷う", "miCimoriwai_ponmiCidemayou"},
        {"三本と六時十分", "sanbontorokuJiJu_pun"},
        {"ソラネ　♪<b>", "sorane"},
    };
    for (const auto& [line, heard] : cases)
        EXPECT_EQ(Heard(line), heard) << line;
}

TEST(Speech, HasTheMelodyOfTheLanguage) {
    const auto rises = [](const std::vector<Syllable>& beats) { return beats[1].melody - beats[0].melody; };
    EXPECT_GT(rises(Read("飴が")), 2);
    EXPECT_LT(rises(Read("雨が")), -2);
    EXPECT_GT(Read("行くの？").back().melody, Read("行くの。").back().melody + 5);
}

TEST(Speech, HasTheSpeakersPitchAndPaceAndIsNeverTooLoud) {
    const Voice low{.pitch = 57, .pace = 6, .range = 0}, high{.pitch = 69, .pace = 9, .range = 0};
    const auto slow = Speak("あーーーー", low, Reader()), quick = Speak("あーーーー", high, Reader());
    EXPECT_NEAR(PitchOf(slow), 220, 6);
    EXPECT_NEAR(PitchOf(quick), 440, 12);
    EXPECT_NEAR(double(slow.size()) / double(quick.size()), 1.5, 0.05);
    for (const Stereo& sample : quick)
        ASSERT_LE(std::abs(sample.left), 0.86);
    EXPECT_NEAR(quick.back().left, 0, 0.001);
}

TEST(Speech, EveryStoryLineIsReadAndSpokenWhole) {
    const std::string voices = ReadFile("content/sounds/voices.xml");
    const std::vector<StoryLine> lines = StoryLines("content");
    EXPECT_FALSE(lines.empty());
    for (const StoryLine& line : lines) {
        const std::vector<Phrase> phrases = Reader().Read(line.text);
        for (const Phrase& phrase : phrases)
            EXPECT_FALSE(phrase.sounds.empty() && HoldsLetters(phrase.text))
                << line.file << ": content/sounds/readings.txt has to say how " << phrase.text << " is read";
        double beats = 0;
        for (const Syllable& syllable : ToSyllables(phrases))
            beats += syllable.beats;
        EXPECT_GT(SecondsOf(std::filesystem::path(BUILT_CONTENT) / line.file),
                  beats / ReadVoice(voices, line.speaker).pace)
            << line.file;
    }
}
