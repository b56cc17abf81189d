#include "engine/controls/Control.h"

#include "engine/base/Time.h"
#include "engine/controls/Input.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/CanvasGroup.h"

namespace engine {

Sprite VariantOf(const Sprite& sprite, std::string_view ending) {
    return sprite ? Sprite::Find(sprite->name + std::string(ending)) : Sprite();
}

bool Control::CanInteract() const {
    return interactable && IsEnabled() && CanvasGroup::IsInteractable(*node);
}

void Control::PlaySound() const {
    if (playCue && !sound.empty())
        playCue(sound);
}

void Control::OnCreate() {
    if (!image)
        image = node->Get<Image>();
    if (!image)
        return;
    shown = image->sprite;
    shownColor = image->color;
    if (!std::exchange(known, true)) {
        given = shown;
        givenColor = shownColor;
    }
    Show();
}

void Control::OnLateUpdate() {
    if (spends)
        Watch();
    Show();
}

void Control::OnDisable() {
    pressed = isMeant = waits = false;
    isNew = true;
    Sink(false);
}

void Control::OnPointerDown(const PointerEvent&) {
    if (!CanInteract())
        return;
    pressed = true;
    Sink(true);
}

void Control::OnPointerUp(const PointerEvent&) {
    pressed = false;
    Sink(false);
}

// Where the finger is, or was last.
bool Control::IsBelowFinger() const {
    constexpr Vec2 reach = Vec2{1, 1} * EventSystem::samePlace;
    const Rect area = node->LocalRect();
    return Rect{area.min - reach, area.size + reach * 2}.Contains(
        ScreenToLocal(*node, Input::PressPosition()));
}

// Whether a tap there would reach it.
bool Control::IsInSight() const {
    const Rect area = node->LocalRect();
    const Vec2 finger = Input::PressPosition();
    const bool isHit = area.Contains(ScreenToLocal(*node, finger));
    return EventSystem::ControlAt(isHit ? finger : LocalToScreen(*node, area.Center())) == node;
}

void Control::Watch() {
    constexpr double aCalmMoment = 1, longest = 3;
    const bool wasNew = std::exchange(isNew, false);
    if (!IsBelowFinger()) {
        isMeant = waits = false;
        return;
    }
    if (Input::WentDown() && !waits && !wasNew)
        isMeant = IsInSight();
    if (isMeant)
        return;
    if (!waits || !IsInSight())
        up = calm = Time::real;
    else if (Input::WentDown())
        calm = Time::real;
    waits = Time::real - calm < aCalmMoment && Time::real - up < longest;
    isMeant = !waits;
}

void Control::Show() {
    if (!image)
        return;
    // Whoever changed the picture, or only its alpha in a fade, meant the control at rest.
    if (image->sprite != shown)
        given = image->sprite;
    for (float Color::*part : {&Color::r, &Color::g, &Color::b, &Color::a})
        if (image->color.*part != shownColor.*part)
            givenColor.*part = image->color.*part;
    const bool able = CanInteract() && !waits;
    shown = PictureOf(given);
    shownColor = givenColor;
    if (!able || pressed) {
        if (const Sprite variant = VariantOf(shown, able ? "_pressed" : "_disabled"))
            shown = variant;
        else
            shownColor = givenColor * (able ? pressedTint : disabledTint);
    }
    image->sprite = shown;
    image->color = shownColor;
}

void Control::Sink(bool down) {
    if (down == !sunk.empty() || sink == 0)
        return;
    const Vec3 way{0, down ? -sink : sink};
    if (down)
        sunk.assign(node->Children().begin(), node->Children().end());
    for (const auto& child : sunk)
        if (child)
            child->SetPosition(child->Position() + way);
    if (!down)
        sunk.clear();
}

}  // namespace engine
