/*
 * Scrolls a content node inside its parent by finger, wheel, scroll bar or call, and keeps bars in
 * step with it. Handlers and calls either place the content at once or leave a speed or a goal,
 * which OnLateUpdate then plays out through Roll. Each late update also compares the position with
 * `last`: during a drag the difference feeds the speed, otherwise it means that somebody else
 * moved the content, and rolling stops. After that, listeners hear of changes and the bars follow.
 * Positions grow upward, while scrolled distances count down from the top, hence the many sign
 * flips on y.
 */
#include "engine/controls/ScrollView.h"

#include "engine/base/Time.h"
#include "engine/draw/Canvas.h"

namespace engine {
namespace {

constexpr float pull = 18;   // how hard it is drawn to where it should rest
constexpr float grip = 12;   // how fast the speed follows the finger
constexpr float still = 20;  // units in a second that nobody sees
constexpr float slow = 100;  // a list that rolls no faster is read, and can be tapped

// A pull beyond the end gives way less and less, and never farther than the view is long.
float Stretched(float way, float view) {
    // The sign of the way is kept. With a view of 100, a pull of 100 shows as about 36, and no
    // pull gets past view / 1.8.
    return view <= 0 ? 0 : way * view / (view + 1.8f * std::abs(way));
}

// A weight on a spring that does not swing: exact for any time step.
void Spring(float& way, float& speed, float seconds) {
    // The way is measured from the resting place. `push` has to be taken first, since the next
    // line overwrites `way`, which the speed also depends on.
    const float push = speed + pull * way, rest = std::exp(-pull * seconds);
    way = (way + push * seconds) * rest;
    speed = (speed - pull * push * seconds) * rest;
}

}  // namespace

COMPONENT(ScrollView)
COMPONENT(ScrollBar)

// The content and what shows it, in the space of the content's parent.
struct ScrollView::Ends {
    Rect content, view;
    Vec2 pivot;

