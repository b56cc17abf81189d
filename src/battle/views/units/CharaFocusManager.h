#pragma once

#include "battle/views/IPlayerPairView.h"
#include "battle/views/widgets/AttributeColors.h"
#include "engine/scene/Node.h"

namespace Battle {

// The rings below a pair, in the colour of its attribute. They turn faster while the player holds it.
class CharaFocusManager : public AttributeColors, public ICharaFocusView {
public:
    engine::Ref<engine::Node> outerFocus, innerFocus, emittingFocus;
    // Degrees a second: 1 is the outer ring, 2 the inner one.
    float defaultRotationVelocity1 = 0, defaultRotationVelocity2 = 0;
    float hiSpeedRotationVelocity1 = 0, hiSpeedRotationVelocity2 = 0;
    MEMBERS(CharaFocusManager, AttributeColors, outerFocus, innerFocus, emittingFocus,
            defaultRotationVelocity1, defaultRotationVelocity2, hiSpeedRotationVelocity1,
            hiSpeedRotationVelocity2)

    void Initialize(AttributeType attributeType) override;
    void OnFocus() override { Focus(true); }
    void OnBlur() override { Focus(false); }

    void OnUpdate() override;

private:
    void Focus(bool on);

    bool focuses = false;
};

}  // namespace Battle
