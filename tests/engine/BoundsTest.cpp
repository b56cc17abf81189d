// What comes from outside may claim anything.
#include <gtest/gtest.h>

#include "engine/base/Json.h"
#include "engine/draw/Device.h"
#include "engine/draw/Text.h"
#include "engine/scene/Layout.h"
#include "engine/scene/World.h"

using namespace engine;
using namespace std::string_literals;

TEST(Bounds, PicturesAreNotBelieved) {
    // The s suffix keeps the zero bytes; as plain character pointers these pieces would end at
    // their first zero.
    const auto png = [](const std::string& size, const std::string& rest) {
        return "\x89PNG\r\n\x1a\n\0\0\0\rIHDR"s + size + "\x08\x06\0\0\0CRC!"s + rest;
    };
    // Empty when the file was accepted, so that a missing refusal fails the comparison too.
    const auto refusal = [](const std::string& file) -> std::string {
        try {
            Pixels::Decode(file);
        } catch (const DataError& error) {
            return error.what();
        }
        return {};
    };
    EXPECT_EQ(refusal(png("\0\0\x4e\x20\0\0\x4e\x20"s, "")), "a picture claims to be larger than it can be");
    EXPECT_EQ(refusal(png("\0\0\0\1\0\0\0\1"s, "\x7f\0\0\0tEXtsome words"s)), "a picture is cut off");
}

TEST(Bounds, LayoutsAndTextsComeToAnEnd) {
    World world;
    std::string deep = "<template>";
    for (int i = 0; i < 50'000; ++i)
        deep += "<node name='n'>";
    for (int i = 0; i < 50'000; ++i)
        deep += "</node>";
    // Nesting this deep must end in an error that can be caught, not in an exhausted stack.
    EXPECT_THROW(Layout::ReadTemplate(deep + "</template>", "deep"), DataError);

    const auto endless = Layout::ReadTemplate(
        "<template><node name='A' size='200 40'><Text text='ab' size='inf' bestFit='18'/></node></template>",
        "A");
    // Half the node's width is 100. The comparison also fails for an infinite or undefined place.
    EXPECT_LT(std::abs(Instantiate(*endless).Get<Text>()->PlaceOf(2).x), 100);
    // Just the "<b>" at the end is a mark; the 300,000 open brackets before it remain as text.
    EXPECT_EQ(Text::WithoutMarks(std::string(300'000, '<') + "<b>").size(), 300'000);
}

TEST(Bounds, TwoKeysOfOneNumberLoseNothingQuietly) {
    using Map = OrderedMap<int64_t, int>;
    // Both keys read as 7, so one value would have to replace the other.
    EXPECT_THROW(FromJson<Map>(R"({"7": 1, "07": 2})"), DataError);
    EXPECT_EQ(ToJson(std::vector<float>{100000, 0.0001f, 1e7f}), "[100000.0,0.0001,1E+07]");
}
