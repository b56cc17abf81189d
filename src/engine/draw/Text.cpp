/*
 * Lays out and paints a node's text, and translates between letters and places for cursors. The
 * layout itself is done by TextBlock; here two blocks are cached, one without a width limit for
 * measuring and one for the node's rectangle, from which painting and the cursor methods work.
 * Each is rebuilt when the hash of what shaped it changes, so fields can be set freely without
 * telling anyone.
 */
#include "engine/draw/Text.h"

#include "engine/draw/Painter.h"
#include "engine/draw/TextBlock.h"
#include "engine/scene/Node.h"

namespace engine {
namespace {

// The same in every run: the game hands it in before there is a world.
std::function<std::string(const std::string&)>& Lookup() {
    static std::function<std::string(const std::string&)> lookup;
    return lookup;
}

// Zero, negative sizes and NaN become 0, as none of them is greater than 0.
float Bounded(float size) {
    return size > 0 ? std::min(size, TextBlock::largestLetter) : 0;
}

}  // namespace

COMPONENT(Text)

Text::Text() = default;
// Stands here because TextBlock is incomplete in the header, and the cached unique_ptrs need the
// whole type to delete it.
Text::~Text() = default;

void Text::SetLookup(std::function<std::string(const std::string& id)> wanted) {
    Lookup() = std::move(wanted);
}

// Without a lookup the id itself becomes the text.
void Text::SetId(std::string_view wanted) {
    id = wanted;
    text = Lookup() ? Lookup()(id) : id;
}

void Text::OnCreate() {
    // A text that was set beside the id wins over the table.
    if (!id.empty() && text.empty())
        SetId(id);
}

std::string Text::WithoutMarks(std::string_view text) {
    return TextBlock::WithoutMarks(text);
}

// --- Layout

uint64_t Text::StyleKey() const {
    // Colours and outline are left out on purpose: they don't move a letter, so changing them must
    // not cost a new layout.
    return LookHash() << text << size << weight << font << lineSpacing << rich;
}

// The factor goes in twice, so that sizes asked for by marks shrink along: at 0.5, a size of 28
// becomes 14 and <size=40> gives 20.
std::unique_ptr<TextBlock> Text::Lay(float width, float factor) const {
    const TextBlock::Style style{font,  static_cast<int>(weight), Bounded(size) * factor, lineSpacing, rich,
                                 factor};
    return std::make_unique<TextBlock>(text, style, width);
}

const TextBlock& Text::Free() const {
    const uint64_t key = StyleKey();
    if (!free.block || free.key != key)
        free = {key, Lay(0, 1)};
    return *free.block;
}

const TextBlock& Text::InRect() const {
    const Vec2 room = node->Size();
    const float width = wrap && room.x > 0 ? room.x : 0;
    // The room counts in full only while bestFit is on; otherwise a change of height alone keeps
    // the block.
    const uint64_t key = LookHash() << StyleKey() << width << bestFit << (bestFit > 0 ? room : Vec2{});
    if (inRect.block && inRect.key == key)
        return *inRect.block;
    inRect = {key, Lay(width, 1)};
    if (bestFit <= 0 || room.x <= 0 || room.y <= 0)
        return *inRect.block;
    const auto fits = [&](const TextBlock& block) {
        return !block.brokeWord && block.size.x <= room.x + 0.01f && block.size.y <= room.y + 0.01f;
    };
    const float full = Bounded(size);
    // Leaving when bestFit reaches the full size also keeps the divisions below from a full size
    // of 0.
    if (fits(*inRect.block) || bestFit >= full)
        return *inRect.block;
    // The largest whole size at which everything fits; the least one if none does.
    inRect.block = Lay(width, bestFit / full);
    float fitting = bestFit, tooLarge = full;
    // The kept block is the one for `fitting`, and `tooLarge` is known not to fit. From 10 to 28,
    // with 22 as the largest that fits, it tries 19, 23, 21 and 22.
    while (tooLarge - fitting > 1) {
        // With a fractional bestFit the rounded middle can fall below it: between 10.2 and 11.5 it
        // would be 10. The next whole number, 11, keeps the search moving.
        const float middle = std::max(std::floor((fitting + tooLarge) / 2), std::floor(fitting) + 1);
        auto tried = Lay(width, middle / full);
        if (fits(*tried)) {
            fitting = middle;
            inRect.block = std::move(tried);
        } else {
            tooLarge = middle;
        }
    }
    return *inRect.block;
}

Vec2 Text::PreferredSize() const {
    return Free().size;
}

float Text::PreferredHeight(float width) const {
    // Laid anew at each call, and the cached blocks stay as they are.
    return Lay(width, 1)->size.y;
}

int Text::CharacterCount() const {
    return static_cast<int>(Free().letters.size());
}

// The upper left corner of the block as that line sees it, in the node's own space.
Vec2 Text::OriginOf(const TextBlock& block, size_t line) const {
    const Rect rect = node->LocalRect();
    const Vec2 share = align.part;
    // Sideways each line is aligned by its own width, upwards the block as a whole: a line of 60
    // in a rectangle of 100, aligned to the middle, begins 20 from the left.
    return {rect.min.x + (rect.size.x - block.lines[line].width) * share.x,
            rect.min.y + (rect.size.y - block.size.y) * share.y + block.size.y};
}

Vec2 Text::PlaceOf(int character) const {
    const TextBlock& block = InRect();
    // The number of letters is itself a valid place: the cursor behind the last one.
    const size_t wanted = std::clamp<size_t>(std::max(character, 0), 0, block.letters.size());
    size_t line = 0;
    // A letter at the seam of two lines counts to the lower one, whose first it is.
    while (line + 1 < block.lines.size() && block.lines[line + 1].first <= wanted)
        ++line;
    const auto& on = block.lines[line];
    const Vec2 origin = OriginOf(block, line);
    if (wanted < on.end)
        return origin + block.letters[wanted].pen;
    const float end =
        on.end > on.first ? block.letters[on.end - 1].pen.x + block.letters[on.end - 1].advance : 0;
    return origin + Vec2(end, on.baseline);
}

int Text::CharacterAt(Vec2 point) const {
    const TextBlock& block = InRect();
    size_t line = 0;
    while (line + 1 < block.lines.size() && OriginOf(block, line).y + block.lines[line + 1].top > point.y)
        ++line;
    const auto& on = block.lines[line];
    const float x = point.x - OriginOf(block, line).x;
    size_t letter = on.first;
    // The middle of a letter decides: with an advance of 20, a point at 9 gives the letter itself
    // and one at 11 the next. A line end is not passed, so the cursor stays on the line that was
    // touched.
    while (letter < on.end && block.letters[letter].code != '\n' &&
           block.letters[letter].pen.x + block.letters[letter].advance / 2 < x)
        ++letter;
    return static_cast<int>(letter);
}

// --- Painting

uint64_t Text::Look() const {
    return LookHash() << StyleKey() << color << align.part << outline << outlineColor << wrap << bestFit
                      << visibleCharacters;
}

void Text::Paint(Painter& painter) {
    const TextBlock& block = InRect();
    const size_t shown = visibleCharacters < 0 ? block.letters.size()
                                               : std::min<size_t>(visibleCharacters, block.letters.size());
    const auto paint = [&](float around, auto colorOf) {
        for (size_t line = 0; line < block.lines.size(); ++line) {
            const Vec2 origin = OriginOf(block, line);
            for (size_t i = block.lines[line].first; i < std::min(block.lines[line].end, shown); ++i) {
                const auto& letter = block.letters[i];
                // Spaces and line ends are letters as well, but have nothing to draw.
                if (letter.code > ' ')
                    painter.Letter(*letter.font, letter.glyph, origin + letter.pen, letter.size, around,
                                   letter.slanted, colorOf(letter));
            }
        }
    };
    // All edges first: a letter never lies under its neighbour's.
    if (outline > 0)
        paint(outline, [&](const auto&) { return outlineColor.WithAlpha(outlineColor.a * color.a); });
    // The text's alpha also fades letters coloured by marks: 0.5 of each leaves 0.25.
    paint(0, [&](const auto& letter) {
        return letter.colored ? letter.color.WithAlpha(letter.color.a * color.a) : color;
    });
}

}  // namespace engine
