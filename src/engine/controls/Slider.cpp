/*
 * Turns the pointer's place along the knob's parent into a number between two ends and lets knob
 * and bar show it. Pointer down and drag go through Follow to SetValue, which fits the number,
 * moves both nodes by Place and then tells the listeners.
 */
#include "engine/controls/Slider.h"

#include "engine/draw/Canvas.h"

namespace engine {

COMPONENT(Slider)

void Slider::OnCreate() {
    Control::OnCreate();
    value = Fitting(value);
    Place();
}

float Slider::Fitting(float wanted) const {
    if (whole)
        wanted = std::round(wanted);
    return std::max(least, std::min(most, wanted));
}

void Slider::SetValue(float wanted) {
    wanted = Fitting(wanted);
    if (wanted == value)
        return;
    value = wanted;
    Place();
    // A listener may destroy this slider; self is then empty and state is left alone.
    const Ref<Slider> self = this;
    change.Run(WriteText(value));
    if (self)
        state = value;
}

void Slider::SetRange(float newLeast, float newMost) {
    least = newLeast;
    most = newMost;
    SetValue(value);
    // SetValue returns early when the value still fits, yet its share has changed: 5 lies halfway
    // from 0 to 10 but a quarter of the way to 20.
    Place();
}

Stream<float> Slider::Changed() const {
    state = value;
    return state;
}

void Slider::OnPointerDown(const PointerEvent& event) {
    Control::OnPointerDown(event);
    Follow(event);
}

void Slider::OnDrag(const PointerEvent& event) {
    Follow(event);
}

void Slider::Follow(const PointerEvent& event) {
    const Node* const way = knob ? knob->Parent() : node;
    if (!CanInteract() || !way)
        return;
    const Rect area = way->LocalRect();
    // Counts from the lower left corner instead of the pivot.
    const Vec2 point = ScreenToLocal(*way, event.position) - area.min;
    const float length = vertical ? area.size.y : area.size.x;
    if (length > 0)
        SetValue(least + (most - least) * (vertical ? point.y : point.x) / length);
}

void Slider::Place() {
    const float part = most > least ? (value - least) / (most - least) : 0;
    if (knob) {
        Anchoring rect = knob->GetAnchoring();
        rect.anchorMin = rect.anchorMax = vertical ? Vec2{0.5f, part} : Vec2{part, 0.5f};
        rect.at = {};
        knob->SetAnchoring(rect);
    }
    if (bar) {
        Anchoring rect = bar->GetAnchoring();
        rect.anchorMin = {0, 0};
        rect.anchorMax = vertical ? Vec2{1, part} : Vec2{part, 1};
        bar->SetAnchoring(rect);
    }
}

}  // namespace engine
