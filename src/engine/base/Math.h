#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>

#include "engine/base/Members.h"

namespace engine {

// Distances: canvas units or world units; x to the right, y up. Angles: degrees, anticlockwise.

struct Vec2 {
    float x = 0, y = 0;

    constexpr Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
    constexpr Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
    constexpr Vec2 operator*(Vec2 o) const { return {x * o.x, y * o.y}; }
    constexpr Vec2 operator*(float f) const { return {x * f, y * f}; }
    constexpr Vec2 operator/(float f) const { return {x / f, y / f}; }
    constexpr Vec2 operator-() const { return {-x, -y}; }
    constexpr Vec2& operator+=(Vec2 o) { return *this = *this + o; }
    constexpr Vec2& operator-=(Vec2 o) { return *this = *this - o; }
    constexpr bool operator==(const Vec2&) const = default;
    float Length() const { return std::hypot(x, y); }
};

struct Vec3 {
    float x = 0, y = 0, z = 0;

    constexpr Vec3() = default;
    constexpr Vec3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
    constexpr Vec3(Vec2 v, float z = 0) : x(v.x), y(v.y), z(z) {}
    constexpr Vec2 XY() const { return {x, y}; }
    constexpr Vec3 operator+(Vec3 o) const { return {x + o.x, y + o.y, z + o.z}; }
    constexpr Vec3 operator-(Vec3 o) const { return {x - o.x, y - o.y, z - o.z}; }
    constexpr Vec3 operator*(Vec3 o) const { return {x * o.x, y * o.y, z * o.z}; }
    constexpr Vec3 operator*(float f) const { return {x * f, y * f, z * f}; }
    constexpr bool operator==(const Vec3&) const = default;
    float Length() const { return std::hypot(x, y, z); }
};

template <class T>
constexpr T Lerp(T a, T b, float t) {
    return a + (b - a) * t;
}

// Corner of the smallest x and y, and the extent.
struct Rect {
    Vec2 min, size;

    constexpr Vec2 Max() const { return min + size; }
    constexpr Vec2 Center() const { return min + size * 0.5f; }
    constexpr bool Contains(Vec2 p) const {
        return p.x >= min.x && p.y >= min.y && p.x < min.x + size.x && p.y < min.y + size.y;
    }
    constexpr bool operator==(const Rect&) const = default;
};

// Channels from 0 to 1, not multiplied by alpha. Text form: #RRGGBB, #RRGGBBAA or a name ("white", "red",
// ...).
struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    constexpr Color operator*(Color o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
    constexpr Color operator*(float f) const { return {r * f, g * f, b * f, a * f}; }
    constexpr Color operator+(Color o) const { return {r + o.r, g + o.g, b + o.b, a + o.a}; }
    constexpr Color operator-(Color o) const { return {r - o.r, g - o.g, b - o.b, a - o.a}; }
    constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
    constexpr bool operator==(const Color&) const = default;
};

// An affine map of space: three columns and a translation.
struct Affine {
    Vec3 x{1, 0, 0}, y{0, 1, 0}, z{0, 0, 1}, move;

    static Affine Of(Vec3 position, Vec3 rotation, Vec3 scale);
    Vec3 Direction(Vec3 v) const { return x * v.x + y * v.y + z * v.z; }
    Vec3 operator*(Vec3 point) const { return Direction(point) + move; }
    Affine operator*(const Affine& inner) const;
    // Of a map that flattens an axis, the inverse that ignores this axis.
    Affine Inverse() const;
};

template <>
struct TextForm<Vec2> {
    static std::string Write(Vec2 value);
    static bool Read(Vec2& value, std::string_view text);  // one number fills both
};
template <>
struct TextForm<Vec3> {
    static std::string Write(const Vec3& value);
    static bool Read(Vec3& value, std::string_view text);  // two numbers leave z
};
template <>
struct TextForm<Color> {
    static std::string Write(const Color& value);
    static bool Read(Color& value, std::string_view text);
};

}  // namespace engine
