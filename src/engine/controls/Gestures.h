#pragma once

#include "engine/controls/EventSystem.h"
#include "engine/scene/Action.h"
#include "engine/scene/Streams.h"

namespace engine {

// Hears of every touch on the screen while it is active, whatever lies there. Whether the touch goes on to
// what lies behind is a matter of the picture on its node.
class TapCatcher : public Component {
public:
    Action tap;
    MEMBERS(TapCatcher, Component, tap)

    Stream<> Tapped() const { return tapped; }

    void OnUpdate() override;

private:
    Subject<> tapped;
};

}  // namespace engine
