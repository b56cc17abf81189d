#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Text;
}

// Makes its node as high as a text in it needs, which keeps its margins.
class GrowWithText : public engine::Component {
public:
    engine::Ref<engine::Text> text;
    engine::Ref<engine::Node> window;  // where the text scrolls: then this keeps its margins
    float least = 0, most = 1000;
    MEMBERS(GrowWithText, Component, text, window, least, most)

    void OnEnable() override { Fit(); }
    void OnLateUpdate() override { Fit(); }

private:
    void Fit();
};
