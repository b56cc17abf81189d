/*
 * Turns marked text into placed letters in three steps that need this order. Read takes the marks
 * off and makes measured letters, Break divides them into lines by their advances, and Stack gives
 * the lines their heights and the letters their pens. Lines hold indices into the letters, not
 * copies, so the letters must not be added to or removed after Break.
 */
#include "engine/draw/TextBlock.h"

#include "engine/base/Utf8.h"

namespace engine {
namespace {

constexpr char32_t noBreakSpace = 0xA0;
constexpr int bolder = 300;

// MayBreak consults both lists before anything else, so they also hold next to a space or a wide
// letter.
constexpr std::u32string_view neverFirst =
    U"、。，．・：；？！゛゜ヽヾゝゞ々ー）］｝〕〉》」』】〙〗〟’”)]},.:;!?%％°℃…‥～〜"
    U"ぁぃぅぇぉっゃゅょゎゕゖァィゥェォッャュョヮヵヶ";
constexpr std::u32string_view neverLast = U"（［｛〔〈《「『【〘〖〝‘“([{￥＄";

// From here on, letters are words of their own: kana, ideographs, full-width forms.
bool IsWide(char32_t letter) {
    return letter >= 0x2E80 && letter != 0xFEFF;
}

bool MayBreak(char32_t before, char32_t after) {
    // No break comes before a space, so spaces stay at the end of the upper line. In "a b" the
    // only chance is before the b.
    if (before == noBreakSpace || after == noBreakSpace || after == ' ')
        return false;
    if (neverFirst.find(after) != neverFirst.npos || neverLast.find(before) != neverLast.npos)
        return false;
    return before == ' ' || before == '-' || IsWide(before) || IsWide(after);
}

// Japanese words mostly end in hiragana and begin with anything else; after a stop any letter begins one.
bool BeginsWord(char32_t before, char32_t after) {
    constexpr std::u32string_view stops = U"、。！？";
    const auto isHiragana = [](char32_t letter) { return letter >= 0x3041 && letter <= 0x309F; };
    // The two kana excepted here often stand before a noun as a polite prefix, as in お茶, which
    // should stay whole.
    const bool ends = isHiragana(before) && before != U'お' && before != U'ご' && !isHiragana(after);
    return (ends || stops.find(before) != stops.npos) && MayBreak(before, after);
}

// Name and value are views into the text that was read and live no longer than it does.
struct Mark {
    std::string_view name, value;
    bool closes = false;
};

// The mark at the start of the text, which is taken off; nothing when it is only a "<".
std::optional<Mark> TakeMark(std::string_view& text) {
    constexpr size_t longest = 64;
    // The ">" has to come within the first 64 bytes; a "<" without one is an ordinary character.
    const size_t end = text.starts_with('<') ? text.substr(0, longest).find('>') : text.npos;
    if (end == text.npos)
        return {};
    Mark mark{text.substr(1, end - 1), {}, false};
    if (mark.name.starts_with('/')) {
        mark.closes = true;
        mark.name.remove_prefix(1);
    }
    if (const size_t equals = mark.name.find('='); equals != mark.name.npos) {
        mark.value = mark.name.substr(equals + 1);
        mark.name = mark.name.substr(0, equals);
    }
    if (mark.value.size() > 1 && mark.value.front() == '"' && mark.value.back() == '"')
        mark.value = mark.value.substr(1, mark.value.size() - 2);
    // The text is shortened only once the name is known, so something like "<3>" stays in it as
    // written.
    for (const std::string_view known : {"color", "size", "b", "i"})
        if (mark.name == known) {
            text.remove_prefix(end + 1);
            return mark;
        }
    return {};
}

// Where the last line of a paragraph begins: with a word rather than in one, if one begins close by and
// the rest still fits.
size_t LastLineStart(const std::vector<TextBlock::Letter>& letters, size_t first, size_t chance,
                     float width) {
    constexpr size_t close = 6;
    size_t start = chance;
    // Goes back six letters at most. A start that would leave fewer than two letters on the line
    // above is turned down below.
    while (start > first + 1 && chance - start < close &&
           !BeginsWord(letters[start - 1].code, letters[start].code))
        --start;
    if (start <= first + 1 || !BeginsWord(letters[start - 1].code, letters[start].code))
        return chance;
    float rest = 0;
    // Adds up to the end of the paragraph and stops as soon as it is too wide: then this isn't the
    // last line, and the plain chance holds.
    for (size_t i = start; i < letters.size() && letters[i].code != '\n' && rest <= width; ++i)
        rest += letters[i].advance;
    return rest <= width ? start : chance;
}

}  // namespace

TextBlock::TextBlock(std::string_view text, const Style& style, float width) {
    Read(text, style);
    Break(width);
    Stack(style);
}

std::string TextBlock::WithoutMarks(std::string_view text) {
    std::string plain;
    while (!text.empty())
        if (!TakeMark(text)) {
            // Going byte by byte is fine in UTF-8: the byte of "<" does not occur inside a longer
            // character.
            plain += text.front();
            text.remove_prefix(1);
        }
    return plain;
}

void TextBlock::Read(std::string_view text, const Style& style) {
    struct Open {
        std::string_view name;
        Letter letter;
        int weight;
    };
    std::vector<Open> open;
    // The pattern for the letters to come: marks change it, and each character copies it with its
    // own code, glyph and advance.
    Letter like{0, nullptr, 0, style.size, 0, {}, false, false};
    int weight = style.weight;
    Font* font = &Font::Find(style.font, weight);
    while (!text.empty()) {
        if (style.rich && text.front() == '<')
            if (const auto mark = TakeMark(text)) {
                if (!mark->closes) {
                    // What held before the mark is saved even if its value turns out to be
                    // unreadable, so that its closing mark finds its partner.
                    open.push_back({mark->name, like, weight});
                    float size = 0;
                    // From 500 bold gives 800; from 700 it is held at 900.
                    if (mark->name == "b")
                        weight = std::min(weight + bolder, 900);
                    else if (mark->name == "i")
                        like.slanted = true;
                    else if (mark->name == "size" && ReadText(size, mark->value) && size > 0)
                        like.size = std::min(size, largestLetter) * style.shrunk;
                    else if (mark->name == "color" && ReadText(like.color, mark->value))
                        like.colored = true;
                } else {
                    // Closes the innermost mark of that name along with those opened inside it:
                    // after "<b><i>x</b>" neither holds. A closing mark without a partner vanishes
                    // without effect.
                    for (size_t i = open.size(); i-- > 0;)
                        if (open[i].name == mark->name) {
                            like = open[i].letter;
                            weight = open[i].weight;
                            open.resize(i);
                            break;
                        }
                }
                font = &Font::Find(style.font, weight);
                continue;
            }
        like.code = TakeCharacter(text);
        if (like.code == '\r')
            continue;
        // A line end is measured as a space so that it has a font and a glyph, but it takes no
        // width.
        const Font::Letter measured = font->Measure(like.code == '\n' ? ' ' : like.code);
        like.font = measured.font;
        like.glyph = measured.glyph;
        like.advance = like.code == '\n' ? 0 : measured.advance * like.size;
        letters.push_back(like);
    }
}

void TextBlock::Break(float width) {
    size_t first = 0, lastChance = 0;
    float used = 0;
    // Closes the line before `next` and starts the new one there, with no chance to break yet.
    const auto end = [&](size_t next) {
        lines.push_back({first, next});
        first = lastChance = next;
        used = 0;
    };
    for (size_t i = 0; i < letters.size(); ++i) {
        if (letters[i].code == '\n') {
            // The line end belongs to the line it closes.
            end(i + 1);
            continue;
        }
        if (i > first && MayBreak(letters[i - 1].code, letters[i].code))
            lastChance = i;
        used += letters[i].advance;
        // Rounding must not push the last letter of a text that was measured to fit.
        if (width <= 0 || used <= width + 0.01f || letters[i].code == ' ' || i == first)
            continue;
        // Without a chance in this line the word is cut right before the letter that went over.
        if (lastChance > first) {
            i = LastLineStart(letters, first, lastChance, width);
        } else {
            brokeWord = true;
        }
        end(i);
        // The loop's own step then comes back to this letter, which is measured again as the first
        // of the new line.
        --i;
    }
    // Added even when empty, so there is at least one line, which Text relies on. "a" with a line
    // end after it has two.
    lines.push_back({first, letters.size()});
}

void TextBlock::Stack(const Style& style) {
    // The text's own font sets the height of the lines, even where letters come from another one.
    const Font& base = Font::Find(style.font, style.weight);
    float top = 0;
    for (Line& line : lines) {
        // A line is as high as its largest letters; an empty one as the text itself.
        float largest = line.first == line.end ? style.size : 0;
        float x = 0;
        for (size_t i = line.first; i < line.end; ++i) {
            letters[i].pen.x = x;
            x += letters[i].advance;
            largest = std::max(largest, letters[i].size);
            // Spaces at the end don't count, otherwise they would push centred or right-aligned
            // lines aside.
            if (letters[i].code != ' ' && letters[i].code != '\n')
                line.width = x;
        }
        const float natural = (base.ascent + base.descent) * largest;
        line.height = natural * style.lineSpacing;
        line.top = top;
        // With an ascent of 0.8, a descent of 0.2, size 30 and spacing 1.5, a line is 45 high, the
        // baselines of two lines lie at -24 and -69, and the text is 45 + 30 = 75 high.
        line.baseline = top - base.ascent * largest;
        top -= line.height;
        size.x = std::max(size.x, line.width);
        // The last line's spacing is no part of the text.
        size.y = -line.top + natural;
        // Needs a second pass: the baseline is known only after the largest letter of the line.
        for (size_t i = line.first; i < line.end; ++i)
            letters[i].pen.y = line.baseline;
    }
}

}  // namespace engine
