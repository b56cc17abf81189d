#pragma once

#include "engine/draw/Graphic.h"
#include "engine/draw/Sprite.h"

namespace engine {

enum class ImageKind : uint8_t {
    Simple,  // stretched over the rectangle
    Sliced,  // borders keep their size, the middle stretches
    Tiled,
    Filled,  // only the part that `fill` says
};
ENUM_NAMES(ImageKind, Simple, Sliced, Tiled, Filled)

enum class FillWay : uint8_t { Right, Left, Up, Down, Clockwise, Anticlockwise };
ENUM_NAMES(FillWay, Right, Left, Up, Down, Clockwise, Anticlockwise)

// A sprite, or an even colour without one, over the node's rectangle.
class Image : public Graphic {
public:
    Image() { touchTarget = true; }

    Sprite sprite;
    // Simple shows a sprite that has borders sliced.
    ImageKind kind = ImageKind::Simple;
    float fill = 1;  // 0 to 1
    FillWay fillWay = FillWay::Right;
    float fillStart = 0;      // radial: degrees clockwise from the top
    float fillSweep = 360;    // radial: degrees of a full one
    bool keepsRatio = false;  // stays within the rectangle, smaller in one direction
    bool covers = false;      // keeps its ratio too, but fills the rectangle: what hangs over is cut off
    bool blurred = false;     // for pictures without borders, like backgrounds
    MEMBERS(Image, Graphic, sprite, kind, fill, fillWay, fillStart, fillSweep, keepsRatio, covers, blurred)

    void SetNativeSize();

    void Paint(Painter& painter) override;
    uint64_t Look() const override;
    Vec2 PreferredSize() const override;
};

}  // namespace engine
