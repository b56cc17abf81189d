#pragma once

#include "engine/controls/EventSystem.h"
#include "engine/scene/Action.h"
#include "engine/scene/Streams.h"

namespace engine {

// The finger rests on the node. It fires while the finger is still down; the end of that touch is no click.
class LongPress : public Component, public IPointerDown, public IPointerUp {
public:
    float seconds = 1;  // of real time
    Action press;
    MEMBERS(LongPress, Component, seconds, press)

    Stream<> Pressed() const { return pressed; }

    void OnUpdate() override;
    void OnDisable() override { due = 0; }
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent&) override { due = 0; }

private:
    double due = 0;  // 0: no finger is waited for
    Subject<> pressed;
};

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

// A quick drag. Tells the direction: -1, 0 or 1 for each axis, never both 0.
class Flick : public Component, public IBeginDrag, public IDrag, public IEndDrag {
public:
    float seconds = 0.5f;  // slower drags don't count
    float least = 40;      // canvas units along an axis that make it count
    Action flick;          // gets the direction
    MEMBERS(Flick, Component, seconds, least, flick)

    Stream<Vec2> Flicked() const { return flicked; }

    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent&) override {}
    void OnEndDrag(const PointerEvent& event) override;

private:
    double until = 0;
    Subject<Vec2> flicked;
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
