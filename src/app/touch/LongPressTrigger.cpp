/*
 * Tells long press, tap and drag apart by one due time. OnPointerDown sets it, OnUpdate sends true
 * once it has passed, and OnPointerClick sends false when the finger left earlier. A drag clears
 * it and is handed on to the scroll view and pages that were found when the drag began.
 */
#include "app/touch/LongPressTrigger.h"

#include "app/touch/FlickTrigger.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/controls/EventSystem.h"

COMPONENT(ObservableLongPointerDownTrigger)

namespace {

// Flick triggers hear of drags too, but move nothing.
engine::Node* ScrollerAbove(const engine::Node& item) {
    // The search starts at the parent, since this trigger takes drags itself and would be found
    // first.
    for (engine::Node* above = item.Parent(); above; above = above->Parent())
        for (engine::Component* component : above->Components())
            if (component->IsActive() && dynamic_cast<engine::IDrag*>(component) &&
                !dynamic_cast<ObservableFlickTrigger*>(component))
                return above;
    return nullptr;
}

}  // namespace

void ObservableLongPointerDownTrigger::OnPointerDown(const engine::PointerEvent&) {
    dragged = false;
    raiseTime = engine::Time::real + IntervalSecond;
}

// A finger that has slipped off the edge presses no longer.
void ObservableLongPointerDownTrigger::OnPointerUp(const engine::PointerEvent&) {
    // A press that is already due stays set, so the next OnUpdate still tells it although the
    // finger has left.
    if (raiseTime && *raiseTime > engine::Time::real)
        raiseTime.reset();
}

void ObservableLongPointerDownTrigger::OnUpdate() {
    if (!raiseTime || *raiseTime > engine::Time::real)
        return;
    raiseTime.reset();
    // The release is still to come, and with raiseTime empty OnPointerClick could not tell it from
    // a tap.
    if (engine::EventSystem* system = engine::EventSystem::Current())
        system->ForgetClick();
    onLongPointerDown.Send(true);
}

void ObservableLongPointerDownTrigger::OnPointerClick(const engine::PointerEvent&) {
    // Due but not yet told: raiseTime is left alone here, so that OnUpdate sends true and no tap
    // is sent first.
    const bool isDue = raiseTime && *raiseTime <= engine::Time::real;
    if (dragged || isDue)
        return;
    engine::LogDebug("click");
    raiseTime.reset();
    onLongPointerDown.Send(false);
}

// A drag begins only when the finger has moved further than it may tremble.
void ObservableLongPointerDownTrigger::OnBeginDrag(const engine::PointerEvent& event) {
    // This holds until the next press, so a click that follows the drag is not taken for a tap.
    dragged = true;
    raiseTime.reset();
    scroller = ScrollerAbove(*node);
    pages = nullptr;
    // Pages on the scroller's own node hear the drag through it; only pages on a direct child need
    // telling separately, and the first active one is taken.
    if (scroller && !scroller->Get<IPageScroll>())
        for (engine::Node* child : scroller->Children())
            if (!pages && child->IsActive() && child->Get<IPageScroll>())
                pages = child;
    HandOn(&engine::IBeginDrag::OnBeginDrag, event);
}

void ObservableLongPointerDownTrigger::OnDrag(const engine::PointerEvent& event) {
    HandOn(&engine::IDrag::OnDrag, event);
}

void ObservableLongPointerDownTrigger::OnEndDrag(const engine::PointerEvent& event) {
    HandOn(&engine::IEndDrag::OnEndDrag, event);
}

template <class Handler>
void ObservableLongPointerDownTrigger::HandOn(void (Handler::*method)(const engine::PointerEvent&),
                                              const engine::PointerEvent& event) {
    // Either may be null, when the drag began with no scroll view above or no pages in it.
    engine::Tell(scroller.get(), method, event);
    engine::Tell(pages.get(), method, event);
}

engine::Stream<bool> OnLongPointerDownAsObservable(engine::Node* target) {
    if (!target)
        return engine::Stream<bool>::Empty();
    return target->GetOrAdd<ObservableLongPointerDownTrigger>().OnLongPointerDownAsObservable();
}
