#pragma once

#include "engine/base/Math.h"

namespace engine {

// What a finger does, as handlers get it.
struct PointerEvent {
    Vec2 position;          // screen pixels
    Vec2 pressed;           // where the touch began
    Vec2 moved;             // since the handler's last event of this drag
    Vec2 notches;           // of a wheel, up and to the right positive
    float unit = 1;         // pixels in one canvas unit
    bool dragging = false;  // something is dragged

    // The way from the beginning, in canvas units.
    Vec2 Way() const { return (position - pressed) / unit; }
};

// Handlers of components. A touch looks for the topmost target and then upward for the nearest node with a
// component that handles the event in question; there, all components that do get it.
struct IPointerDown {
    virtual ~IPointerDown() = default;
    virtual void OnPointerDown(const PointerEvent& event) = 0;
};
// The end of a touch that began here, wherever it ends.
struct IPointerUp {
    virtual ~IPointerUp() = default;
    virtual void OnPointerUp(const PointerEvent& event) = 0;
};
// Down and up on the same node, unless another node was dragged meanwhile. Where the same node handles drags
// too, `dragging` tells whether it was one.
struct IPointerClick {
    virtual ~IPointerClick() = default;
    virtual void OnPointerClick(const PointerEvent& event) = 0;
};
// The finger came down on the node or on something inside: what still rolls stops. All such nodes above the
// target are told, and when one says that it did roll, the touch presses nothing.
struct IGrab {
    virtual ~IGrab() = default;
    virtual bool OnGrab(const PointerEvent& event) = 0;
};
struct IBeginDrag {
    virtual ~IBeginDrag() = default;
    virtual void OnBeginDrag(const PointerEvent& event) = 0;
};
// Only nodes that handle this one are dragged; IBeginDrag and IEndDrag come beside it.
struct IDrag {
    virtual ~IDrag() = default;
    virtual void OnDrag(const PointerEvent& event) = 0;
};
struct IEndDrag {
    virtual ~IEndDrag() = default;
    virtual void OnEndDrag(const PointerEvent& event) = 0;
};
struct IScroll {
    virtual ~IScroll() = default;
    virtual void OnScroll(const PointerEvent& event) = 0;
};

}  // namespace engine
