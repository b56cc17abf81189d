#pragma once

#include "engine/controls/Input.h"
#include "engine/controls/Pointer.h"
#include "engine/scene/Component.h"
#include "engine/scene/Node.h"

namespace engine {

// What can be selected: the control that was touched last. Keys and text go to it.
struct ISelectable {
    virtual ~ISelectable() = default;
    virtual void OnSelect() {}
    virtual void OnDeselect() {}
    // Tells whether it used the event.
    virtual bool OnKeyboard(const InputEvent&) { return false; }
};

// The switch through which touches reach the controls of all canvases: each scene brings one, and the first
// that is on does the work. Without one, or with all of them off, nothing can be touched.
class EventSystem : public Component {
public:
    MEMBERS(EventSystem, Component)

    static constexpr double aQuickPair = 0.6;  // s: a tap so soon after another answers nothing new

    static EventSystem* Current();  // null when none is on
    // What a tap at this point of the screen would press; null for nothing.
    static Node* ControlAt(Vec2 point);
    // Whether taps at these two points of the screen may be meant for one thing.
    static bool IsSamePlace(Vec2 one, Vec2 other);

    Node* Selected() const { return selected.get(); }
    void Select(Node* node);  // null: none
    // The touch that is going on ends without a click.
    void CancelTouch();
    // It goes on, but its end will be no click: a long press has done its work.
    void ForgetClick();
    // Whether a touch there would only scroll. The second tap of a quick pair is meant for what the first one
    // met: when that is gone or covered, what has come up since takes no tap for a moment. In one frame only
    // the first tap counts, since nobody has seen yet what it did. What spends has a rule of its own
    // (Control::spends).
    bool Overlooks(Vec2 point) const;

    // Hands one event on; tells whether a control used it.
    bool Handle(const InputEvent& event);

    void OnEnable() override;
    void OnDisable() override;

private:
    void Press(Vec2 point);
    void Move(Vec2 point);
    void Release(Vec2 point, bool click);
    bool Scroll(const InputEvent& event);

    PointerEvent pointer;
    Ref<Node> down, clicked, dragged;  // what handles the touch that is going on
    Ref<Node> selected;
    bool touching = false;

    struct Tap {
        double time = -1;
        Vec2 point;
        std::string met;  // the path of the control: nobody is held up who taps through a row of notices
    };
    Tap lastTap;
};

// Calls a handler on all active components of the node that have it: Tell(scroller, &IDrag::OnDrag, event).
// Tells whether there was one.
template <class Handler, class Event>
bool Tell(Node* node, void (Handler::*method)(const Event&), const Event& event);

void TellGuarded(Component& component, const std::function<void()>& call);

template <class Handler, class Event>
bool Tell(Node* node, void (Handler::*method)(const Event&), const Event& event) {
    if (!node)
        return false;
    // A handler may destroy the others, or all.
    std::vector<std::pair<Ref<Component>, Handler*>> handlers;
    for (Component* component : node->Components())
        if (auto* handler = dynamic_cast<Handler*>(component); handler && component->IsActive())
            handlers.emplace_back(component, handler);
    for (const auto& [component, handler] : handlers)
        if (component && component->IsActive())
            TellGuarded(*component, [&, handler = handler] { (handler->*method)(event); });
    return !handlers.empty();
}

// The node itself or the nearest one above that handles such events; null when there is none.
template <class Handler>
Node* HandlerAbove(Node* node) {
    for (; node; node = node->Parent())
        for (Component* component : node->Components())
            if (component->IsActive() && dynamic_cast<Handler*>(component))
                return node;
    return nullptr;
}

}  // namespace engine
