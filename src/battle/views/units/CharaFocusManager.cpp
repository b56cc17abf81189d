/*
 * Colours three rings and turns two of them at each update. Focus keeps a flag from which OnUpdate
 * picks the speeds, and gives the same flag to the animator.
 */
#include "battle/views/units/CharaFocusManager.h"

#include "engine/base/Time.h"
#include "engine/motion/Animator.h"

namespace Battle {

COMPONENT(CharaFocusManager)

namespace {

void Turn(engine::Node& ring, float degreesPerSecond) {
    // Scaling by the frame time makes the speed independent of the frame rate, and fmod keeps the
    // angle small: 350 + 20 becomes 10.
    ring.SetRotation({0, 0, std::fmod(ring.Rotation().z + degreesPerSecond * engine::Time::delta, 360.0f)});
}

}  // namespace

void CharaFocusManager::Initialize(AttributeType attributeType) {
    for (const auto& ring : {outerFocus, innerFocus, emittingFocus})
        ring->Get<engine::Graphic>()->color = ColorOf(attributeType);
}

void CharaFocusManager::Focus(bool on) {
    focuses = on;
    node->Get<engine::Animator>()->SetBool("focuses", on);
}

void CharaFocusManager::OnUpdate() {
    Turn(*outerFocus, focuses ? hiSpeedRotationVelocity1 : defaultRotationVelocity1);
    Turn(*innerFocus, focuses ? hiSpeedRotationVelocity2 : defaultRotationVelocity2);
}

}  // namespace Battle
