#pragma once

#include "battle/views/IPlayerPairView.h"
#include "engine/scene/Component.h"

namespace Battle {

// Shows nothing, and lets the sparks take their time.
class PlainPlayerPairView : public engine::Component, public IPlayerPairView {
public:
    static constexpr float SecondsPerUnit = 0.1f;

    void SetUp(PlayerPair&) override {}
    void ViewDropExpPoint(float point, std::function<void()> arrived) override;
};

class PlainMoveTargetView : public engine::Component, public IMoveTargetView {};

class PlainCharaFocusView : public engine::Component, public ICharaFocusView {};

}  // namespace Battle
