#pragma once

#include "engine/draw/Image.h"
#include "engine/scene/Node.h"

namespace N7::Card {

// Tells a layout's evolution tab which picture is the card's. It draws nothing itself.
class EvolutionInfoDisplay : public engine::Component {
public:
    engine::Ref<engine::Image> cardImage;
    MEMBERS(EvolutionInfoDisplay, Component, required(cardImage))
};

}  // namespace N7::Card
