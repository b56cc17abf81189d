/*
 * Keeps a control's picture in step with its state and holds back taps that came too early. Each
 * late update Watch notes, for controls that spend, when they came in sight and which tap came
 * before; Show then derives the look from the one at rest. The pointer events only set `pressed`
 * and move the children.
 */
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
    // Taking over the present look first keeps Show from mistaking it for a change from outside.
    shown = image->sprite;
    shownColor = image->color;
    // A copy arrives with `known` set and keeps the look at rest that it was given, even if its
    // picture is the pressed one.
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
    // The next time it is enabled counts as coming up anew. The children rise here, since no
    // pointer-up need follow.
    pressed = inSight = false;
    before.reset();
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

// Whether the last tap would reach it, or one on its middle.
bool Control::IsInSight() const {
    const Vec2 tap = Input::PressPosition();
    return EventSystem::ControlAt(Covers(tap) ? tap : LocalToScreen(*node, node->LocalRect().Center())) ==
           node;
}

bool Control::Covers(Vec2 point) const {
    return node->LocalRect().Contains(ScreenToLocal(*node, point));
}

// Out of sight it looks on each call, in sight only at a new press. `inSight` is set only together
// with `before`, so `before` can be read below.
void Control::Watch() {
    if (inSight && !Input::WentDown())
        return;
    const bool wasInSight = std::exchange(inSight, IsInSight());
    const Tap tap{Input::PressTime(), Input::PressPosition()};
    if (!wasInSight || !inSight) {
        before = tap;
        up = Time::real;
    } else if (EventSystem::IsSamePlace(tap.point, before->point) && Waits(tap.point)) {
        // Only the time moves on; place and `up` stay, so tapping on can't hold it back for longer
        // than `longest`.
        before->time = tap.time;
    }
}

bool Control::Waits(Vec2 point) const {
    constexpr double aCalmMoment = 1, longest = 3;
    if (!spends || !IsActive())
        return false;
    if (!before)
        return true;
    // Up at 10 and tapped in the same place at 10.5 and 11.2, it is calm there at 12.2; if the
    // taps go on, it gives in at 13.
    const double since = Time::real - before->time, shown = Time::real - up;
    const bool isCalm = std::min(since, shown) >= aCalmMoment;
    return shown < longest &&
           (since < EventSystem::aQuickPair || (!isCalm && EventSystem::IsSamePlace(point, before->point)));
}

void Control::Show() {
    if (!image)
        return;
    // Whoever changed the picture, or only its alpha in a fade, meant the control at rest.
    if (image->sprite != shown)
        given = image->sprite;
    // Each channel by itself: a fade that writes alpha 0.3 over a tinted colour changes only the
    // alpha at rest, and the tint does not get into the red.
    for (float Color::*part : {&Color::r, &Color::g, &Color::b, &Color::a})
        if (image->color.*part != shownColor.*part)
            givenColor.*part = image->color.*part;
    // Looks disabled only while the noted tap lies on it; a tap elsewhere changes nothing to see.
    const bool waits = before && Covers(before->point) && Waits(before->point);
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
    // `sunk` holds the children while they are down, so a second press does not lower them twice.
    if (down == !sunk.empty() || sink == 0)
        return;
    const Vec3 way{0, down ? -sink : sink};
    // Remembers who went down: children added during the press are not raised, and destroyed ones
    // are skipped.
    if (down)
        sunk.assign(node->Children().begin(), node->Children().end());
    for (const auto& child : sunk)
        if (child)
            child->SetPosition(child->Position() + way);
    if (!down)
        sunk.clear();
}

}  // namespace engine
