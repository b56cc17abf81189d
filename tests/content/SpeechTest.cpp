#include <gtest/gtest.h>

#include <cmath>

#include "app/text/TextRows.h"
#include "content/Build.h"
#include "content/Loudness.h"
#include "content/Speech.h"
#include "content/Steps.h"
#include "content/Syllables.h"
#include "engine/base/CsvReader.h"
#include "engine/base/Strings.h"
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

// What waykeepers say in bubbles: each column of a table has a cue.
std::vector<StoryLine> BubbleLines() {
    std::vector<StoryLine> lines;
    const auto add = [&](std::string cue, const std::string& speaker, const std::string& text) {
        cue = "sounds/dl_system_voice_00/" + cue + "00.ogg";
        const std::string number = speaker.size() < 2 ? "0" + speaker : speaker;
        lines.push_back({engine::Replaced(cue, "00", number), speaker, engine::Replaced(text, "\n", "")});
    };
    for (const auto& row : N7::Utils::ParseTextRows(ReadFile("content/texts/club.txt")))
        if (row[0] != "0") {
            add("activity_receive_", row[0], row[2]);
            add("activity_complete_", row[0], row[3]);
        }
    const std::pair<const char*, std::vector<const char*>> tables[] = {
        {"growth/table_talk", {"cooking_", "powerup_normal_", "powerup_special"}},
        {"daily/greetings", {"login_bonus_", "login_bonus_second_"}}};
    for (const auto& [file, cues] : tables) {
        const std::string table = ReadFile(std::string("content/server/") + file + ".csv");
        engine::CsvReader rows(table);
        rows.Next();
        for (auto row = rows.Next(); !row.empty(); row = rows.Next())
            for (size_t i = 0; i < cues.size(); ++i)
                add(cues[i], *row[0], *row[i + 1]);
    }
    return lines;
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

TEST(Speech, EveryLineOfStoriesAndBubblesIsReadAndSpokenWhole) {
    const std::string voices = ReadFile("content/sounds/voices.xml");
    std::vector<StoryLine> lines = StoryLines("content");
    EXPECT_FALSE(lines.empty());
    std::ranges::copy(BubbleLines(), std::back_inserter(lines));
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
