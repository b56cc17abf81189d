/*
 * Does the larger calculations for the vector, colour and map types, and converts them to and from
 * text. Affine::Of builds a map from position, angles and scale, the product chains two maps, and
 * Inverse undoes one. The Read functions return false for text that does not fit and then leave
 * the value untouched.
 */
#include "engine/base/Math.h"

#include <array>
#include <charconv>
#include <cstdio>
#include <numbers>

namespace engine {
namespace {

// Written as RRGGBBAA. Names are compared exactly, so only lower case matches.
constexpr std::pair<std::string_view, uint32_t> colorNames[] = {
    {"white", 0xFFFFFFFF}, {"black", 0x000000FF},  {"clear", 0x00000000},   {"red", 0xFF0000FF},
    {"green", 0x008000FF}, {"lime", 0x00FF00FF},   {"blue", 0x0000FFFF},    {"yellow", 0xFFFF00FF},
    {"cyan", 0x00FFFFFF},  {"aqua", 0x00FFFFFF},   {"magenta", 0xFF00FFFF}, {"orange", 0xFFA500FF},
    {"grey", 0x808080FF},  {"silver", 0xC0C0C0FF}, {"purple", 0x800080FF},  {"brown", 0xA52A2AFF},
};

Color FromBits(uint32_t bits) {
    return {static_cast<float>(bits >> 24 & 255) / 255, static_cast<float>(bits >> 16 & 255) / 255,
            static_cast<float>(bits >> 8 & 255) / 255, static_cast<float>(bits & 255) / 255};
}

// Exact at the quarter turns, so that flips and half turns leave no residue.
std::pair<float, float> SineCosine(float degrees) {
    // Brings the angle to -180 to 180: 270 becomes -90. A half turn can come out with either sign,
    // 180 from 180 but -180 from 540.
    const float turn = std::remainder(degrees, 360.0f);
    if (turn == 0)
        return {0, 1};
    if (turn == 90)
        return {1, 0};
    if (turn == -90)
        return {-1, 0};
    if (std::abs(turn) == 180)
        return {0, -1};
    const double angle = turn * std::numbers::pi / 180;
    return {static_cast<float>(std::sin(angle)), static_cast<float>(std::cos(angle))};
}

Vec3 Cross(Vec3 a, Vec3 b) {
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
float Dot(Vec3 a, Vec3 b) {
    return a.x * b.x + a.y * b.y + a.z * b.z;
}

}  // namespace

Affine Affine::Of(Vec3 position, Vec3 rotation, Vec3 scale) {
    const auto [sx, cx] = SineCosine(rotation.x);
    const auto [sy, cy] = SineCosine(rotation.y);
    const auto [sz, cz] = SineCosine(rotation.z);
    // About z first, then x, then y.
    Affine map;
    // Each column is where an axis ends up, times its scale, so scaling comes before turning. With
    // 90 degrees about z alone, x becomes (0, 1, 0).
    map.x = Vec3(cy * cz + sy * sx * sz, cx * sz, -sy * cz + cy * sx * sz) * scale.x;
    map.y = Vec3(-cy * sz + sy * sx * cz, cx * cz, sy * sz + cy * sx * cz) * scale.y;
    map.z = Vec3(sy * cx, -sx, cy * cx) * scale.z;
    map.move = position;
    return map;
}

// The inner map is applied first: (a * b) * p equals a * (b * p).
Affine Affine::operator*(const Affine& inner) const {
    return {Direction(inner.x), Direction(inner.y), Direction(inner.z), *this * inner.move};
}

Affine Affine::Inverse() const {
    const float volume = Dot(x, Cross(y, z));
    Affine inverse;
    if (std::abs(volume) > 1e-20f) {
        // These cross products are the rows of the inverse. They are spread over the columns
        // below, as the map is stored by columns.
        const Vec3 a = Cross(y, z) * (1 / volume), b = Cross(z, x) * (1 / volume),
                   c = Cross(x, y) * (1 / volume);
        inverse.x = {a.x, b.x, c.x};
        inverse.y = {a.y, b.y, c.y};
        inverse.z = {a.z, b.z, c.z};
    } else {
        // Without volume only the x and y parts are inverted, which suits a scale of 0 in z. If
        // they have no area either, the result sends everything to the origin.
        const float area = x.x * y.y - x.y * y.x;
        if (std::abs(area) < 1e-20f)
            return {{0, 0, 0}, {0, 0, 0}, {0, 0, 0}, {0, 0, 0}};
        inverse.x = Vec3(y.y, -x.y) * (1 / area);
        inverse.y = Vec3(-y.x, x.x) * (1 / area);
        inverse.z = {0, 0, 0};
    }
    // Needs the columns from above: undoing p * M + move means taking the move back through the
    // inverse.
    inverse.move = inverse.Direction(move) * -1;
    return inverse;
}

std::string TextForm<Vec2>::Write(Vec2 v) {
    return WriteText(v.x) + " " + WriteText(v.y);
}

bool TextForm<Vec2>::Read(Vec2& value, std::string_view text) {
    std::vector<float> numbers;
    if (!ReadText(numbers, text) || numbers.empty() || numbers.size() > 2)
        return false;
    // With a single number front and back are the same, so "2" gives (2, 2).
    value = {numbers.front(), numbers.back()};
    return true;
}

std::string TextForm<Vec3>::Write(const Vec3& v) {
    return WriteText(v.x) + " " + WriteText(v.y) + " " + WriteText(v.z);
}

bool TextForm<Vec3>::Read(Vec3& value, std::string_view text) {
    std::vector<float> numbers;
    if (!ReadText(numbers, text) || numbers.size() < 2 || numbers.size() > 3)
        return false;
    value = {numbers[0], numbers[1], numbers.size() > 2 ? numbers[2] : value.z};
    return true;
}

std::string TextForm<Color>::Write(const Color& color) {
    char text[10];
    // Rounds to the nearest step: 0.5 is 127.5 of 255 and becomes 80 in hexadecimal.
    const auto byte = [](float f) {
        return static_cast<unsigned>(std::lround(std::clamp(f, 0.0f, 1.0f) * 255));
    };
    std::snprintf(text, sizeof text, "#%02X%02X%02X%02X", byte(color.r), byte(color.g), byte(color.b),
                  byte(color.a));
    // Full alpha is left out: the first 7 characters are # and six digits.
    return color.a >= 1 ? std::string(text, 7) : text;
}

bool TextForm<Color>::Read(Color& value, std::string_view text) {
    if (text.starts_with('#')) {
        uint32_t bits = 0;
        const auto [end, error] = std::from_chars(text.data() + 1, text.data() + text.size(), bits, 16);
        if (error != std::errc() || end != text.data() + text.size() ||
            (text.size() != 7 && text.size() != 9))
            return false;
        // Six digits move up to make room for full alpha: FF8000 becomes FF8000FF.
        value = FromBits(text.size() == 7 ? bits << 8 | 255 : bits);
        return true;
    }
    for (const auto& [name, bits] : colorNames)
        if (name == text) {
            value = FromBits(bits);
            return true;
        }
    return false;
}

}  // namespace engine
