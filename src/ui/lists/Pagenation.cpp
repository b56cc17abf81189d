/*
 * Shows which stretch of a list is in sight as lit dots, and sorts pointer input into taps, swipes
 * and other drags. Setup copies the dots and places the arrows beside them; SetActiveIndex lights
 * a window and stores its ends, from which the arrows reckon the next one.
 */
#include "ui/lists/Pagenation.h"

#include "engine/base/Time.h"
#include "engine/scene/World.h"

namespace N7::UI {

COMPONENT(Pagenation)
COMPONENT(SwipeBehaiviour)

void Pagenation::OnStart() {
    thumbFirst->node->SetActive(false);
    // A window holds range + 1 dots: with range 4, 0 to 4 is followed by 5 to 9.
    right->Clicked().Subscribe(this, [this] { SetActiveIndex(endIndex + 1, endIndex + 1 + range); });
    left->Clicked().Subscribe(this, [this] { SetActiveIndex(startIndex - range - 1, startIndex - 1); });
}

void Pagenation::Setup(int numThumb) {
    Reset();
    for (int i = 0; i < numThumb; ++i) {
        thumbs.emplace_back(engine::Instantiate(thumbFirst, thumbContainer->node));
        thumbs.back()->node->SetActive(true);
    }
    const float side = (Width() + 88) / 2;
    left->node->SetPosition({-side, left->node->Position().y, 0});
    right->node->SetPosition({side, right->node->Position().y, 0});
}

float Pagenation::Width() const {
    return (thumbContainer->spacing.x + thumbContainer->cell.x) * static_cast<float>(thumbs.size());
}

void Pagenation::Reset() {
    for (const auto& thumb : thumbs)
        if (thumb)
            engine::Destroy(thumb->node);
    thumbs.clear();
}

void Pagenation::SetActiveIndex(int start, int end) {
    const int last = static_cast<int>(thumbs.size()) - 1;
    if (start < 0) {
        start = 0;
        end = range;
    }
    // The last window is moved back to stay full: with 12 dots and range 4, a wish for 10 to 14
    // becomes 7 to 11. With too few dots, start stays as it was.
    if (end > last) {
        end = last;
        if (last - range >= 0)
            start = last - range;
    }
    for (int i = 0; i <= last; ++i)
        thumbs[i]->SetOn(start <= i && i <= end);
    startIndex = start;
    endIndex = end;
    left->interactable = start > 0;
    right->interactable = end < last;
}

void SwipeBehaiviour::OnPointerClick(const engine::PointerEvent& event) {
    // The end of a drag is judged in OnEndDrag, which sends its own tap for a short one.
    if (!event.dragging)
        onTap.Send(event);
}

void SwipeBehaiviour::OnBeginDrag(const engine::PointerEvent& event) {
    dragPosition = event.position;
    startTime = engine::Time::real;
    onBeginDrag.Send(event);
}

void SwipeBehaiviour::OnEndDrag(const engine::PointerEvent& event) {
    constexpr float slip = 20;  // canvas units, as far as a tap may go astray on a button
    // onBeginDrag has gone out by now, but a drag this short ends with onTap and no onEndDrag.
    if (event.Way().Length() < slip)
        return onTap.Send(event);
    const engine::Vec2 way = (event.position - dragPosition) / event.unit;
    if (DetectSwipe(way.x))
        onSwipe.Send(engine::Vec3(way, 0));
    else
        onEndDrag.Send(event);
}

bool SwipeBehaiviour::DetectSwipe(float diffX) const {
    const double way = std::abs(diffX);
    // Far enough or fast enough will do: with the defaults, more than 50 units within half a
    // second is a swipe, and beyond 160 the time no longer matters.
    return way > thresholdDelta || way > thresholdVelocity * (engine::Time::real - startTime);
}

}  // namespace N7::UI
