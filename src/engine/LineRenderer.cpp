/*
 * Draws the points as one joined line or as separate pairs, and hashes all that affects the
 * drawing.
 */
#include "engine/LineRenderer.h"

#include "engine/Painter.h"

namespace engine {

COMPONENT(LineRenderer)

uint64_t LineRenderer::Look() const {
    LookHash look;
    look << color << width << pairs << points.size();
    for (const Vec2 point : points)
        look << point;
    return look;
}

void LineRenderer::Paint(Painter& painter) {
    for (size_t i = 1; i < points.size(); i += pairs ? 2 : 1)
        painter.Line(points[i - 1], points[i], width, color);
}

}  // namespace engine
