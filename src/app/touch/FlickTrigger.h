#pragma once

#include "engine/controls/Pointer.h"
#include "engine/scene/Component.h"
#include "engine/scene/Streams.h"

enum class FlickType : uint8_t {
    NONE = 0,
    UP = 1,
    DOWN = 2,
    LEFT = 4,
    RIGHT = 8,
    UPLEFT = UP | LEFT,
    DOWNLEFT = DOWN | LEFT,
    UPRIGHT = UP | RIGHT,
    DOWNRIGHT = DOWN | RIGHT
};
ENUM_NAMES(FlickType, NONE, UP, DOWN, LEFT, RIGHT, UPLEFT, DOWNLEFT, UPRIGHT, DOWNRIGHT)

// Tells quick drags over its node by their direction.
class ObservableFlickTrigger : public engine::Component,
                               public engine::IBeginDrag,
                               public engine::IDrag,
                               public engine::IEndDrag {
public:
    float DragTresholdTime = 0.5f;      // seconds; a longer drag is no flick
    float FlickMagnitudeTreshold = 10;  // canvas units
    MEMBERS(ObservableFlickTrigger, Component, DragTresholdTime, FlickMagnitudeTreshold)

    engine::Stream<FlickType> OnFlickAsObservable() const { return onFlick; }
    // Whether all directions of the second are in the first.
    static bool ContainsFlick(FlickType from, FlickType contains);

    void OnBeginDrag(const engine::PointerEvent& event) override;
    void OnDrag(const engine::PointerEvent&) override {}
    void OnEndDrag(const engine::PointerEvent& event) override;
    void OnDestroy() override { onFlick.Complete(); }

private:
    engine::Subject<FlickType> onFlick;
    double startTime = 0;  // by which the drag must have ended
};

// Adds the trigger where it is missing; an empty stream for an absent node.
engine::Stream<FlickType> OnFlickAsObservable(engine::Node* target);
