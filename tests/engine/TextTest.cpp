#include <gtest/gtest.h>

#include "engine/base/Utf8.h"
#include "engine/draw/Font.h"
#include "engine/draw/Text.h"
#include "engine/draw/TextBlock.h"
#include "engine/scene/Node.h"
#include "engine/scene/World.h"

using namespace engine;

namespace {

std::string Lines(const TextBlock& block) {
    std::string text;
    for (const auto& line : block.lines) {
        for (size_t i = line.first; i < line.end; ++i)
            if (block.letters[i].code != '\n')
                AppendCharacter(text, block.letters[i].code);
        text += '|';
    }
    return text;
}

const TextBlock::Style plain{"M PLUS 2", 500, 10};

}  // namespace

TEST(TextBlock, BreaksLinesAsJapaneseAndLatinWordsWant) {
    struct Case {
        std::string_view text;
        float width;  // full-width letters are 10 wide
        std::string_view lines;
    };
    const Case cases[] = {
        {"あいうえお", 30, "あいう|えお|"},
        {"あいう。えお", 30, "あい|う。|えお|"},             // no full stop at the start of a line
        {"あい「うえ」お", 30, "あい|「う|え」お|"},         // no opening bracket at its end
        {"あいーーっ", 20, "あ|いー|ーっ|"},                 // impossible: better too early than never
        {"あおい空と木のうえ", 70, "あおい空と|木のうえ|"},  // the last line begins with a word
        {"あおい空と木のうえにのぼる", 70,
         "あおい空と木の|うえにのぼる|"},  // not at the price of another line
        {"one two three", 45, "one two |three|"},
        {"extraordinary", 30, "extra|ordin|ary|"},
        {"100\u00A0円 100", 45, "100\u00A0円 |100|"},
        {"あ\nい\n", 0, "あ|い||"},
        {"あいう ", 30, "あいう |"},  // blanks may stand over the edge
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.text);
        EXPECT_EQ(Lines(TextBlock(each.text, plain, each.width)), each.lines);
    }
}

TEST(TextBlock, MarksNestAndUnknownOnesAreText) {
    const TextBlock block("a<color=#E95295>b<size=20>c</color>d</size>e <3 <x>", plain, 0);
    EXPECT_EQ(Lines(block), "abcde <3 <x>|");
    const auto& letters = block.letters;
    EXPECT_FALSE(letters[0].colored);
    EXPECT_TRUE(letters[1].colored && letters[2].colored);
    EXPECT_EQ(letters[2].size, 20);
    EXPECT_FALSE(letters[3].colored || letters[4].colored);
    EXPECT_EQ(TextBlock::WithoutMarks("<color=>年<b>月</b></color><3"), "年月<3");
}

TEST(TextBlock, MissingLettersComeFromAnotherFont) {
    const TextBlock block("あΩ\xFF", plain, 0);
    EXPECT_EQ(block.letters.size(), 3u);
    for (const auto& letter : block.letters)
        EXPECT_GT(letter.advance, 0);
    EXPECT_EQ(block.letters[2].code, 0xFFFDu);
    // Signs and letters as Japanese keyboards write them.
    for (const char32_t letter : std::u32string_view(U"～Ａｚ％［￥｡ﾊﾞﾟ"))
        EXPECT_NE(Font::Find("M PLUS 2", 400).Measure(letter).glyph, 0u) << static_cast<uint32_t>(letter);
}

TEST(Text, MeasuresItselfAndShrinksToFit) {
    World world;
    Node& node = CreateNode("Label");
    node.SetSize({100, 40});
    Text& text = node.Add<Text>();
    text.size = 30;
    text.text = "<b>あいうえお</b>";
    EXPECT_EQ(text.CharacterCount(), 5);
    EXPECT_NEAR(text.PreferredSize().x, 150, 0.1f);
    EXPECT_GT(text.PreferredHeight(100), 1.9f * text.PreferredSize().y);

    // Where letters stand, in the node's own space: the second line begins at its left edge.
    text.align = {{0, 1}};
    EXPECT_EQ(text.PlaceOf(3).x, -50);
    EXPECT_EQ(text.CharacterAt(text.PlaceOf(4) + Vec2(1, 1)), 4);

    text.bestFit = 10;
    const float shrunk = text.PlaceOf(1).x - text.PlaceOf(0).x;
    EXPECT_LE(shrunk, 20);
    EXPECT_GT(shrunk, 12);

    // Marked letters keep their proportion.
    text.text = "あいうえお<size=60>か</size>";
    const float large = text.PlaceOf(6).x - text.PlaceOf(5).x;
    EXPECT_NEAR(large, 2 * (text.PlaceOf(1).x - text.PlaceOf(0).x), 0.1f);
}

TEST(Text, TakesItsWordsFromTheTable) {
    World world;
    Text::SetLookup([](const std::string& id) { return id == "Title" ? "樹" : "?"; });
    Node& node = CreateNode("Label");
    node.SetActive(false);
    Text& text = node.Add<Text>();
    text.id = "Title";
    node.SetActive(true);
    EXPECT_EQ(text.text, "樹");
}
