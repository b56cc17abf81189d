#pragma once

#include "engine/draw/Image.h"
#include "engine/draw/Text.h"

namespace pemmit::Scenario::UI {

// The speaker's name on a plate that grows with it.
class ActorNameView : public engine::Component {
public:
    engine::Ref<engine::Text> uiText;
    engine::Ref<engine::Image> nameBG;
    float DEFAULT_BG_WIDTH = 400;  // the narrowest plate
    float SIDE_SPACE = 140;        // what the plate is wider than the name
    MEMBERS(ActorNameView, Component, required(uiText), nameBG, DEFAULT_BG_WIDTH, SIDE_SPACE)

    void SetName(const std::string& name);
};

}  // namespace pemmit::Scenario::UI
