/*
 * Supplies the defaults of a graphic: a look that differs in each frame, and the node's rectangle
 * for size and touches.
 */
#include "engine/draw/Graphic.h"

#include "engine/base/Time.h"
#include "engine/draw/DrawList.h"
#include "engine/scene/Node.h"

namespace engine {

Graphic::Graphic() = default;
// Stands here because destroying drawn needs the complete DrawnGraphic.
Graphic::~Graphic() = default;

uint64_t Graphic::Look() const {
    return static_cast<uint64_t>(Time::frame);
}

Vec2 Graphic::PreferredSize() const {
    return node->Size();
}

bool Graphic::Contains(Vec2 point) const {
    return node->LocalRect().Contains(point);
}

}  // namespace engine
