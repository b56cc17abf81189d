/*
 * Turns the events of one finger, a wheel and a keyboard into calls on components in the node
 * tree. Handle sorts them: Press looks up the nodes that will get the press, the click and the
 * drag, Move decides when trembling becomes a drag, and Release empties these references and tells
 * the nodes how it ended. The steps share one pointer record, so a touch runs from Press to
 * Release, whether by the finger or by CancelTouch. Keys and text go to the selected node instead.
 */
#include "engine/controls/EventSystem.h"

#include "engine/base/Time.h"
#include "engine/controls/Control.h"
#include "engine/controls/ScrollView.h"
#include "engine/draw/Graphic.h"
#include "engine/draw/Screen.h"
#include "engine/scene/World.h"
#include "engine/scene/WorldData.h"

namespace engine {
namespace {

constexpr double aGlance = 0.25;  // so long nobody can have read anything new

Global<std::vector<EventSystem*>> systems;  // those that are on, in the order of switching on

// The first graphic alone decides: if neither its node nor one above it has a handler, graphics
// further back get no chance.
Node* TargetAt(Vec2 point) {
    const auto graphics = GraphicsAt(point);
    return graphics.empty() ? nullptr : graphics.front()->node;
}

bool Scrolls(const Node& node, bool sideways) {
    const auto* view = node.Get<ScrollView>();
    return view && view->IsEnabled() && (sideways ? view->horizontal : view->vertical);
}

// A list that scrolls upward leaves drags to the side to the pages around it, and the other way round.
Node* TakerOf(Node& dragged, Vec2 way) {
    const bool sideways = std::abs(way.x) > std::abs(way.y);
    if (!dragged.Get<ScrollView>() || Scrolls(dragged, sideways))
        return &dragged;
    for (Node* around = dragged.Parent(); around; around = around->Parent())
        if (Scrolls(*around, sideways)) {
            // A view that shows its whole length has nowhere to scroll, so the drag stays where it
            // began. Views further out are not asked after this one.
            const Vec2 seen = around->Get<ScrollView>()->SeenPart();
            return (sideways ? seen.x : seen.y) < 1 ? around : &dragged;
        }
    return &dragged;
}

// Whether something below the finger rolled.
bool Grab(Node* target, const PointerEvent& event) {
    bool rolled = false;
    for (Ref<Node> above = target; above; above = above->Parent())
        for (IGrab* handler : above->GetAll<IGrab>())
            Guarded(above.get(), "grab", [&] { rolled |= handler->OnGrab(event); });
    // Each handler up to the root has been asked by now, even when an earlier one rolled.
    return rolled;
}

// Whether the finger has stayed where it came down. What takes taps and drags needs to know early which it
// is; a tap on what lies in a list may slip further.
bool IsTrembling(const PointerEvent& pointer, const Ref<Node>& clicked, const Ref<Node>& dragged) {
    constexpr float tremble = 10, slip = 20;  // canvas units
    // A button inside a list has its drag handler above it and gets 20 units; where the handler
    // lies below the clicked node, or nothing waits for a tap, it is 10. After 15 units the first
    // is still a tap, the second a drag.
    const bool isForTaps = clicked && !(dragged && dragged->IsBelow(clicked.get()));
    return pointer.Way().Length() < (isForTaps ? slip : tremble);
}

// As canvases scale on a screen of this shape.
float PixelsInUnit() {
    const Vec2 size = Screen::Size();
    if (size.x <= 0 || size.y <= 0)
        return 1;
    // The smaller ratio wins: 800 by 1080 pixels give min(0.5, 1) = 0.5.
    return std::min(size.x / 1600, size.y / 1080);
}

}  // namespace

COMPONENT(EventSystem)

void TellGuarded(Component& component, const std::function<void()>& call) {
    Guarded(component.node, "call", call);
}

EventSystem* EventSystem::Current() {
    return systems->empty() ? nullptr : systems->front();
}

Node* EventSystem::ControlAt(Vec2 point) {
    return HandlerAbove<IPointerClick>(TargetAt(point));
}

bool EventSystem::IsSamePlace(Vec2 one, Vec2 other) {
    constexpr float reach = 60;  // canvas units
    return (one - other).Length() < reach * PixelsInUnit();
}

void EventSystem::OnEnable() {
    systems->push_back(this);
}

void EventSystem::OnDisable() {
    // Both calls run handlers, so this system leaves the list only when they are through.
    CancelTouch();
    Select(nullptr);
    std::erase(*systems, this);
}

void EventSystem::Select(Node* node) {
    if (selected == node)
        return;
    const Ref<Node> before = selected;
    selected = node;
    const auto tell = [](Node* to, void (ISelectable::*method)()) {
        if (to)
            for (ISelectable* control : to->GetAll<ISelectable>())
                Guarded(to, "selection", [&] { (control->*method)(); });
    };
    tell(before.get(), &ISelectable::OnDeselect);
    // OnDeselect may have selected something else or destroyed the node; then the node must not
    // hear that it is selected.
    if (selected == node)
        tell(node, &ISelectable::OnSelect);
}

void EventSystem::CancelTouch() {
    // The nodes still hear of the pointer going up and of the end of a drag; only the click is
    // left out.
    if (touching)
        Release(pointer.position, false);
}

void EventSystem::ForgetClick() {
    clicked = {};
}

bool EventSystem::Handle(const InputEvent& event) {
    switch (event.kind) {
        case InputEvent::Press:
            Press(event.point);
            return true;
        case InputEvent::Move:
            Move(event.point);
            return true;
        case InputEvent::Release:
            // The last bit of way may still begin a drag and so forbid the click. Handlers called
            // on the way may also cancel the touch, hence the check after it.
            Move(event.point);
            if (touching)
                Release(event.point, true);
            return true;
        case InputEvent::Scroll:
            return Scroll(event);
        default:
            if (!selected || !selected->IsActiveInTree())
                return false;
            for (ISelectable* control : selected->GetAll<ISelectable>()) {
                bool used = false;
                Guarded(selected.get(), "keyboard", [&] { used = control->OnKeyboard(event); });
                // The handler may have destroyed or deselected the node, and with it the controls
                // still to be asked.
                if (used || !selected)
                    return used;
            }
            return false;
    }
}

bool EventSystem::Overlooks(Vec2 point) const {
    const Node* const node = ControlAt(point);
    if (const auto* control = node ? node->Get<Control>() : nullptr; control && control->Waits(point))
        return true;
    const double since = Time::real - lastTap.time;
    if (since == 0)
        return true;
    // A tap 0.4 s after the last one is held up at the same place (below 0.6) but not elsewhere
    // (above 0.25).
    if (lastTap.met.empty() || since >= (IsSamePlace(point, lastTap.point) ? aQuickPair : aGlance))
        return false;
    const Node* const there = ControlAt(lastTap.point);
    // Looks at where the last tap fell, not at the new point. Paths are compared, so a new node
    // that has taken the old one's place and path counts as the same.
    return !there || there->Path() != lastTap.met;
}

void EventSystem::Press(Vec2 point) {
    CancelTouch();
    touching = true;
    pointer = {.position = point, .pressed = point, .unit = PixelsInUnit()};
    const Ref<Node> target = TargetAt(point);
    // Set before the press can be overlooked, so that such a touch still scrolls.
    dragged = HandlerAbove<IDrag>(target.get());
    if (Grab(target.get(), pointer) || Overlooks(point)) {
        clicked = down = {};
        return;
    }
    clicked = HandlerAbove<IPointerClick>(target.get());
    down = HandlerAbove<IPointerDown>(target.get());
    // A press on nothing selectable selects null, which is how an open input field learns that it
    // must close.
    Select(HandlerAbove<ISelectable>(target.get()));
    Tell(down.get(), &IPointerDown::OnPointerDown, pointer);
}

void EventSystem::Move(Vec2 point) {
    if (!touching || point == pointer.position)
        return;
    pointer.moved = point - pointer.position;
    pointer.position = point;
    // The position is already noted, since Release measures the way even where nothing can be
    // dragged.
    if (!dragged)
        return;
    if (!pointer.dragging) {
        if (IsTrembling(pointer, clicked, dragged))
            return;
        pointer.dragging = true;
        dragged = TakerOf(*dragged, pointer.Way());
        // A drag that somebody else takes over ends the press.
        if (down && down != dragged)
            Tell(std::exchange(down, {}).get(), &IPointerUp::OnPointerUp, pointer);
        // The click survives a drag only if one node takes both; it then comes with dragging set,
        // and the receiver has to look.
        if (clicked != dragged)
            clicked = {};
        // The first step covers the whole way from the press: if the drag begins 12 pixels out,
        // moved is 12 and what is dragged catches up with the finger.
        pointer.moved = point - pointer.pressed;
        Tell(dragged.get(), &IBeginDrag::OnBeginDrag, pointer);
    }
    Tell(dragged.get(), &IDrag::OnDrag, pointer);
}

void EventSystem::Release(Vec2 point, bool click) {
    touching = false;
    pointer.moved = point - pointer.position;
    pointer.position = point;
    const bool isTrembling = IsTrembling(pointer, clicked, dragged);
    // Emptied before anybody is told, so a handler that cancels the touch or starts another meets
    // no leftovers.
    const Ref<Node> wasDown = std::exchange(down, {}), wasClicked = std::exchange(clicked, {}),
                    wasDragged = std::exchange(dragged, {});
    Tell(wasDown.get(), &IPointerUp::OnPointerUp, pointer);
    const auto hits = [&](Vec2 at) { return ControlAt(at) == wasClicked.get(); };
    // A finger that trembles across an edge means where it came down.
    const Vec2 meant = isTrembling && !hits(point) ? pointer.pressed : point;
    if (click && wasClicked && hits(meant)) {
        // Noted before the click runs, because the handler may destroy the control and its path
        // with it.
        lastTap = {Time::real, meant, wasClicked->Path()};
        Tell(wasClicked.get(), &IPointerClick::OnPointerClick, pointer);
    }
    if (pointer.dragging)
        Tell(wasDragged.get(), &IEndDrag::OnEndDrag, pointer);
}

bool EventSystem::Scroll(const InputEvent& event) {
    // The wheel has an event of its own and leaves a touch that is going on as it is.
    PointerEvent wheel{.position = event.point, .pressed = event.point, .notches = event.notches};
    wheel.unit = PixelsInUnit();
    return Tell(HandlerAbove<IScroll>(TargetAt(event.point)), &IScroll::OnScroll, wheel);
}

}  // namespace engine
