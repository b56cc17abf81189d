#pragma once

#include "engine/draw/Camera.h"
#include "engine/scene/Node.h"

namespace Battle {

// Keeps the whole field in view on any screen, and the HUD from drifting apart on very wide ones. What it
// isn't given it leaves alone.
class BattleCameraScaller : public engine::Component {
public:
    static constexpr float THRESHOULD_ASPECT = 0.5625f;  // height by width; below it a screen counts as wide

    engine::Ref<engine::Camera> cam;
    float width = 1920;  // so much of the world is always seen
    float pixelPerUnit = 100;
    engine::Ref<engine::Node> fetchRectHeader, fetchRectFooter;  // both fill their parent
    MEMBERS(BattleCameraScaller, Component, cam, width, pixelPerUnit, fetchRectHeader, fetchRectFooter)

    void OnCreate() override { OnUpdate(); }
    void OnUpdate() override;

private:
    engine::Vec2 fittedTo;
};

}  // namespace Battle
