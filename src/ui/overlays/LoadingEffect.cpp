/*
 * Moves ten petals in shares of the node's rectangle and paints each as one quad from the atlas.
 * OnStart scatters them, OnUpdate lets them fall by real time and sends those at the bottom back
 * above the top, and Paint turns shares into places and cuts off what sticks out.
 */
#include "ui/overlays/LoadingEffect.h"

#include <random>

#include "engine/base/Time.h"
#include "engine/draw/Painter.h"
#include "engine/scene/Node.h"
#include "engine/scene/World.h"

using engine::Rect;
using engine::Vec2;

namespace {

constexpr float fallingSpeed = 0.3f;
// Petals are at most half as long as the shorter side, so half of one covers at most 0.25 of the
// height, and at 1.3 it starts out of sight.
constexpr float newPetalHeight = 1.3f;

// Not the game's own source of chance: waiting must not change what happens next.
engine::Global<std::minstd_rand> chance;

float Draw(float from, float to) {
    return std::uniform_real_distribution<float>(from, to)(*chance);
}

int DrawWhole(int from, int end) {
    // The end is excluded: 0 and 3 give 0, 1 or 2. An empty range gives its start.
    return std::uniform_int_distribution<int>(from, std::max(from, end - 1))(*chance);
}

}  // namespace

COMPONENT(LoadingEffect)

void LoadingEffect::OnStart() {
    for (Petal& petal : petals)
        petal = {{Draw(0, 1), Draw(0, 1)},
                 {Draw(-0.3f, 0.3f), Draw(0.5f, 1)},
                 DrawWhole(0, 2) == 1,
                 DrawWhole(startAtlasId, endAtlasId)};
}

void LoadingEffect::OnUpdate() {
    for (Petal& petal : petals) {
        // The speed upwards is drawn from 0.5 to 1, so a petal falls 0.15 to 0.3 of the height in
        // a second.
        petal.at -= petal.speed * (engine::Time::realDelta * fallingSpeed);
        if (petal.at.y <= 0)
            petal.at = {Draw(0, 1), newPetalHeight};
    }
}

void LoadingEffect::Paint(engine::Painter& painter) {
    if (!atlas)
        return;
    const Rect whole = painter.rect;
    const int columns = std::max(1, static_cast<int>(textureAtlasSize.x));
    const Vec2 cell{1 / textureAtlasSize.x, 1 / textureAtlasSize.y};
    // On buttons they are smaller.
    const float length = std::min(relativeSize, std::min(whole.size.x, whole.size.y) * 0.5f);
    for (const Petal& petal : petals) {
        const Vec2 size{length, length};
        const Vec2 from = whole.min + petal.at * whole.size - size * 0.5f;
        // Only what lies inside: a list has other things around it.
        const Vec2 low{std::max(from.x, whole.min.x), std::max(from.y, whole.min.y)};
        const Vec2 high{std::min(from.x + size.x, whole.min.x + whole.size.x),
                        std::min(from.y + size.y, whole.min.y + whole.size.y)};
        if (low.x >= high.x || low.y >= high.y)
            continue;
        // Cells are counted row by row: with 4 columns, cell 5 lies in column 1 of row 1.
        const Vec2 corner =
            cell * Vec2(static_cast<float>(petal.cell % columns), static_cast<float>(petal.cell / columns));
        Vec2 part = (low - from) / length;
        Vec2 partSize = (high - low) / length;
        // Places count from below, the atlas from above. If the lower half is cut off, part.y is
        // 0.5 and becomes 0, the upper half of the cell.
        part.y = 1 - part.y - partSize.y;
        if (petal.mirrored) {
            // Mirrored petals are read from right to left: with the left quarter cut off, the
            // picture runs from 0.75 down to 0.
            part.x = 1 - part.x;
            partSize.x = -partSize.x;
        }
        painter.Quad(atlas->picture, {low, high - low}, color, {corner + part * cell, partSize * cell});
    }
}
