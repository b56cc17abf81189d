/*
 * Turns each frame's input into calls on a single listener. A press asks the listeners in order
 * and keeps the first that accepts; drags and the release go to it until the next press chooses
 * anew. OnUpdate handles presses and releases before the drag of a held finger, and the steps
 * share touchInfo, so a drag measures its way from the place that the step before left there.
 */
#include "battle/touch/TouchProcess.h"

#include <algorithm>

#include "engine/base/Time.h"
#include "engine/controls/Input.h"
#include "engine/draw/Camera.h"

namespace Battle {

COMPONENT(TouchProcess)

using engine::Camera;
using engine::Input;
using engine::InputEvent;
using engine::Vec2;

Vec2 TouchInfo::WorldPoisition() const {
    const engine::Vec3 point = Camera::Main()->ScreenToWorld(ScreenPosition);
    return {point.x, point.y};
}

Vec2 TouchInfo::ViewPortPoint() const {
    const Vec2 size = Camera::Main()->PixelSize();
    return {ScreenPosition.x / size.x, ScreenPosition.y / size.y};
}

void TouchProcess::RegisterGesture(std::shared_ptr<TouchListener> gesture) {
    // Inserting before the first higher order keeps the list sorted: with orders 0, 1, 2, a new 1
    // becomes the third.
    const auto later = std::find_if(listeners.begin(), listeners.end(),
                                    [&](const auto& other) { return other->Order() > gesture->Order(); });
    listeners.insert(later, std::move(gesture));
}

void TouchProcess::UnregisterGesture(const std::shared_ptr<TouchListener>& gesture) {
    std::erase(listeners, gesture);
}

void TouchProcess::OnUpdate() {
    touchInfo.IsDown = touchInfo.IsUp = touchInfo.IsDrag = false;
    // This also ends a tap so short that it left no trace.
    if (!Input::IsDown() && !Input::WentUp() && ProcessingListener)
        ProcessingListener->OnTouchUp(touchInfo);
    // A quick finger touches, moves and lets go within one frame.
    for (const InputEvent& event : Input::Events()) {
        if (event.kind == InputEvent::Press)
            DoDown(event.point);
        else if (event.kind == InputEvent::Release)
            DoUp(event.point);
    }
    if (Input::IsDown())
        DoDrag(Input::Position());
}

void TouchProcess::DoDown(Vec2 point) {
    touchInfo.IsDown = true;
    touchInfo.DeltaPosition = {};
    touchInfo.ScreenPosition = point;
    const auto taker = std::find_if(listeners.begin(), listeners.end(), [&](const auto& listener) {
        return listener->IsTouchProcess(touchInfo);
    });
    // Null here also ends the calls to the former listener.
    ProcessingListener = taker == listeners.end() ? nullptr : *taker;
    if (!ProcessingListener)
        return;
    trace.clear();
    touchInfo.DeltaTime = 0;
    touchInfo.DragDistance = {};
    ProcessingListener->OnTouchDown(touchInfo);
}

void TouchProcess::DoDrag(Vec2 point) {
    touchInfo.IsDrag = true;
    // Taken before ScreenPosition changes, or it would be zero.
    touchInfo.DeltaPosition = point - touchInfo.ScreenPosition;
    touchInfo.ScreenPosition = point;
    if (!ProcessingListener)
        return;
    trace.push_back({touchInfo.ScreenPosition, engine::Time::delta});
    // Past 20 frames the oldest place goes, so a long slow drag counts only by its recent way.
    if (trace.size() > TRACE_QUE_COUNT)
        trace.pop_front();
    touchInfo.DeltaTime = 0;
    for (const Trace& frame : trace)
        touchInfo.DeltaTime += frame.time;
    touchInfo.DragDistance = trace.back().position - trace.front().position;
    ProcessingListener->OnDrag(touchInfo);
}

void TouchProcess::DoUp(Vec2 point) {
    // A last move that no drag has told yet still joins the trace: with its first place at x 100,
    // a release at 210 makes 110 pixels and thus a flick.
    if (point != touchInfo.ScreenPosition)
        DoDrag(point);
    touchInfo.IsUp = true;
    if (!ProcessingListener || trace.empty())
        return;
    if (touchInfo.DragDistance.Length() >= FlickDistance)
        ProcessingListener->OnFlick(touchInfo, touchInfo.DragDistance);
    else
        ProcessingListener->OnTouchUpWithoutFlick(touchInfo);
    ProcessingListener->OnTouchUp(touchInfo);
}

}  // namespace Battle
