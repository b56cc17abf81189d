#pragma once

#include "engine/base/Math.h"

namespace engine {

// How a plane lies on the screen: where its axes and its origin come to lie.
struct Flat {
    Vec2 x{1, 0}, y{0, 1}, move;

    static Flat Of(const Affine& map) { return {map.x.XY(), map.y.XY(), map.move.XY()}; }
    Vec2 operator*(Vec2 p) const { return x * p.x + y * p.y + move; }
    Flat operator*(const Flat& inner) const {
        return {x * inner.x.x + y * inner.x.y, x * inner.y.x + y * inner.y.y, *this * inner.move};
    }
    // Of a plane seen from its edge, a map of everything to far outside.
    Flat Inverse() const {
        const float area = x.x * y.y - x.y * y.x;
        if (std::abs(area) < 1e-12f)
            return {{0, 0}, {0, 0}, {1e9f, 1e9f}};
        const Flat turned{Vec2(y.y, -x.y) / area, Vec2(-y.x, x.x) / area, {}};
        return {turned.x, turned.y, -(turned * move)};
    }
    bool operator==(const Flat&) const = default;
};

}  // namespace engine
