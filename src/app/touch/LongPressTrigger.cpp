#include "app/touch/LongPressTrigger.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/controls/EventSystem.h"

COMPONENT(ObservableLongPointerDownTrigger)

namespace {
constexpr float DragDistance = 10;  // canvas units
}

void ObservableLongPointerDownTrigger::OnPointerDown(const engine::PointerEvent&) {
    dragged = told = false;
    raiseTime = engine::Time::real + IntervalSecond;
}

void ObservableLongPointerDownTrigger::OnUpdate() {
    if (!raiseTime || *raiseTime > engine::Time::real)
        return;
    raiseTime.reset();
    told = true;
    onLongPointerDown.Send(true);
}

void ObservableLongPointerDownTrigger::OnPointerClick(const engine::PointerEvent&) {
    const bool isDue = raiseTime && *raiseTime <= engine::Time::real;
    if (dragged || told || isDue)
        return;
    engine::LogDebug("click");
    raiseTime.reset();
    onLongPointerDown.Send(false);
}

void ObservableLongPointerDownTrigger::OnBeginDrag(const engine::PointerEvent& event) {
    start = event.position;
    if (!told)
        OnPointerDown(event);
    scroller = engine::HandlerAbove<engine::IDrag>(node->Parent());
    pages = nullptr;
    if (scroller && !scroller->Get<IPageScroll>())
        for (engine::Node* child : scroller->Children())
            if (!pages && child->IsActive() && child->Get<IPageScroll>())
                pages = child;
    HandOn(&engine::IBeginDrag::OnBeginDrag, event);
}

void ObservableLongPointerDownTrigger::OnDrag(const engine::PointerEvent& event) {
    if (!dragged && IsStillNear(event))
        return;
    dragged = true;
    raiseTime.reset();
    HandOn(&engine::IDrag::OnDrag, event);
}

void ObservableLongPointerDownTrigger::OnEndDrag(const engine::PointerEvent& event) {
    if (!dragged)
        OnUpdate();
    raiseTime.reset();
    HandOn(&engine::IEndDrag::OnEndDrag, event);
}

bool ObservableLongPointerDownTrigger::IsStillNear(const engine::PointerEvent& event) const {
    return (event.position - start).Length() < DragDistance * event.unit;
}

template <class Handler>
void ObservableLongPointerDownTrigger::HandOn(void (Handler::*method)(const engine::PointerEvent&),
                                              const engine::PointerEvent& event) {
    engine::Tell(scroller.get(), method, event);
    engine::Tell(pages.get(), method, event);
}

engine::Stream<bool> OnLongPointerDownAsObservable(engine::Node* target) {
    if (!target)
        return engine::Stream<bool>::Empty();
    return target->GetOrAdd<ObservableLongPointerDownTrigger>().OnLongPointerDownAsObservable();
}
