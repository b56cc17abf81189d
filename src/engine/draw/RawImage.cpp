#include "engine/draw/RawImage.h"

#include "engine/base/Time.h"
#include "engine/draw/Painter.h"
#include "engine/scene/Node.h"

namespace engine {

COMPONENT(RawImage)

Vec2 RawImage::PreferredSize() const {
    return sprite ? sprite.Size() * partSize : node->Size();
}

uint64_t RawImage::Look() const {
    // A target's picture changes by itself, and so may the texture that holds it.
    return LookHash() << color << (sprite ? sprite->picture.get() : nullptr) << partAt << partSize << target
                      << (target.empty() ? 0 : Time::frame);
}

void RawImage::Paint(Painter& painter) {
    const Rect part{{partAt.x, 1 - partAt.y - partSize.y}, partSize};
    if (target.empty())
        painter.Quad(sprite ? sprite->picture : nullptr, painter.rect, color, part);
    else
        painter.Target(target, painter.rect, color, part);
}

}  // namespace engine
