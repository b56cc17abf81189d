#pragma once

#include "battle/views/IPlayerPairView.h"
#include "engine/scene/Component.h"

namespace Battle {

// Shows nothing itself: its sparks fly as all drops do.
class PlainPlayerPairView : public engine::Component, public IPlayerPairView {
public:
    void SetUp(PlayerPair& pair) override;
    void ViewDropExpPoint(float point, std::function<void()> arrived) override;

private:
    engine::Ref<PlayerPair> owner;
};

class PlainMoveTargetView : public engine::Component, public IMoveTargetView {};

class PlainCharaFocusView : public engine::Component, public ICharaFocusView {};

}  // namespace Battle
