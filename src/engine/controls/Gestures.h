#pragma once

#include "engine/controls/EventSystem.h"
#include "engine/scene/Action.h"
#include "engine/scene/Streams.h"

namespace engine {

// Hears of every touch on the screen while it is active, whatever lies there, but never of the one that has
// switched it on. Whether the touch goes on to what lies behind is a matter of the picture on its node.
class TapCatcher : public Component {
public:
    Action tap;
    MEMBERS(TapCatcher, Component, tap)

    Stream<> Tapped() const { return tapped; }

    void OnEnable() override;
    void OnUpdate() override;

private:
    int64_t switchedOn = 0;  // in that frame
    Subject<> tapped;
};

}  // namespace engine
