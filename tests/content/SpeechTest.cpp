#include <gtest/gtest.h>

#include <cmath>

#include "content/Speech.h"
#include "content/Syllables.h"

using namespace content;

namespace {

std::string Heard(std::string_view line) {
    std::string letters;
    for (const Syllable& syllable : ReadSyllables(line)) {
        if (syllable.consonant)
            letters += syllable.consonant;
        letters += "aiueon_"[static_cast<size_t>(syllable.sound)];
    }
    return letters;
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

TEST(Speech, ReadsKanaAsWritten) {
    EXPECT_EQ(Heard("しゅっぱつ、だよ！"), "Su_paTu_dayo");
    EXPECT_EQ(Heard("ブリンドルをわたる"), "burindoruowataru");
    EXPECT_EQ(ReadSyllables("灯 <b>").size(), 2u);
    EXPECT_GT(ReadSyllables("いくの？").back().melody, ReadSyllables("いくの。").back().melody + 5);
}

TEST(Speech, HasTheSpeakersPitchAndPaceAndIsNeverLoudOrLong) {
    const Voice low{.pitch = 57, .pace = 6, .range = 0}, high{.pitch = 69, .pace = 9, .range = 0};
    const auto slow = Speak("あーーーー", low), quick = Speak("あーーーー", high);
    EXPECT_NEAR(PitchOf(slow), 220, 6);
    EXPECT_NEAR(PitchOf(quick), 440, 12);
    EXPECT_NEAR(double(slow.size()) / double(quick.size()), 1.5, 0.05);

    std::string endless;
    for (int i = 0; i < 100; ++i)
        endless += "さしすせそ、";
    const auto sound = Speak(endless, high);
    EXPECT_LT(sound.size(), 4.5 * SampleRate);
    for (const Stereo& sample : sound)
        ASSERT_LE(std::abs(sample.left), 0.61);
    EXPECT_EQ(sound.back().left, 0);
}
