/*
 * Checks how a marked-up line is cut to a number of visible characters and turned into tags, with
 * malformed markup kept as text or repaired.
 */
#include <gtest/gtest.h>

#include "scenario/player/RichText.h"

using pemmit::Scenario::Common::RichText;

// Tags do not count, and those open at the cut are closed. One directly behind the last character
// stays out, so 2 ends before the bold part, yet a tag at the very start is written even for 0.
TEST(RichText, EveryCutIsBalanced) {
    const struct {
        const char* line;
        int count;
        const char* shown;
    } cuts[] = {
        {"ab@b{cd@c(red){ef}g}h", 2, "ab"},
        {"ab@b{cd@c(red){ef}g}h", 3, "ab<b>c</b>"},
        {"ab@b{cd@c(red){ef}g}h", 5, "ab<b>cd<color=red>e</color></b>"},
        {"ab@b{cd@c(red){ef}g}h", 99, "ab<b>cd<color=red>ef</color>g</b>h"},
        {"@s(40){A}}x", 0, "<size=40></size>"},
        {"A@i{}B", 1, "A"},
        {"灯@b{🏮の道}", 2, "灯<b>🏮</b>"},
    };
    for (const auto& cut : cuts)
        EXPECT_EQ(RichText(cut.line).Substring(0, cut.count, false), cut.shown) << cut.line;
    EXPECT_EQ(RichText("ab@b{cd@c(red){ef}g}h").Substring(0, 8, true), "abcdefgh");
}

TEST(RichText, WhatIsNoMarkupIsText) {
    const struct {
        const char* line;
        int length;
        const char* whole;
    } lines[] = {
        {"", 0, ""},
        {"a@x{b}", 6, "a@x{b}"},
        {"}@b{x}}", 3, "}<b>x</b>}"},
        {"A@i{}B", 2, "A<i></i>B"},
        {"x@c(#ff0000)junk{y}z", 3, "x<color=#ff0000>y</color>z"},
        {"@cat @b{x}y", 2, "<color=>x</color>y"},
        {"p@s(abc){q}", 2, "p<size=>q</size>"},
        {"@b{AA@i{BB}CC", 6, "<b>AA<i>BB</i>CC</b>"},
        {"ab@", 3, "ab@"},
        {"ab@b", 4, "ab@b"},
    };
    // An unknown tag counts with all its characters, 6 for a@x{b}, and a block never closed ends
    // with the line.
    for (const auto& [line, length, whole] : lines) {
        EXPECT_EQ(RichText(line).Length(), length) << line;
        EXPECT_EQ(RichText(line).Substring(0, length, false), whole);
    }
}
