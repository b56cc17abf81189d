#pragma once

#include "engine/draw/Graphic.h"

namespace Battle {

// Lets the graphic of its node pulse: slowly, or fast and with a warning sound while enemies are near the
// tree.
class DangerZoneController : public engine::Component {
public:
    engine::Color startColor, targetColor{0.5f, 0.5f, 0.5f, 1};
    float standardDuration = 1.5f, warningDuration = 0.3f;  // from one colour to the other
    MEMBERS(DangerZoneController, Component, startColor, targetColor, standardDuration, warningDuration)

    void OnEnemyEnter();
    void OnEnemyExit() { warns = false; }

    void OnUpdate() override;

private:
    float blinkValue = 0;
    bool warns = false;
    bool warningSound = false;  // is heard now
};

}  // namespace Battle
