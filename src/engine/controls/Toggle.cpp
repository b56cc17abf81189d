/*
 * Keeps a state of on or off in step with its mark and its listeners, and sees to it that a group
 * has one choice. Clicks and scripts come in through SetOn, which applies the group's rule and
 * switches the others off; Become then makes the change without asking the group.
 */
#include "engine/controls/Toggle.h"

namespace engine {

COMPONENT(ToggleGroup)
COMPONENT(Toggle)

std::vector<Toggle*> ToggleGroup::Toggles() const {
    std::vector<Toggle*> living;
    for (const auto& toggle : toggles)
        if (toggle)
            living.push_back(toggle.get());
    return living;
}

Toggle* ToggleGroup::Chosen() const {
    for (Toggle* toggle : Toggles())
        if (toggle->IsOn())
            return toggle;
    return nullptr;
}

void ToggleGroup::AllOff() {
    // Goes over a copy, since listeners run by Become may change the group's list.
    for (const auto& toggle : std::vector<Ref<Toggle>>(toggles))
        if (toggle)
            toggle->Become(false);
}

void Toggle::OnCreate() {
    Control::OnCreate();
    Join();
    if (mark)
        mark->SetActive(on);
}

void Toggle::OnDestroy() {
    // Takes this toggle out of the group's list; with no new group, Join does nothing.
    SetGroup(nullptr);
}

void Toggle::SetGroup(ToggleGroup* wanted) {
    if (group)
        std::erase(group->toggles, Ref<Toggle>(this));
    group = wanted;
    Join();
}

void Toggle::Join() {
    if (!group)
        return;
    const auto others = group->Toggles();
    // OnCreate and SetGroup both come here, so a toggle may be listed already.
    if (std::find(others.begin(), others.end(), this) == others.end())
        group->toggles.push_back(this);
    if (on)
        for (Toggle* other : others)
            if (other != this)
                other->Become(false);
}

void Toggle::SetOn(bool wanted) {
    if (wanted == on)
        return;
    // Only requests through SetOn are held back here; AllOff calls Become and gets past.
    if (!wanted && group && !group->allowsNone && group->Chosen() == this)
        return;
    // The one that was on goes first, so that listeners never see two.
    if (wanted && group)
        for (const auto& other : std::vector<Ref<Toggle>>(group->toggles))
            if (other && other != this)
                other->Become(false);
    Become(wanted);
}

void Toggle::Become(bool wanted) {
    if (wanted == on)
        return;
    on = wanted;
    if (mark)
        mark->SetActive(on);
    const Ref<Toggle> self = this;
    change.Run(on ? "true" : "false");
    if (self)
        state = on;
}

Stream<bool> Toggle::Changed() const {
    state = on;
    return state;
}

void Toggle::OnPointerClick(const PointerEvent& event) {
    if (event.dragging || !CanInteract())
        return;
    PlaySound();
    Flip();
}

Sprite Toggle::PictureOf(const Sprite& given) const {
    const Sprite lit = on ? VariantOf(given, "_on") : Sprite();
    return lit ? lit : given;
}

}  // namespace engine
