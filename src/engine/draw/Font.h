#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "engine/base/Math.h"

namespace engine {

class Device;
struct Region;

// One weight of a typeface. Measures are parts of the letter size.
class Font {
public:
    // A worker looks which fonts are installed, so that the first text need not.
    static void ExpectText();
    // The installed font that comes closest; throws std::runtime_error when the machine has none at all.
    static Font& Find(std::string_view family, int weight);
    // A font file, found under that family from now on, in every weight. Throws std::runtime_error when the
    // bytes are none.
    static void Add(const std::string& family, std::shared_ptr<const std::string> file);

    struct Letter {
        Font* font;  // this one, or another that has the letter
        uint32_t glyph;
        float advance;
    };
    Letter Measure(char32_t letter);
    // Upper and lower edge of a line, laid so that full-width letters stand in its middle.
    float ascent = 1, descent = 0.3f;

    // A letter's picture, drawn for this size in pixels.
    struct Shape {
        const Region* region;
        Vec2 from, size;  // of its lower left corner from the pen; pixels
    };
    struct Style {
        float pixels;
        float outline = 0;  // pixels added all around
        bool slanted = false;
    };
    Shape Draw(Device& device, uint32_t glyph, Style style);

    ~Font();

private:
    struct Inner;
    Font(const char* file, int index);
    explicit Font(std::shared_ptr<const std::string> file);
    void MeasureLine();
    static std::map<std::string, std::unique_ptr<Font>, std::less<>>& Added();

    std::unique_ptr<Inner> inner;
};

}  // namespace engine
