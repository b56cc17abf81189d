#pragma once

#include "engine/scene/Component.h"

// A place in a layout where an entry of a list belongs.
class SlotPlacement : public engine::Component {
public:
    int DataIndex = 0;
    MEMBERS(SlotPlacement, Component, DataIndex)
};
