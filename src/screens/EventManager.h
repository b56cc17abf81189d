/*
 * Declares a shared exchange for events: listeners register for a type, and SendEvent passes the
 * event to them by its base class.
 */
#pragma once

#include <map>
#include <vector>

#include "app/Singleton.h"

namespace N7::Scene {

struct EventBase {
    virtual ~EventBase() = default;
};

// The listener gets no type, only the event, and has to find out itself which one it is.
struct IEventListener {
    virtual ~IEventListener() = default;
    virtual void DispatchEvent(const EventBase& arg) = 0;
};

// Hands events to those who asked for their type. NONE is no event.
class EventManager : public pemmit::Utils::Singleton<EventManager> {
public:
    enum class EVENT_TYPE { NONE };

    void SendEvent(EVENT_TYPE type, const EventBase& arg);
    void AddListener(EVENT_TYPE type, IEventListener* listener);
    void RemoveListener() { listeners.clear(); }
    void RemoveListener(EVENT_TYPE type);
    void RemoveListener(EVENT_TYPE type, IEventListener* listener);
    static bool InvalidEvent(EVENT_TYPE type) { return type == EVENT_TYPE::NONE; }

private:
    // The pointers are not owned: a listener must be removed before it is destroyed.
    std::map<EVENT_TYPE, std::vector<IEventListener*>> listeners;
};

}  // namespace N7::Scene
