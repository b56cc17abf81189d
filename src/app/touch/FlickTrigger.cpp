/*
 * Recognises a flick by how soon a drag ends and how far it went. OnBeginDrag sets the latest
 * moment for the end; OnEndDrag checks it and sends the direction to the subscribers.
 */
#include "app/touch/FlickTrigger.h"

#include <cmath>

#include "engine/base/Time.h"
#include "engine/scene/Node.h"

COMPONENT(ObservableFlickTrigger)

bool ObservableFlickTrigger::ContainsFlick(FlickType from, FlickType contains) {
    const auto wanted = static_cast<uint8_t>(contains);
    // Comparing with the wanted bits demands all of them: UPLEFT contains UP, but UP does not
    // contain UPLEFT.
    return (static_cast<uint8_t>(from) & wanted) == wanted;
}

void ObservableFlickTrigger::OnBeginDrag(const engine::PointerEvent&) {
    startTime = engine::Time::real + DragTresholdTime;
}

void ObservableFlickTrigger::OnEndDrag(const engine::PointerEvent& event) {
    if (engine::Time::real > startTime)
        return;
    const engine::Vec2 way = event.Way();
    // Each axis is judged alone and the results are joined: 30 across and 4 up is RIGHT, -15
    // across and 12 up is UPLEFT.
    const auto direction = [this](float distance, FlickType back, FlickType forth) {
        if (std::abs(distance) < FlickMagnitudeTreshold)
            return 0;
        return static_cast<int>(distance < 0 ? back : forth);
    };
    const auto flick = static_cast<FlickType>(direction(way.x, FlickType::LEFT, FlickType::RIGHT) |
                                              direction(way.y, FlickType::DOWN, FlickType::UP));
    if (flick != FlickType::NONE)
        onFlick.Send(flick);
}

engine::Stream<FlickType> OnFlickAsObservable(engine::Node* target) {
    if (!target)
        return engine::Stream<FlickType>::Empty();
    return target->GetOrAdd<ObservableFlickTrigger>().OnFlickAsObservable();
}
