/*
 * Draws a sprite around its node's origin. Bounds works out the rectangle, and measuring, touching
 * and painting go by it, so they agree.
 */
#include "engine/draw/SpriteRenderer.h"

#include "engine/draw/Painter.h"
#include "engine/scene/Node.h"

namespace engine {
namespace {

constexpr float unitsPerPixel = 0.01f;

}  // namespace

COMPONENT(SpriteRenderer)

Rect SpriteRenderer::Bounds() const {
    if (!sprite)
        return {};
    const Vec2 extent = size == Vec2{} ? sprite.Size() * unitsPerPixel : size;
    // Flipping mirrors the pivot too: at 0.2 it becomes 0.8, and a width of 2 then spans -1.6 to
    // 0.4, so the same spot of the picture stays on the node.
    const Vec2 pivot{flipX ? 1 - sprite->pivot.x : sprite->pivot.x,
                     flipY ? 1 - sprite->pivot.y : sprite->pivot.y};
    return {-(extent * pivot), extent};
}

Vec2 SpriteRenderer::PreferredSize() const {
    return Bounds().size;
}

bool SpriteRenderer::Contains(Vec2 point) const {
    return Bounds().Contains(point);
}

uint64_t SpriteRenderer::Look() const {
    return LookHash() << color << tint << (sprite ? sprite->picture.get() : nullptr) << flipX << flipY
                      << size;
}

void SpriteRenderer::Paint(Painter& painter) {
    if (!sprite)
        return;
    const Rect place = Bounds();
    if (size != Vec2{} && sprite.HasBorder())
        return painter.Sliced(sprite, place, color * tint, place, unitsPerPixel);
    // A flipped axis reads the picture from 1 with an extent of -1, so backwards to 0.
    painter.Quad(sprite->picture, place, color * tint,
                 {{flipX ? 1.0f : 0.0f, flipY ? 1.0f : 0.0f}, {flipX ? -1.0f : 1.0f, flipY ? -1.0f : 1.0f}});
}

}  // namespace engine
