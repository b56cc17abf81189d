/*
 * Draws the sprite as a polygon of 40 corners on the ellipse inside its rectangle, cutting the
 * picture the same way.
 */
#include "ui/figures/RoundImage.h"

#include <array>
#include <cmath>
#include <numbers>

#include "engine/draw/Painter.h"

COMPONENT(RoundImage)

void RoundImage::Paint(engine::Painter& painter) {
    if (!sprite)
        return;
    std::array<engine::Painter::Corner, 40> corners;
    for (size_t index = 0; index < corners.size(); ++index) {
        const float angle = 2 * std::numbers::pi_v<float> * index / corners.size();
        // Angle 0 gives (1, 0.5), the middle of the right edge.
        const engine::Vec2 share{(1 + std::cos(angle)) / 2, (1 + std::sin(angle)) / 2};
        corners[index] = {painter.rect.min + painter.rect.size * share, {share.x, 1 - share.y}, color};
    }
    painter.Polygon(sprite->picture, corners);
}
