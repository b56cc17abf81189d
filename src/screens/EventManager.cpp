/*
 * Keeps one list of listeners for each event type and calls them in the order in which they were
 * added. Types that InvalidEvent refuses are ignored throughout.
 */
#include "screens/EventManager.h"

#include <algorithm>

namespace N7::Scene {

void EventManager::SendEvent(EVENT_TYPE type, const EventBase& arg) {
    if (InvalidEvent(type))
        return;
    // A copy, so that listeners may come and go while they are called; such changes count from the
    // next event.
    const auto all = listeners[type];
    for (IEventListener* listener : all)
        listener->DispatchEvent(arg);
}

void EventManager::AddListener(EVENT_TYPE type, IEventListener* listener) {
    if (InvalidEvent(type))
        return;
    auto& own = listeners[type];
    // Adding the same listener twice still brings it each event once.
    if (std::find(own.begin(), own.end(), listener) == own.end())
        own.push_back(listener);
}

void EventManager::RemoveListener(EVENT_TYPE type) {
    if (!InvalidEvent(type))
        listeners[type].clear();
}

void EventManager::RemoveListener(EVENT_TYPE type, IEventListener* listener) {
    if (!InvalidEvent(type))
        std::erase(listeners[type], listener);
}

}  // namespace N7::Scene
