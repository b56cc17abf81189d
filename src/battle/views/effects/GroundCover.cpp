/*
 * Fits particles to the parent's sprite once, at the start; without a sprite or with a flat scale
 * it hides itself.
 */
#include "battle/views/effects/GroundCover.h"

#include "engine/draw/Particles.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Node.h"

using namespace engine;

namespace Battle {

COMPONENT(GroundCover)

namespace {

// Round and slanted shapes don't fill their picture.
float WithoutRim(float length) {
    // A length of 2 loses 0.6, while one of 10 loses no more than 1.4.
    return length - std::min(length * 0.3f, 1.4f);
}

}  // namespace

void GroundCover::OnStart() {
    const Node& ground = *node->Parent();
    const Vec3 stretch = ground.Scale();
    const auto* const seen = ground.Get<SpriteRenderer>();
    if (!seen || stretch.x == 0 || stretch.y == 0)
        return node->SetActive(false);
    // Cancels the parent's stretch, which the area below takes in instead.
    node->SetScale({1 / stretch.x, 1 / stretch.y, 1});
    const Vec2 picture = seen->size;
    const Vec2 area{WithoutRim(picture.x * stretch.x), WithoutRim(picture.y * stretch.y)};
    for (Particles* particles : node->GetAllInChildren<Particles>()) {
        particles->area = area;
        particles->rate *= area.x * area.y;
        particles->Play();
    }
}

}  // namespace Battle
