/*
 * Paints the points as one line or as separate pairs; Look covers everything Paint reads, so a
 * moved point counts as a change.
 */
#include "engine/draw/LineRenderer.h"

#include "engine/draw/Painter.h"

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
    if (!pairs)
        return painter.Line(points, width, color);
    // An odd last point has no partner and is left out.
    for (size_t i = 0; i + 1 < points.size(); i += 2)
        painter.Line(std::span(points).subspan(i, 2), width, color);
}

}  // namespace engine
