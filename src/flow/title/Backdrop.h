#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/Node.h"

// A picture of several layers: grows with its own proportions until it covers its parent.
class Backdrop : public engine::Component {
public:
    // Hangs by its right edge, and shrinks where the left one would be cut off.
    engine::Ref<engine::Node> title;
    MEMBERS(Backdrop, Component, title)

    void OnCreate() override { Fit(); }
    void OnLateUpdate() override { Fit(); }

private:
    void Fit();
};
