#include "engine/controls/Gestures.h"

#include "engine/base/Time.h"
#include "engine/controls/Input.h"

namespace engine {

COMPONENT(LongPress)
COMPONENT(DragCatcher)
COMPONENT(Flick)
COMPONENT(TapCatcher)

void LongPress::OnPointerDown(const PointerEvent&) {
    due = Time::real + seconds;
}

void LongPress::OnUpdate() {
    if (due == 0 || Time::real < due)
        return;
    due = 0;
    if (EventSystem* const system = EventSystem::Current())
        system->ForgetClick();
    const Ref<LongPress> self = this;
    press.Run();
    if (self)
        pressed.Send();
}

void Flick::OnBeginDrag(const PointerEvent&) {
    until = Time::real + seconds;
}

void Flick::OnEndDrag(const PointerEvent& event) {
    const auto direction = [this](float way) {
        return std::abs(way) < least ? 0.0f : way < 0 ? -1.0f : 1.0f;
    };
    const Vec2 way{direction(event.Way().x), direction(event.Way().y)};
    if (Time::real > until || way == Vec2{})
        return;
    const Ref<Flick> self = this;
    flick.Run(WriteText(way));
    if (self)
        flicked.Send(way);
}

void TapCatcher::OnUpdate() {
    if (!Input::WentDown())
        return;
    const Ref<TapCatcher> self = this;
    tap.Run();
    if (self)
        tapped.Send();
}

}  // namespace engine
