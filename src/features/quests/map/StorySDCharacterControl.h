#pragma once

#include "engine/scene/Component.h"
#include "ui/widgets/SpriteAnimator.h"

// The figure on the map: runs while its node moves, and stands about while it doesn't.
class StorySDCharacterControl : public engine::Component {
public:
    engine::Ref<SpriteAnimator> idle, moving;
    MEMBERS(StorySDCharacterControl, Component, required(idle, moving))

    void OnStart() override { idle->StartAnimation(); }
    void OnFixedUpdate() override;

private:
    enum class State { Idle, Run };

    State state = State::Idle;
    std::optional<engine::Vec2> firstOfPair;  // steps are compared two by two
};
