#pragma once

#include <vector>

#include "engine/Camera.h"
#include "engine/Canvas.h"
#include "engine/Image.h"
#include "engine/Text.h"

// A number.
class CountDisplayView : public engine::Component {
public:
    engine::Ref<engine::Text> text;
    MEMBERS(CountDisplayView, Component, text)

    void SetCount(int count) {
        if (text)
            text->text = std::to_string(count);
    }
};

// A place in a layout where an entry of a list belongs.
class SlotPlacement : public engine::Component {
public:
    int DataIndex = 0;
    MEMBERS(SlotPlacement, Component, DataIndex)
};

// Characters that can be touched on the map.
class ToucheLayerSet : public engine::Component {
public:
    MEMBERS(ToucheLayerSet, Component)
    void OnStart() override;
};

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

namespace N7::Utils {

// Fits a page that covers the screen between the bars at the top and the bottom.
class WindowResizer : public engine::Component {
public:
    MEMBERS(WindowResizer, Component)

    float TopDisplacement = 0, BottomDisplacement = 0;

    void OnStart() override;
};

}  // namespace N7::Utils
