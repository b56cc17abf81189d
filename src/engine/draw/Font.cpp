/*
 * Finds fonts through fontconfig, and measures and draws their letters with FreeType. Find gives
 * the font for a family and weight, Measure turns a letter into a glyph and names the font that
 * has it, and Draw must then be called on that font, since a glyph number means nothing in
 * another. Measures, pictures and opened fonts are all kept, so the costly searches and drawings
 * run once for each key, and a picture again only when the device no longer holds it.
 */
#include "engine/draw/Font.h"

#include <fontconfig/fontconfig.h>
#include <ft2build.h>

#include <map>
#include <stdexcept>
#include <tuple>
#include <unordered_map>

#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H

#include "engine/base/Log.h"
#include "engine/draw/Device.h"
#include "engine/scene/World.h"

namespace engine {
namespace {

// A letter wanted at 600 pixels is drawn at 400 and stretched by 1.5.
constexpr float largestPixels = 400;  // larger letters are stretched
// Tried in this order; the first one the font has decides where the middle of its line lies.
constexpr char32_t middleLetters[] = {U'国', U'H'};

// Made at the first call and never shut down, so that fonts in static maps can still free their
// faces at exit. If it throws, the next call tries again.
FT_Library Library() {
    static const FT_Library library = [] {
        FT_Library made = nullptr;
        if (FT_Init_FreeType(&made))
            throw std::runtime_error("letters cannot be drawn");
        return made;
    }();
    return library;
}

struct PatternDeleter {
    void operator()(FcPattern* pattern) const { FcPatternDestroy(pattern); }
};
using Pattern = std::unique_ptr<FcPattern, PatternDeleter>;

// The closest installed font; with a letter, the closest one that has it.
Pattern Match(std::string_view family, int weight, char32_t letter) {
    const Pattern wanted(FcPatternCreate());
    const std::string name(family);
    FcPatternAddString(wanted.get(), FC_FAMILY, reinterpret_cast<const FcChar8*>(name.c_str()));
    // Fontconfig counts weights on a scale of its own, where the usual 400 is 80.
    FcPatternAddInteger(wanted.get(), FC_WEIGHT, FcWeightFromOpenType(weight));
    FcPatternAddBool(wanted.get(), FC_SCALABLE, FcTrue);
    if (letter) {
        FcCharSet* const letters = FcCharSetCreate();
        FcCharSetAddChar(letters, letter);
        FcPatternAddCharSet(wanted.get(), FC_CHARSET, letters);
        // The pattern holds its own reference to the set, so ours can go at once.
        FcCharSetDestroy(letters);
    }
    // Both substitutions have to come before the match, which expects a pattern with aliases and
    // defaults filled in.
    FcConfigSubstitute(nullptr, wanted.get(), FcMatchPattern);
    FcDefaultSubstitute(wanted.get());
    FcResult result;
    return Pattern(FcFontMatch(nullptr, wanted.get(), &result));
}

}  // namespace

struct Font::Inner {
    struct Drawn {
        Region region;
        Vec2 from, size;
    };
    using Key = std::tuple<uint32_t, int, int, bool>;  // glyph, size and outline in quarter pixels, slanted

