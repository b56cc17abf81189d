#include <gtest/gtest.h>

#include <cmath>

#include "content/Score.h"
#include "content/Synthesizer.h"

namespace content {

namespace {

const Instruments Band = {{"bell", {}}};

std::string Heard(const std::string& parts) {
    std::string heard;
    for (const Note& note : ReadScore("<sound tempo=\"60\">" + parts + "</sound>", Band).notes)
        heard += std::to_string(std::lround(note.pitch)) + "@" +
                 std::to_string(std::lround(note.start * 100)) + "+" +
                 std::to_string(std::lround(note.length * 100)) + " ";
    return heard;
}

}  // namespace

TEST(Score, ReadsNotes) {
    const std::pair<std::string, std::string> cases[] = {
        {"c d8 e+8.", "60@0+100 62@100+50 65@150+75 "},
        {"o5 l8 a b- r ,a4^8", "81@0+50 82@50+50 69@150+150 "},
        {"(c 'c,)2", "60@0+100 72@100+100 60@200+100 72@300+100 "},
        {"[ce'c]2 c", "60@0+200 64@0+200 72@0+200 60@200+100 "},
    };
    for (const auto& [text, notes] : cases)
        EXPECT_EQ(Heard("<part instrument=\"bell\">" + text + "</part>"), notes) << text;
}

TEST(Score, PlaysPatternsOverChords) {
    EXPECT_EQ(Heard("<chords name=\"a\">C Am/E,G7</chords><part instrument=\"bell\" chords=\"a\" pattern=\"0 "
                    "- 1+4 .\"/>"),
              "48@0+200 60@200+100 72@200+100 52@400+200 67@600+100 77@600+100 ");
    // Every chord of a bar is heard.
    EXPECT_EQ(Heard("<chords name=\"a\">C,Am</chords><part instrument=\"bell\" chords=\"a\" pattern=\"1\"/>"),
              "60@0+200 69@200+200 ");
}

TEST(Score, RefusesPartsOfALoopThatDriftApart) {
    const std::string part = "<part instrument=\"bell\">c d</part><part instrument=\"bell\">c d e8</part>";
    EXPECT_NO_THROW(ReadScore("<sound>" + part + "</sound>", Band));
    EXPECT_THROW(ReadScore("<sound loop=\"true\">" + part + "</sound>", Band), std::runtime_error);
}

TEST(Score, ALoopGoesOnWithoutAClick) {
    const auto sound = Play(ReadScore(
        "<sound tempo=\"240\" loop=\"true\" room=\".8\"><part instrument=\"bell\">o3 c2 c2</part></sound>",
        Band));
    float step = 0;
    for (size_t i = 1; i < sound.size(); ++i)
        step = std::max(step, std::abs(sound[i].left - sound[i - 1].left));
    EXPECT_LT(std::abs(sound.front().left - sound.back().left), step);
}

TEST(Score, ACutEffectEndsWithoutItsEchoAndFades) {
    const auto play = [](const std::string& cut) {
        return Play(ReadScore(
            "<sound tempo=\"240\" cut=\"" + cut + "\"><part instrument=\"bell\">c16</part></sound>", Band));
    };
    const auto whole = play("0"), crisp = play(".03");
    EXPECT_LT(crisp.size(), whole.size() * 3 / 4);
    EXPECT_LT(std::abs(crisp.back().left), 0.001f);
}

}  // namespace content
