#pragma once

#include <optional>

#include "engine/controls/Control.h"
#include "engine/scene/Streams.h"

namespace engine {

class ScrollView;

// Shows how much of a scroll view is seen and where, and moves it when dragged.
class ScrollBar : public Control, public IDrag {
public:
    Ref<Node> knob;  // its parent is the way it runs along
    bool vertical = true;
    bool hides = true;  // its node is switched off while there is nothing to scroll
    float leastKnob = 48;
    MEMBERS(ScrollBar, Control, knob, vertical, hides, leastKnob)

    void Follow(ScrollView& view);

    void OnPointerDown(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;

private:
    Ref<ScrollView> view;
    float grabbed = 0;  // where on the knob the finger is, along the way
};

// Moves its content under the finger, within the rectangle of the content's parent.
class ScrollView : public Component,
                   public IGrab,
                   public IBeginDrag,
                   public IDrag,
                   public IEndDrag,
                   public IScroll {
public:
    Ref<Node> content;
    bool horizontal = false, vertical = true;
    bool elastic = true;   // can be pulled beyond its ends, and comes back
    bool inertia = true;   // rolls on after a drag
    float slowing = 0.1f;  // the part of its speed that is left after a second
    float wheel = 100;     // canvas units for each notch; 0: it does not listen to the wheel
    Vec2 snap;             // comes to rest at multiples of this way from the start; 0: anywhere
    Ref<ScrollBar> horizontalBar, verticalBar;
    MEMBERS(ScrollView, Component, content, horizontal, vertical, elastic, inertia, slowing, wheel, snap,
            horizontalBar, verticalBar)

    // What is seen, from 0 (left, bottom) to 1 (right, top); outside of that while it is pulled beyond its
    // ends.
    Vec2 Position() const;
    void SetPosition(Vec2 wanted);
    void SetHorizontal(float wanted) { SetPosition({wanted, Position().y}); }
    void SetVertical(float wanted) { SetPosition({Position().x, wanted}); }
    // Canvas units from the start: the left end, the top.
    Vec2 Scrolled() const;
    // Rolls there. Beyond the ends it stops at them.
    void RollTo(Vec2 scrolled);
    void Stop();
    Node* Viewport() const { return content ? content->Parent() : nullptr; }
    // The part of the content that fits into view, at most 1.
    Vec2 SeenPart() const;

    // The position, at the end of each frame in which it changed, whoever changed it.
    Stream<Vec2> Moved() const { return *moved; }
    void Tell() { moved->Send(Position()); }
    // Ends all subscriptions to Moved.
    void ForgetListeners();
    // When the size of the content or its parent changed.
    Stream<> Resized() const { return resized; }

    void OnStart() override;
    void OnLateUpdate() override;
    void OnDisable() override;
    bool OnGrab(const PointerEvent& event) override;
    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;
    void OnScroll(const PointerEvent& event) override;

private:
    struct Ends;
    Ends Measure() const;
    Vec2 Mine(Vec2 way) const { return {horizontal ? way.x : 0, vertical ? way.y : 0}; }
    void Place(Vec2 position);
    void Roll(float seconds);
    void ChooseRest();

    std::unique_ptr<Subject<Vec2>> moved = std::make_unique<Subject<Vec2>>();
    Subject<> resized;
    Vec2 speed;                // canvas units in a second
    std::optional<Vec2> goal;  // of the content's position, while it rolls to a certain place
    Vec2 last, told;           // positions of the content
    Vec2 contentSize, viewSize;
    Vec2 grabPoint, grabPosition;
    bool dragged = false;
};

}  // namespace engine
