/*
 * Moves a half-sized window over the picture.
 */
#include "battle/views/effects/FlowerMovement.h"

#include "engine/base/Time.h"

namespace Battle {

COMPONENT(FlowerMovement)

void FlowerMovement::OnUpdate() {
    drift -= directionVector * (speed * engine::Time::delta);
    // Wraps both ways: -0.2 becomes 0.8, so the window stays inside the picture.
    drift -= {std::floor(drift.x), std::floor(drift.y)};
    image->partSize = {0.5f, 0.5f};
    image->partAt = drift * 0.5f;
}

}  // namespace Battle
