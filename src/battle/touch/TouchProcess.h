#pragma once

#include <deque>
#include <memory>
#include <vector>

#include "battle/touch/TouchListener.h"
#include "engine/scene/Component.h"

namespace Battle {

// Follows the finger, whatever controls lie under it, and tells each touch to the first listener that wants
// it.
class TouchProcess : public engine::Component {
public:
    static constexpr size_t TRACE_QUE_COUNT = 20;
    static constexpr float FlickDistance = 100;  // pixels within the trace

    void RegisterGesture(std::shared_ptr<TouchListener> gesture);  // behind those of the same order
    void UnregisterGesture(const std::shared_ptr<TouchListener>& gesture);

    void OnUpdate() override;
    MEMBERS(TouchProcess, Component)

private:
    struct Trace {
        engine::Vec2 position;
        float time;
    };

    void DoDown(engine::Vec2 point);
    void DoDrag(engine::Vec2 point);
    void DoUp(engine::Vec2 point);

    std::vector<std::shared_ptr<TouchListener>> listeners;
    std::shared_ptr<TouchListener> ProcessingListener;
    TouchInfo touchInfo;
    std::deque<Trace> trace;  // the oldest first
};

}  // namespace Battle
