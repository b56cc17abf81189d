#pragma once

#include "engine/draw/Graphic.h"
#include "engine/draw/Sprite.h"

namespace engine {

// A part of a picture, or what a camera draws into the target of that name.
class RawImage : public Graphic {
public:
    RawImage() { touchTarget = true; }

    Sprite sprite;
    std::string target;
    Vec2 partAt{0, 0}, partSize{1, 1};  // shares of the picture, from its lower left
    MEMBERS(RawImage, Graphic, sprite, target, partAt, partSize)

    void Paint(Painter& painter) override;
    uint64_t Look() const override;
    Vec2 PreferredSize() const override;
};

}  // namespace engine
