#pragma once

#include <optional>

#include "engine/controls/Pointer.h"
#include "engine/scene/Component.h"
#include "engine/scene/Node.h"
#include "engine/scene/Streams.h"

// Pages that snap into place after the drags of the scroll view they belong to.
struct IPageScroll : engine::IBeginDrag, engine::IDrag, engine::IEndDrag {};

// Tells a long press (true) from a short tap (false). A drag is neither, and goes on to the scroll view
// around the node.
class ObservableLongPointerDownTrigger : public engine::Component,
                                         public engine::IPointerDown,
                                         public engine::IPointerUp,
                                         public engine::IPointerClick,
                                         public engine::IBeginDrag,
                                         public engine::IDrag,
                                         public engine::IEndDrag {
public:
    float IntervalSecond = 1;  // from when a press is a long one
    MEMBERS(ObservableLongPointerDownTrigger, Component, IntervalSecond)

    engine::Stream<bool> OnLongPointerDownAsObservable() const { return onLongPointerDown; }

    void OnPointerDown(const engine::PointerEvent& event) override;
    void OnPointerUp(const engine::PointerEvent& event) override;
    void OnPointerClick(const engine::PointerEvent& event) override;
    void OnBeginDrag(const engine::PointerEvent& event) override;
    void OnDrag(const engine::PointerEvent& event) override;
    void OnEndDrag(const engine::PointerEvent& event) override;
    void OnUpdate() override;
    void OnDisable() override { raiseTime.reset(); }  // it never hears the finger leave
    void OnDestroy() override { onLongPointerDown.Complete(); }

private:
    template <class Handler>
    void HandOn(void (Handler::*method)(const engine::PointerEvent&), const engine::PointerEvent& event);

    engine::Subject<bool> onLongPointerDown;
    engine::Ref<engine::Node> scroller;
    engine::Ref<engine::Node> pages;
    std::optional<double> raiseTime;  // when the press becomes a long one
    bool dragged = false;
};

// Adds the trigger where it is missing; an empty stream for an absent node.
engine::Stream<bool> OnLongPointerDownAsObservable(engine::Node* target);
