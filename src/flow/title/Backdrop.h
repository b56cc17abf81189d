#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/Node.h"

// A picture of several layers: grows with its own proportions until it covers its parent.
class Backdrop : public engine::Component {
public:
    // So high above its lower edge, which sinks on very wide screens, it stays in sight.
    float top = 0;
    // Hangs by the middle of its right edge, and shrinks where the left or lower one would be cut off.
    engine::Ref<engine::Node> title;
    MEMBERS(Backdrop, Component, top, title)

    void OnCreate() override { Fit(); }
    void OnLateUpdate() override { Fit(); }

private:
    void Fit();
};
