#pragma once

#include <string_view>
#include <vector>

#include "engine/base/Math.h"
#include "engine/draw/Font.h"

namespace engine {

class Painter;

// Words laid out in lines. The origin is the upper left corner, y goes up.
class TextBlock {
public:
    static constexpr float largestLetter = 1000;

    struct Style {
        std::string_view font;
        int weight = 500;
        float size = 28;
        float lineSpacing = 1;
        bool rich = true;
        float shrunk = 1;  // what is left of the sizes that marks ask for
    };
    struct Letter {
        char32_t code;
        Font* font;
        uint32_t glyph;
        float size, advance;
        Color color;  // of its mark
        bool colored, slanted;
        Vec2 pen{};
    };
    struct Line {
        size_t first, end;  // letters
        float width = 0, top = 0, height = 0, baseline = 0;
    };

    // width: where lines end; 0: only where the text says so.
    TextBlock(std::string_view text, const Style& style, float width);

    std::vector<Letter> letters;  // line ends are letters too
    std::vector<Line> lines;
    Vec2 size;
    bool brokeWord = false;  // a word was too long for a line of its own

    static std::string WithoutMarks(std::string_view text);

private:
    void Read(std::string_view text, const Style& style);
    void Break(float width);
    void Stack(const Style& style);
};

}  // namespace engine
