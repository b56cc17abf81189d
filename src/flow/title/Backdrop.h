#pragma once

#include "engine/scene/Component.h"

// A picture of several layers: grows with its own proportions until it covers its parent.
class Backdrop : public engine::Component {
public:
    MEMBERS(Backdrop, Component)

    void OnCreate() override { Fit(); }
    void OnLateUpdate() override { Fit(); }

private:
    void Fit();
};