    // FreeType reads from these bytes without copying them, so they must live as long as the face.
    std::shared_ptr<const std::string> file;  // of one that is not installed
    FT_Face face = nullptr;
    // Family and weight of the request that first opened the font; Measure looks for substitutes
    // with them.
    std::string family;
    int weight = 400;
    // Also holds letters that another font supplies, with that font in the entry.
    std::unordered_map<char32_t, Letter> letters;
    // Draw hands out pointers to regions in here. They survive later insertions, because a map
    // doesn't move its entries.
    std::map<Key, Drawn> drawn;
};

Font::Font(const char* file, int index) : inner(std::make_unique<Inner>()) {
    if (FT_New_Face(Library(), file, index, &inner->face))
        throw std::runtime_error(std::string("the font cannot be read: ") + file);
    MeasureLine();
}

Font::Font(std::shared_ptr<const std::string> file) : inner(std::make_unique<Inner>()) {
    inner->file = std::move(file);
    const auto* bytes = reinterpret_cast<const FT_Byte*>(inner->file->data());
    if (FT_New_Memory_Face(Library(), bytes, static_cast<FT_Long>(inner->file->size()), 0, &inner->face))
        throw std::runtime_error("the font cannot be read");
    MeasureLine();
}

// Keeps the font's line height but shifts it around the middle of a sample letter. With a height
// of 1 and a middle of 0.36 above the baseline, ascent becomes 0.86 and descent 0.14.
void Font::MeasureLine() {
    const FT_Face face = inner->face;
    const float em = face->units_per_EM ? face->units_per_EM : 1000;
    const float height = (face->ascender - face->descender) / em;
    // Stays in use when the font has neither sample letter.
    float middle = (face->ascender + face->descender) / em / 2;
    for (const char32_t letter : middleLetters)
        if (const FT_UInt glyph = FT_Get_Char_Index(face, letter);
            glyph && !FT_Load_Glyph(face, glyph, FT_LOAD_NO_SCALE)) {
            const auto& box = face->glyph->metrics;
            // The bearing is the letter's top above the baseline, so half its height less is its
            // middle.
            middle = (box.horiBearingY - box.height / 2.0f) / em;
            break;
        }
    ascent = middle + height / 2;
    descent = height / 2 - middle;
}

Font::~Font() {
    // Runs before the members are destroyed, so the bytes of an added file are still there.
    FT_Done_Face(inner->face);
}

std::map<std::string, std::unique_ptr<Font>, std::less<>>& Font::Added() {
    static std::map<std::string, std::unique_ptr<Font>, std::less<>> added;
    return added;
}

// The first file of a family stays; later ones are ignored. If the font can't be read, nothing is
// entered.
void Font::Add(const std::string& family, std::shared_ptr<const std::string> file) {
    if (!Added().contains(family))
        Added().emplace(family, std::unique_ptr<Font>(new Font(std::move(file))));
}

void Font::ExpectText() {
    RunAsync([] { FcInit(); }, [] {});
}

// Added families come first, whatever the weight. Otherwise the request is looked up among the
// known ones, and only a new one asks fontconfig. Requests that lead to the same file share one
// font and its pictures.
Font& Font::Find(std::string_view family, int weight) {
    if (const auto added = Added().find(family); added != Added().end())
        return *added->second;
    static std::map<std::pair<std::string, int>, Font*, std::less<>> known;
    static std::map<std::pair<std::string, int>, std::unique_ptr<Font>> files;
    const std::pair<std::string, int> key(family, weight);
    if (const auto found = known.find(key); found != known.end())
        return *found->second;
    const Pattern match = Match(family, weight, 0);
    FcChar8* file = nullptr;
    int index = 0;
    if (!match || FcPatternGetString(match.get(), FC_FILE, 0, &file) != FcResultMatch)
        throw std::runtime_error("no font is installed");
    FcPatternGetInteger(match.get(), FC_INDEX, 0, &index);
    // The low half of the index is the face within the file; the high half names an instance of a
    // variable font and is dropped.
    auto& font = files[{reinterpret_cast<const char*>(file), index & 0xFFFF}];
    if (!font) {
        font.reset(new Font(reinterpret_cast<const char*>(file), index & 0xFFFF));
        font->inner->family = family;
        font->inner->weight = weight;
    }
    return *(known[key] = font.get());
}

// Keyboards write some signs with another code than fonts have them under; a few have only a likeness there.
static char32_t Twin(char32_t letter) {
    // Read in both directions, and before the general rules below, which would give some of these
    // signs another twin.
    static constexpr std::pair<char32_t, char32_t> twins[] = {{U'\uFF5E', U'\u301C'}, {U'\u2015', U'\u2014'},
                                                              {U'\u2225', U'\u2016'}, {U'\uFF0D', U'\u2212'},
                                                              {U'【', U'['},          {U'】', U']'},
                                                              {U'￥', U'¥'}};
    for (const auto& [a, b] : twins) {
        if (letter == a)
            return b;
        if (letter == b)
            return a;
    }
    static constexpr std::u32string_view kana =  // whose narrow forms follow each other
        U"。「」、・ヲァィゥェォャュョッーアイウエオカキクケコサシスセソタチツテトナニヌネノハヒフヘホマミムメモヤユヨラリルレロ"
        U"ワン”°";
    // The string follows the code order from U+FF61 on: U+FF71 is 16 places further and gives ア.
    if (letter >= U'\uFF61' && letter <= U'\uFF9F')
        return kana[letter - U'\uFF61'];
    const bool isWide = letter > U'\uFF00' && letter < U'\uFF5F';  // a letter or sign as wide as a kanji
    // Wide Ａ, U+FF21, becomes U+0041, the plain A. 0 stands for no twin.
    return isWide ? letter - U'\uFF00' + U' ' : 0;
}

// Tries the letter itself, then its twin, then another installed font. If all fail, glyph 0
// remains, the font's sign for a missing letter. Each outcome is kept, so a fruitless search isn't
// repeated.
Font::Letter Font::Measure(char32_t letter) {
    const auto known = inner->letters.find(letter);
    if (known != inner->letters.end())
        return known->second;
    Letter measured{this, FT_Get_Char_Index(inner->face, letter), 0};
    if (!measured.glyph)
        measured.glyph = FT_Get_Char_Index(inner->face, Twin(letter));
    if (!measured.glyph && letter >= ' ') {
        const Pattern other = Match(inner->family, inner->weight, letter);
        FcChar8* family = nullptr;
        FcCharSet* letters = nullptr;
        // Fontconfig returns its closest font even if that lacks the letter, so the set has to be
        // checked.
        if (other && FcPatternGetCharSet(other.get(), FC_CHARSET, 0, &letters) == FcResultMatch &&
            FcCharSetHasChar(letters, letter) &&
            FcPatternGetString(other.get(), FC_FAMILY, 0, &family) == FcResultMatch) {
            Font& font = Find(reinterpret_cast<const char*>(family), inner->weight);
            // Find goes by family name and may open another file than the one matched. Only a font
            // that really has the glyph is asked, so its Measure ends at once instead of searching
            // on.
            if (const FT_UInt glyph = FT_Get_Char_Index(font.inner->face, letter); glyph && &font != this)
                return inner->letters[letter] = font.Measure(letter);
        }
    }
    const FT_Face face = inner->face;
    // In font units, so that 500 of 1000 to the em gives 0.5. If loading fails, the advance stays
    // 0.
    if (!FT_Load_Glyph(face, measured.glyph, FT_LOAD_NO_SCALE))
        measured.advance = static_cast<float>(face->glyph->metrics.horiAdvance) / face->units_per_EM;
    return inner->letters[letter] = measured;
}

Font::Shape Font::Draw(Device& device, uint32_t glyph, Style style) {
    const float pixels = std::clamp(style.pixels, 1.0f, largestPixels);
    const float stretch = style.pixels / pixels;
    const float outline = std::min(pixels, style.outline / stretch);  // no wider than the letter itself
    // Rounding lets nearly equal sizes share a picture: 20.1 pixels become 80 quarters, just like
    // 20.
    const Inner::Key key{glyph, std::lround(pixels * 4), std::lround(outline * 4), style.slanted};
    Inner::Drawn& drawn = inner->drawn[key];
    if (!device.Holds(drawn.region)) {
        // FreeType wants 64ths of a point, and at 72 dpi a point is a pixel: 80 quarters times 16
        // are 1280, or 20 pixels.
        FT_Set_Char_Size(inner->face, 0, std::get<1>(key) * 16, 72, 72);
        FT_Glyph shape = nullptr;
        // Remains as it is when there is no outline to draw, so that even such a glyph gets a
        // region.
        Pixels picture(1, 1);
        // Embedded bitmaps are refused because they can be neither slanted nor stroked.
        if (!FT_Load_Glyph(inner->face, glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) &&
            inner->face->glyph->format == FT_GLYPH_FORMAT_OUTLINE) {
            if (style.slanted) {
                // In 16.16 fixed point: each point moves right by 0x3800 / 0x10000, about 0.22, of
                // its height.
                FT_Matrix slant{0x10000, 0x3800, 0, 0x10000};
                FT_Outline_Transform(&inner->face->glyph->outline, &slant);
            }
            FT_Get_Glyph(inner->face->glyph, &shape);
        }
        if (shape && std::get<2>(key) > 0) {
            FT_Stroker stroker = nullptr;
            FT_Stroker_New(Library(), &stroker);
            FT_Stroker_Set(stroker, std::get<2>(key) * 16, FT_STROKER_LINECAP_ROUND,
                           FT_STROKER_LINEJOIN_ROUND, 0);
            // Takes the outer border only, which gives the whole letter grown by the radius. The
            // last argument frees the former glyph.
            FT_Glyph_StrokeBorder(&shape, stroker, 0, 1);
            FT_Stroker_Done(stroker);
        }
        // On success the bitmap replaces the outline in shape; on failure the outline stays.
        // Either way it is freed below.
        if (shape && !FT_Glyph_To_Bitmap(&shape, FT_RENDER_MODE_NORMAL, nullptr, 1)) {
            const auto* bitmap = reinterpret_cast<FT_BitmapGlyph>(shape);
            const auto& from = bitmap->bitmap;
            // A clear margin, so that the edges stay soft where letters are stretched or turned.
            picture = Pixels(static_cast<int>(from.width) + 2, static_cast<int>(from.rows) + 2);
            // The coverage goes into all four bytes of a pixel, one pixel in from the edge.
            for (unsigned y = 0; y < from.rows; ++y)
                for (unsigned x = 0; x < from.width; ++x)
                    std::fill_n(picture.At(static_cast<int>(x) + 1, static_cast<int>(y) + 1), 4,
                                from.buffer[static_cast<ptrdiff_t>(y) * from.pitch + x]);
            // The bitmap's top is counted upwards from the baseline: a top of 15 with 20 rows puts
            // the lower edge at -5, and the margin makes it -6.
            drawn.from = Vec2(bitmap->left - 1, bitmap->top - static_cast<int>(from.rows) - 1);
        }
        drawn.size = Vec2(picture.width, picture.height);
        if (shape)
            FT_Done_Glyph(shape);
        drawn.region = device.Add(picture);
    }
    return {&drawn.region, drawn.from * stretch, drawn.size * stretch};
}

}  // namespace engine
