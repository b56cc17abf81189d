#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/Node.h"

namespace N7::Home {

// Wears the beginner's mark until his missions are done.
class MissionButton : public engine::Component {
public:
    engine::Ref<engine::Node> beginnerIcon, icon;
    MEMBERS(MissionButton, Component, required(beginnerIcon, icon))

    void SetBeginner(bool isBeginner);
};

}  // namespace N7::Home
