#pragma once

#include "engine/scene/Component.h"

// Characters that can be touched on the map. On no screen yet.
class ToucheLayerSet : public engine::Component {
public:
    MEMBERS(ToucheLayerSet, Component)
    void OnStart() override;
};
