#pragma once

#include "engine/controls/Control.h"
#include "engine/scene/Action.h"
#include "engine/scene/Streams.h"

namespace engine {

// A value between two ends, set by touching or dragging along the way. The way is the parent of the knob.
class Slider : public Control, public IDrag {
public:
    float least = 0, most = 1;
    bool whole = false;     // whole numbers only
    bool vertical = false;  // least below
    Ref<Node> knob;
    Ref<Node> bar;  // reaches from the least end to the value
    Action change;  // gets the value
    MEMBERS(Slider, Control, value, least, most, whole, vertical, knob, bar, change)
    ACTIONS(SetValue)

    float Get() const { return value; }
    // Into the range, rounded if need be; tells everybody when it changes.
    void SetValue(float wanted);
    void SetRange(float newLeast, float newMost);
    // The present value at once, then each change.
    Stream<float> Changed() const;

    void OnCreate() override;
    void OnPointerDown(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;

private:
    float Fitting(float wanted) const;
    void Follow(const PointerEvent& event);
    void Place();

    float value = 0;
    mutable Value<float> state;
};

}  // namespace engine
