#pragma once

#include "engine/controls/EventSystem.h"
#include "engine/scene/Action.h"
#include "engine/scene/Streams.h"

namespace engine {

// All drags of a node, for whoever wants to hear of them.
class DragCatcher : public Component, public IBeginDrag, public IDrag, public IEndDrag {
public:
    MEMBERS(DragCatcher, Component)

    Stream<PointerEvent> Began() const { return began; }
    Stream<PointerEvent> Dragged() const { return dragged; }
    Stream<PointerEvent> Ended() const { return ended; }

    void OnBeginDrag(const PointerEvent& event) override { began.Send(event); }
    void OnDrag(const PointerEvent& event) override { dragged.Send(event); }
    void OnEndDrag(const PointerEvent& event) override { ended.Send(event); }

private:
    Subject<PointerEvent> began, dragged, ended;
};

// Hears of every touch on the screen while it is active, whatever lies there. Whether the touch goes on to
// what lies behind is a matter of the picture on its node.
class TapCatcher : public Component {
public:
    Action tap;
    MEMBERS(TapCatcher, Component, tap)

    Stream<> Tapped() const { return tapped; }

    void OnUpdate() override;

private:
    Subject<> tapped;
};

}  // namespace engine
