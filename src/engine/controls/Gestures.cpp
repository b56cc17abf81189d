#include "engine/controls/Gestures.h"

#include "engine/controls/Input.h"

namespace engine {

COMPONENT(TapCatcher)

void TapCatcher::OnUpdate() {
    if (!Input::WentDown())
        return;
    const Ref<TapCatcher> self = this;
    tap.Run();
    if (self)
        tapped.Send();
}

}  // namespace engine
