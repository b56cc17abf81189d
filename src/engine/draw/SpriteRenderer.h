#pragma once

#include "engine/draw/Graphic.h"
#include "engine/draw/Sprite.h"

namespace engine {

// A sprite in the world, at its own size (100 canvas units are 1 unit of the world), its pivot on the node.
class SpriteRenderer : public WorldGraphic {
public:
    Sprite sprite;
    bool flipX = false, flipY = false;
    Vec2 size;   // when set, stretches it to this size (world units), its borders kept
    Color tint;  // laid over its own colour, as a mark that comes and goes
    MEMBERS(SpriteRenderer, WorldGraphic, sprite, flipX, flipY, size, tint)

    engine::Rect Bounds() const;  // own space

    void Paint(Painter& painter) override;
    uint64_t Look() const override;
    Vec2 PreferredSize() const override;
    bool Contains(Vec2 point) const override;
};

}  // namespace engine
