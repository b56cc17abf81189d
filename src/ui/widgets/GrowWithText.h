#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Text;
}

// Makes its node as high as a text in it needs, which keeps its margins.
class GrowWithText : public engine::Component {
public:
    engine::Ref<engine::Text> text;
    float least = 0, most = 1000;
    MEMBERS(GrowWithText, Component, text, least, most)

    void OnEnable() override { Fit(); }
    void OnLateUpdate() override { Fit(); }

private:
    void Fit();
};
