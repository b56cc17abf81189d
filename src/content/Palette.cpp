/*
 * Holds colours as parts from 0 to 1, reads a palette of named ones from XML, and puts them into
 * text as hex. Fill finds each name behind an @, gets its colour, applies the changes written
 * behind it from left to right, and writes the result. A colour that cannot be read and a name
 * that is not in the palette both throw.
 */
#include "content/Palette.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <pugixml.hpp>
#include <stdexcept>

namespace content {

Color Color::Parse(std::string_view hex) {
    uint32_t value = 0;
    const char* end = hex.data() + hex.size();
    // The pointer test refuses "#12345g", where reading stops before the end.
    if (hex.size() != 7 || hex[0] != '#' || std::from_chars(hex.data() + 1, end, value, 16).ptr != end)
        throw std::runtime_error("not a colour: \"" + std::string(hex) + "\"");
    return {(value >> 16) / 255.0, (value >> 8 & 255) / 255.0, (value & 255) / 255.0};
}

std::string Color::Hex() const {
    const auto byte = [](double part) {
        // Parts may have left the range by shading, so they are cut only here: 1.2 becomes 255. In
        // between, 0.5 gives 127.5 and is rounded to 128.
        return static_cast<int>(std::lround(std::clamp(part, 0.0, 1.0) * 255));
    };
    char text[8];
    std::snprintf(text, sizeof text, "#%02x%02x%02x", byte(red), byte(green), byte(blue));
    return text;
}

Color Color::Shade(double factor) const {
    return {red * factor, green * factor, blue * factor};
}

Color Color::Mix(Color other, double share) const {
    // A share of 0 keeps this colour and 1 gives the other.
    const auto mix = [&](double a, double b) { return a + (b - a) * share; };
    return {mix(red, other.red), mix(green, other.green), mix(blue, other.blue)};
}

Color Color::Muted(double share) const {
    // Weights that add up to 1, so a grey stays the grey it was.
    const double grey = 0.3 * red + 0.59 * green + 0.11 * blue;
    return Mix({grey, grey, grey}, share);
}

Palette Palette::Read(std::string_view xml) {
    pugi::xml_document document;
    if (auto result = document.load_buffer(xml.data(), xml.size()); !result)
        throw std::runtime_error(std::string("palette: ") + result.description());
    Palette palette;
    for (const auto& color : document.child("palette").children("color"))
        palette.Set(color.attribute("name").value(), Color::Parse(color.attribute("value").value()));
    return palette;
}

Color Palette::Get(const std::string& name) const {
    const auto color = colors.find(name);
    if (color == colors.end())
        throw std::runtime_error("no colour named @" + name);
    return color->second;
}

std::string Palette::Fill(std::string_view text) const {
    std::string out;
    const auto isName = [](char c) { return (c >= 'a' && c <= 'z') || c == '_'; };
    const auto isNumber = [](char c) { return (c >= '0' && c <= '9') || c == '.'; };
    size_t at = 0;
    while (at < text.size()) {
        if (text[at] != '@') {
            out += text[at++];
            continue;
        }
        size_t end = std::find_if_not(text.begin() + at + 1, text.end(), isName) - text.begin();
        Color color = Get(std::string(text.substr(at + 1, end - at - 1)));
        // A sign counts only with a number behind it, so in "@gold+x" the plus stays text. Changes
        // may follow each other: "@gold*0.5+0.2" first darkens, then goes a fifth of the way to
        // white.
        while (end + 1 < text.size() && std::string_view("*+~").find(text[end]) != std::string_view::npos &&
               isNumber(text[end + 1])) {
            double amount = 0;
            const char kind = text[end];
            // Moves on to the first character that is not part of the number.
            end = std::from_chars(text.data() + end + 1, text.data() + text.size(), amount).ptr - text.data();
            color = kind == '*'   ? color.Shade(amount)
                    : kind == '+' ? color.Mix({1, 1, 1}, amount)
                                  : color.Muted(amount);
        }
        out += color.Hex();
        at = end;
    }
    return out;
}

}  // namespace content
