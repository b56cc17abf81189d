#pragma once

#include "engine/scene/Component.h"

namespace N7::Utils {

// Fits a page that covers the screen between the bars at the top and the bottom.
class WindowResizer : public engine::Component {
public:
    MEMBERS(WindowResizer, Component)

    float TopDisplacement = 0, BottomDisplacement = 0;

    void OnStart() override;
};

}  // namespace N7::Utils
