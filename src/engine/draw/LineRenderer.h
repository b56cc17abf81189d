#pragma once

#include <vector>

#include "engine/draw/Graphic.h"

namespace engine {

// A line through points of the node's own space.
class LineRenderer : public WorldGraphic {
public:
    std::vector<Vec2> points;
    float width = 0.1f;
    bool pairs = false;  // each two points are a line of their own
    MEMBERS(LineRenderer, WorldGraphic, points, width, pairs)

    void Paint(Painter& painter) override;
    uint64_t Look() const override;
    bool Contains(Vec2) const override { return false; }
};

}  // namespace engine
