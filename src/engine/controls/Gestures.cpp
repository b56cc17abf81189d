/*
 * Runs an action and then sends to a stream in each frame with a press, except the frame of
 * switching on.
 */
#include "engine/controls/Gestures.h"

#include "engine/base/Time.h"
#include "engine/controls/Input.h"

namespace engine {

COMPONENT(TapCatcher)

void TapCatcher::OnEnable() {
    switchedOn = Time::frame;
}

void TapCatcher::OnUpdate() {
    if (!Input::WentDown() || Time::frame == switchedOn)
        return;
    // The action may destroy this catcher, and its stream with it.
    const Ref<TapCatcher> self = this;
    tap.Run();
    if (self)
        tapped.Send();
}

}  // namespace engine
