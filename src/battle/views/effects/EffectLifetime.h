#pragma once

#include "engine/scene/Component.h"

namespace Battle {

// Ends its node after a time.
class EffectDestroyer : public engine::Component {
public:
    float deathTimer = 2;
    MEMBERS(EffectDestroyer, Component, deathTimer)

    void SetDuration(float seconds) { deathTimer = seconds; }

    void OnUpdate() override;

private:
    float timer = 0;
};

// Ends its node when told to, gently: particles in the air get `deathTimer` seconds to fade.
class EffectDestroyer2 : public engine::Component {
public:
    float deathTimer = 2;
    MEMBERS(EffectDestroyer2, Component, deathTimer)

    void Destroy();
};

// Makes an effect larger or smaller than its template when it starts.
class EffectScaler : public engine::Component {
public:
    float scaleFactor = 1;
    MEMBERS(EffectScaler, Component, scaleFactor)

    void Initialize(float factor) { scaleFactor = factor; }

    void OnStart() override;
};

// Rises from where it was put, and ends on the way.
class LevelUpEffect : public EffectDestroyer {
public:
    LevelUpEffect() { deathTimer = 1; }
    MEMBERS(LevelUpEffect, EffectDestroyer)

    void OnStart() override;
};

}  // namespace Battle
