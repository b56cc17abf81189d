#pragma once

#include "engine/scene/Component.h"

// A movie over the whole screen, as long as the factory has its first creator.
class MovieSample : public engine::Component {
public:
    engine::Ref<engine::Node> playerObject;
    MEMBERS(MovieSample, Component, required(playerObject))
    ACTIONS(OnButtonClick)

    void OnButtonClick();
};

// A movie that loops inside a screen. The factory makes such players for the rest of the run.
class MovieExample : public engine::Component {
public:
    engine::Ref<engine::Node> target;
    MEMBERS(MovieExample, Component, required(target))

    void OnStart() override;
};
