#pragma once

#include <vector>

#include "engine/draw/Camera.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"

// The surroundings of a battle, which fade while it goes on.
class OutOfView : public engine::Component {
public:
    std::vector<engine::Ref<engine::Image>> defaultImage;
    engine::Ref<engine::Canvas> viewCanvas;
    engine::Ref<engine::Camera> useCamera;  // none: the main one
    MEMBERS(OutOfView, Component, defaultImage, viewCanvas, useCamera)

    void ToBattle(float duration) { Fade(0, duration); }
    void ToDefault(float duration) { Fade(1, duration); }

    void OnCreate() override;

private:
    void Fade(float alpha, float duration);
};