    // The way that brings the content back to where it covers the view, once moved by so much. A content
    // smaller than the view rests at its pivot.
    Vec2 Back(Vec2 shift) const {
        // For content larger than the view at most one of the two terms is not 0. View 0 to 100,
        // content 300 long: starting at 20 it gives -20, at -250 it gives 50, and between -200 and
        // 0 nothing.
        const auto one = [](float contentMin, float contentSize, float viewMin, float viewSize, float pivot) {
            const float room = viewSize - contentSize;
            if (room >= 0)
                return viewMin + room * pivot - contentMin;
            return std::min(0.0f, viewMin - contentMin) + std::max(0.0f, viewMin + room - contentMin);
        };
        return {one(content.min.x + shift.x, content.size.x, view.min.x, view.size.x, pivot.x),
                one(content.min.y + shift.y, content.size.y, view.min.y, view.size.y, pivot.y)};
    }
    Vec2 Hidden() const {
        return {std::max(0.0f, content.size.x - view.size.x), std::max(0.0f, content.size.y - view.size.y)};
    }
};

ScrollView::Ends ScrollView::Measure() const {
    // Brings the content's rectangle into its parent's space by scale and position. The content
    // must be set; callers test that first.
    const Rect own = content->LocalRect();
    const Vec2 scale = content->Scale().XY(), at = content->Position().XY();
    return {{at + own.min * scale, own.size * scale},
            Viewport() ? Viewport()->LocalRect() : Rect{},
            content->GetAnchoring().pivot};
}

Vec2 ScrollView::Position() const {
    if (!content)
        return {0, 1};
    const Ends ends = Measure();
    const Vec2 hidden = ends.Hidden(), way = ends.view.min - ends.content.min;
    // An axis with nothing hidden has no fraction to tell and reports the start: left, or top.
    return {hidden.x > 0 ? way.x / hidden.x : 0, hidden.y > 0 ? way.y / hidden.y : 1};
}

void ScrollView::SetPosition(Vec2 wanted) {
    if (!content)
        return;
    // Otherwise an older goal or speed would carry the content away again.
    Stop();
    const Ends ends = Measure();
    const Vec2 hidden = ends.Hidden(), back = ends.Back({});
    // The reverse of Position: with 200 hidden, 0.25 puts the content's lower end 50 before the
    // view's. An axis with nothing hidden goes to its resting place instead.
    Vec2 way = ends.view.min - hidden * wanted - ends.content.min;
    if (hidden.x <= 0)
        way.x = back.x;
    if (hidden.y <= 0)
        way.y = back.y;
    Place(content->Position().XY() + way);
}

Vec2 ScrollView::Scrolled() const {
    if (!content)
        return {};
    const Ends ends = Measure();
    return {ends.view.min.x - ends.content.min.x, ends.content.Max().y - ends.view.Max().y};
}

void ScrollView::RollTo(Vec2 scrolled) {
    if (!content)
        return;
    // To scroll right the content moves left, but to scroll down it moves up, so only y is turned:
    // from 50 to 200 is 150 upward.
    const Vec2 way = Mine((Scrolled() - scrolled) * Vec2{1, -1});
    // The speed is kept, so a roll after a drag starts as fast as the finger left it.
    goal = content->Position().XY() + way + Mine(Measure().Back(way));
}

void ScrollView::Stop() {
    speed = {};
    goal.reset();
}

Vec2 ScrollView::SeenPart() const {
    if (!content)
        return {1, 1};
    const Ends ends = Measure();
    // The comparison also keeps an empty content from dividing by zero.
    const auto part = [](float view, float whole) { return whole > view ? view / whole : 1; };
    return {part(ends.view.size.x, ends.content.size.x), part(ends.view.size.y, ends.content.size.y)};
}

void ScrollView::ForgetListeners() {
    moved = std::make_unique<Subject<Vec2>>();
}

void ScrollView::Place(Vec2 position) {
    if (position != content->Position().XY())
        content->SetPosition(Vec3(position, content->Position().z));
}

void ScrollView::OnStart() {
    // The place it starts from counts neither as a move by somebody else nor as news for
    // listeners.
    if (content)
        last = told = content->Position().XY();
}

void ScrollView::OnDisable() {
    dragged = false;
    Stop();
}

void ScrollView::OnLateUpdate() {
    if (!content)
        return;
    const Vec2 now = content->Position().XY();
    // Blends toward the finger's speed: 10 units in 0.02 seconds are 500 a second, weighted 12 *
    // 0.02 = 0.24, so a speed of 0 becomes 120.
    if (dragged && Time::realDelta > 0)
        speed = Lerp(speed, (now - last) / Time::realDelta, std::min(1.0f, grip * Time::realDelta));
    else if (now != last)
        Stop();  // somebody else moves it
    else if (!dragged)
        Roll(Time::realDelta);
    // Read again after Roll, or the view's own step would look like a foreign move in the next
    // frame.
    last = content->Position().XY();

    const Ends ends = Measure();
    if (ends.content.size != contentSize || ends.view.size != viewSize) {
        contentSize = ends.content.size;
        viewSize = ends.view.size;
        resized.Send();
    }
    if (last != told) {
        told = last;
        Tell();
    }
    for (const auto& bar : {horizontalBar, verticalBar})
        if (bar)
            bar->Follow(*this);
}

void ScrollView::Roll(float seconds) {
    const Vec2 back = Mine(Measure().Back({}));
    const Vec2 at = content->Position().XY();
    // At rest, with nothing to bring back, the content is left alone.
    if (back == Vec2{} && speed == Vec2{} && !goal)
        return;
    // Handles one axis. Its `speed` is a reference that hides the member, so changes reach speed.x
    // or speed.y.
    const auto one = [&](float position, float& speed, float back, std::optional<float> wanted) {
        if (back != 0 && !elastic) {
            speed = 0;
            return position + back;
        }
        // Coming back from beyond an end goes before the goal.
        if (back != 0)
            wanted = position + back;
        if (!wanted) {
            // The power makes the loss independent of the frame rate: with slowing 0.1, half a
            // second leaves about 0.32 of the speed.
            speed = std::abs(speed) < still ? 0 : speed * std::pow(slowing, seconds);
            return position + speed * seconds;
        }
        float way = position - *wanted;
        Spring(way, speed, seconds);
        // A spring only ever gets closer; this lands it exactly, so that the comparison with the
        // goal below can succeed.
        if (std::abs(way) < 0.2f && std::abs(speed) < still)
            way = speed = 0;
        return *wanted + way;
    };
    const Vec2 next{one(at.x, speed.x, back.x, goal ? std::optional(goal->x) : std::nullopt),
                    one(at.y, speed.y, back.y, goal ? std::optional(goal->y) : std::nullopt)};
    if (goal && next == *goal)
        goal.reset();
    Place(next);
}

bool ScrollView::OnGrab(const PointerEvent&) {
    if (goal)
        return false;  // it comes to rest by itself, and nowhere between two pages
    // Has to be read before Stop clears the speed.
    const bool isRolling = speed.Length() > slow;
    Stop();
    return isRolling;
}

void ScrollView::OnBeginDrag(const PointerEvent& event) {
    if (!content || !Viewport())
        return;
    Stop();
    dragged = true;
    // Kept in the viewport's space, which stays put while the content moves.
    grabPoint = ScreenToLocal(*Viewport(), event.position);
    grabPosition = last = content->Position().XY();
}

void ScrollView::OnDrag(const PointerEvent& event) {
    if (!dragged || !content || !Viewport())
        return;
    const Vec2 at = content->Position().XY();
    // Counted from the start of the drag and not step by step, so the way back from a stretched
    // end follows the finger exactly.
    const Vec2 wanted = grabPosition + Mine(ScreenToLocal(*Viewport(), event.position) - grabPoint);
    const Ends ends = Measure();
    const Vec2 back = Mine(ends.Back(wanted - at));
    const Vec2 beyond =
        elastic ? Vec2{Stretched(back.x, ends.view.size.x), Stretched(back.y, ends.view.size.y)} : Vec2{};
    // `wanted + back` is the end itself, and `back` points inward, so subtracting a part of it
    // leaves the content that far outside.
    Place(wanted + back - beyond);
}

void ScrollView::OnEndDrag(const PointerEvent&) {
    if (!dragged)
        return;
    dragged = false;
    if (content)
        last = content->Position().XY();  // the finger's own last way stops nothing
    if (!inertia)
        speed = {};
    speed = Mine(speed);
    if (snap != Vec2{} && content)
        ChooseRest();
}

void ScrollView::ChooseRest() {
    // The whole way that a fading speed still covers: at slowing 0.1, a speed of 1000 gives about
    // 434 units. The clamp keeps the logarithm finite and away from 0.
    const Vec2 ahead = speed / -std::log(std::clamp(slowing, 0.001f, 0.9f));
    // Where the drag began, as a scrolled distance.
    const Vec2 from = Scrolled() + (content->Position().XY() - grabPosition) * Vec2{1, -1};
    const Vec2 rest = Scrolled() + ahead * Vec2{-1, 1};
    const Vec2 view = Viewport()->Size();
    const auto one = [](float rest, float from, float step, float view) {
        if (step <= 0)
            return rest;
        const float wanted = std::round(rest / step);
        // Whole pages turn one at a time.
        const float start = std::round(from / step);
        // A step of at least 0.9 views counts as a page. With step and view 400, a drag from 400
        // that would roll to 1500 rounds to page 4 but is held to page 2, so it rests at 800.
        return step * (step < view * 0.9f ? wanted : std::clamp(wanted, start - 1, start + 1));
    };
    RollTo({one(rest.x, from.x, snap.x, view.x), one(rest.y, from.y, snap.y, view.y)});
}

void ScrollView::OnScroll(const PointerEvent& event) {
    if (wheel == 0 || dragged || !content)
        return;
    Vec2 way = event.notches * Vec2{wheel, -wheel};
    // A view that scrolls only sideways also takes the notches of an upright wheel.
    if (!vertical)
        way = {way.x != 0 ? way.x : way.y, 0};
    // What an earlier notch has still to roll adds up.
    const Vec2 ahead = goal ? *goal - content->Position().XY() : Vec2{};
    RollTo(Scrolled() + ahead * Vec2{-1, 1} + way);
}

// --- Bars

void ScrollBar::Follow(ScrollView& followed) {
    view = &followed;
    const Vec2 parts = followed.SeenPart(), position = followed.Position();
    const float part = vertical ? parts.y : parts.x;
    const float at = std::clamp(vertical ? position.y : position.x, 0.0f, 1.0f);
    // The view makes this call, so a bar that was switched off can come back.
    if (hides)
        node->SetActive(part < 1);
    if (!knob || !knob->Parent())
        return;
    const Vec2 way = knob->Parent()->Size();
    const float whole = vertical ? way.y : way.x;
    const float length = std::min(whole, std::max(leastKnob, whole * part));
    // Way 400, a quarter seen, position 0.5: the knob is 100 long and runs from 0.375 to 0.625.
    // Its size along the way becomes 0, as the anchors alone give the length.
    const float from = whole > 0 ? at * (whole - length) / whole : 0;
    const float to = whole > 0 ? from + length / whole : 1;
    Anchoring rect = knob->GetAnchoring();
    rect.anchorMin = vertical ? Vec2{0.5f, from} : Vec2{from, 0.5f};
    rect.anchorMax = vertical ? Vec2{0.5f, to} : Vec2{to, 0.5f};
    rect.at = {};
    rect.size = vertical ? Vec2{rect.size.x, 0} : Vec2{0, rect.size.y};
    knob->SetAnchoring(rect);
}

void ScrollBar::OnPointerDown(const PointerEvent& event) {
    Control::OnPointerDown(event);
    if (!knob || !CanInteract())
        return;
    const Vec2 point = ScreenToLocal(*knob, event.position);
    const Rect own = knob->LocalRect();
    // A press beside the knob takes it by its middle, so the OnDrag below brings it under the
    // finger; a press on it moves nothing.
    const Vec2 on = own.Contains(point) ? point - own.min : own.size * 0.5f;
    grabbed = vertical ? on.y : on.x;
    OnDrag(event);
}

void ScrollBar::OnDrag(const PointerEvent& event) {
    if (!knob || !view || !CanInteract())
        return;
    const Node& way = *knob->Parent();
    const Vec2 point = ScreenToLocal(way, event.position) - way.LocalRect().min;
    const Vec2 room = way.Size() - knob->Size();
    const float length = vertical ? room.y : room.x;
    // A knob that fills its way has nowhere to go, and the division below needs a length.
    if (length <= 0)
        return;
    // Way 400, knob 100, grabbed at 50, finger at 200: 150 / 300 = 0.5.
    const float at = std::clamp(((vertical ? point.y : point.x) - grabbed) / length, 0.0f, 1.0f);
    vertical ? view->SetVertical(at) : view->SetHorizontal(at);
}

}  // namespace engine
