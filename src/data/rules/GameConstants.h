/*
 * Holds compile-time tables shared by game rules and screens: growth exponents looked up by kind,
 * a rarity bonus lookup, sorting layer names and colours. Growth kinds are positions in an array,
 * while the colours go through a helper that turns 0 to 255 channels into floats.
 */
#pragma once

#include <array>
#include <string_view>

#include "data/master/MasterEnumerations.h"
#include "engine/base/Math.h"

namespace N7::Data {

// Exponents of the growth curves of cards and prices.
struct GrowthKind {
    // Kind 0 has exponent 0, and a share raised to 0 is 1, so such a curve stands at its highest
    // value from the start. Kind 3 is the straight line.
    static constexpr std::array<float, 6> Values = {0, 0.7f, 0.85f, 1, 1.25f, 1.5f};
    // Throws std::out_of_range for a kind that does not exist.
    static float GetValue(int kind) { return Values.at(static_cast<size_t>(kind)); }
};

struct RarityBonus {
    static float GetValue(CardRarity rarity);
};

struct SortingLayerName {
    static constexpr std::string_view UI = "UI", UIMiddle = "UIMiddle", UIFront = "UIFront";
};

// Scales without clamping, so each channel has to lie in 0 to 255; an alpha of 153 becomes 0.6.
constexpr engine::Color ColorOf(int red, int green, int blue, int alpha = 255) {
    return {static_cast<float>(red) / 255, static_cast<float>(green) / 255, static_cast<float>(blue) / 255,
            static_cast<float>(alpha) / 255};
}

struct ColorPreset {
    static constexpr engine::Color Red = ColorOf(232, 57, 41);
    static constexpr engine::Color WarningRed = ColorOf(201, 23, 30);
    static constexpr engine::Color Sakura = ColorOf(251, 218, 222);
    static constexpr engine::Color Pink = ColorOf(233, 82, 149);
    static constexpr engine::Color Green = ColorOf(62, 179, 112);
    static constexpr engine::Color Black = ColorOf(22, 22, 14);
    static constexpr engine::Color Clear = {1, 1, 1, 0};
    static constexpr engine::Color Yellow = ColorOf(255, 217, 0);
    static constexpr engine::Color Brown = ColorOf(63, 49, 43);
    static constexpr engine::Color White = ColorOf(255, 255, 252);
    static constexpr engine::Color GrayPink = ColorOf(255, 207, 212, 153);
    static constexpr engine::Color Orange = ColorOf(240, 131, 0);
};

}  // namespace N7::Data
