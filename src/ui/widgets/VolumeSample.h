#pragma once

#include "engine/controls/Pointer.h"
#include "engine/scene/Component.h"

// Stands on a volume slider: whoever lets go of it hears how loud that would be.
class VolumeSample : public engine::Component, public engine::IPointerUp {
public:
    MEMBERS(VolumeSample, Component)

    void OnPointerUp(const engine::PointerEvent& event) override;
};
