/*
 * Small components that time, scale or move the node they sit on.
 */
#include "battle/views/effects/EffectLifetime.h"

#include "battle/views/effects/Effects.h"
#include "engine/base/Time.h"
#include "engine/motion/Tween.h"
#include "engine/scene/World.h"

namespace Battle {

COMPONENT(EffectDestroyer)
COMPONENT(EffectDestroyer2)
COMPONENT(EffectScaler)
COMPONENT(LevelUpEffect)

void EffectDestroyer::OnUpdate() {
    timer += engine::Time::delta;
    if (deathTimer <= timer)
        engine::Destroy(node);
}

void EffectDestroyer2::Destroy() {
    Effects::StopParticles(*node);
    engine::Destroy(node, deathTimer);
}

void EffectScaler::OnStart() {
    // Multiplies the template's own scale, so Initialize must come before the start.
    node->SetScale(node->Scale() * scaleFactor);
}

void LevelUpEffect::OnStart() {
    // The climb takes 3 seconds, but with the constructor's deathTimer of 1 the node ends before
    // it is complete.
    engine::MoveTo(node, node->WorldPosition().XY() + engine::Vec2{0, 2}, 3);
}

}  // namespace Battle
