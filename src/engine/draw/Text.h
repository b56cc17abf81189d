#pragma once

#include <functional>
#include <string>

#include "engine/base/Corner.h"
#include "engine/draw/Graphic.h"

namespace engine {

class TextBlock;

enum class FontWeight : uint16_t {
    Thin = 100,
    Light = 300,
    Regular = 400,
    Medium = 500,
    SemiBold = 600,
    Bold = 700,
    ExtraBold = 800,
    Black = 900
};
ENUM_NAMES(FontWeight, Thin, Light, Regular, Medium, SemiBold, Bold, ExtraBold, Black)

// Written words, with marks that can be nested: <color=#E95295>, <color=red>, <size=30>, <b>, <i>.
class Text : public Graphic {
public:
    Text();
    ~Text() override;

    std::string text;
    std::string id;  // of the text table: its entry becomes the text when the node is created
    float size = 28;
    FontWeight weight = FontWeight::Medium;
    std::string font = "M PLUS 2";
    Corner align;           // where it stands in the rectangle
    float lineSpacing = 1;  // times the font's own
    float outline = 0;      // width around the letters
    Color outlineColor{0, 0, 0, 1};
    bool wrap = true;            // lines end at the rectangle's edge
    float bestFit = 0;           // above 0: shrinks down to this size until the text fits
    bool rich = true;            // false: shows the marks as they are written
    int visibleCharacters = -1;  // shows only so many, without moving them; -1: all
    MEMBERS(Text, Graphic, text, id, size, weight, font, align, lineSpacing, outline, outlineColor, wrap,
            bestFit, rich, visibleCharacters)

    void SetId(std::string_view id);
    int CharacterCount() const;  // without marks
    // Width and height that the text takes without a limit to its width.
    Vec2 PreferredSize() const override;
    float PreferredHeight(float width) const;
    // Where the letter before which so many others stand begins, at the baseline's height; for cursors.
    Vec2 PlaceOf(int character) const;
    int CharacterAt(Vec2 localPoint) const;

    // How `id` becomes a text; the game hands in its table.
    static void SetLookup(std::function<std::string(const std::string& id)> lookup);
    static std::string WithoutMarks(std::string_view text);

    void OnCreate() override;
    void Paint(Painter& painter) override;
    uint64_t Look() const override;

private:
    // Laid out once for each text, style and width.
    struct Cached {
        uint64_t key = 0;
        std::unique_ptr<TextBlock> block;
    };
    uint64_t StyleKey() const;
    std::unique_ptr<TextBlock> Lay(float width, float factor) const;
    const TextBlock& InRect() const;
    const TextBlock& Free() const;
    Vec2 OriginOf(const TextBlock& block, size_t line) const;

    mutable Cached inRect, free;
};

}  // namespace engine
