#pragma once

#include <vector>

#include "engine/controls/Button.h"
#include "engine/controls/LayoutGroups.h"
#include "engine/controls/Pointer.h"
#include "engine/controls/Toggle.h"

namespace N7::UI {

// A row of dots for a list's items. Those in sight are lit; arrows move on by as many.
class Pagenation : public engine::Component {
public:
    engine::Ref<engine::Button> left, right;
    engine::Ref<engine::Toggle> thumbFirst;  // the dot that is copied
    engine::Ref<engine::Grid> thumbContainer;
    int range = 4;  // so many are lit beside the first one
    MEMBERS(Pagenation, Component, left, right, thumbFirst, thumbContainer, range)

    int startIndex = 0, endIndex = 0;

    void Setup(int numThumb);
    void Reset();
    void SetActiveIndex(int start, int end);
    float Width() const;

    void OnStart() override;

private:
    std::vector<engine::Ref<engine::Toggle>> thumbs;
};

// Tells a swipe to the side from a tap and from any other drag.
class SwipeBehaiviour : public engine::Component,
                        public engine::IPointerClick,
                        public engine::IBeginDrag,
                        public engine::IDrag,
                        public engine::IEndDrag {
public:
    float thresholdDelta = 160;     // canvas units
    float thresholdVelocity = 100;  // in a second
    MEMBERS(SwipeBehaiviour, Component, thresholdDelta, thresholdVelocity)

    engine::Subject<engine::Vec3> onSwipe;  // the way
    engine::Subject<engine::PointerEvent> onTap, onBeginDrag, onEndDrag;

    bool DetectSwipe(float diffX) const;

    void OnPointerClick(const engine::PointerEvent& event) override;
    void OnBeginDrag(const engine::PointerEvent& event) override;
    void OnDrag(const engine::PointerEvent&) override {}
    void OnEndDrag(const engine::PointerEvent& event) override;

private:
    engine::Vec2 dragPosition;
    double startTime = 0;
};

}  // namespace N7::UI
