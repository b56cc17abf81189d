#pragma once

#include "engine/scene/Component.h"

namespace engine {

// Cuts off what the nodes below draw outside of this node's rectangle. Touches there go through.
class Mask : public Component {
public:
    MEMBERS(Mask, Component)
};

}  // namespace engine
