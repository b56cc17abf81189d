#pragma once

#include <map>
#include <string>
#include <string_view>

namespace content {

struct Color {
    double red = 0, green = 0, blue = 0;  // 0 to 1

    static Color Parse(std::string_view hex);  // "#ffd84a"
    std::string Hex() const;

    Color Shade(double factor) const;  // darker below 1, lighter above
    Color Mix(Color other, double share) const;
    Color Muted(double share) const;  // towards its own grey
};

// The game's colours by name. In a drawing `@gold` stands for one of them, and `@gold*0.6` for a darker,
// `@gold*1.2` for a lighter, `@gold+0.5` for one half way to white, `@gold~0.7` for a greyish one.
class Palette {
public:
    static Palette Read(std::string_view xml);

    void Set(const std::string& name, Color color) { colors[name] = color; }
    Color Get(const std::string& name) const;
    // The text with all its names replaced.
    std::string Fill(std::string_view text) const;

private:
    std::map<std::string, Color> colors;
};

}  // namespace content
