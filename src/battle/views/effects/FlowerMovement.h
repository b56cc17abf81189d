#pragma once

#include "engine/draw/RawImage.h"

namespace Battle {

// Lets a pattern drift through its image without end. The picture holds the pattern twice in both directions.
// On no screen yet.
class FlowerMovement : public engine::Component {
public:
    engine::Ref<engine::RawImage> image;
    engine::Vec2 directionVector{1, 1};
    float speed = 1;  // patterns a second
    MEMBERS(FlowerMovement, Component, image, directionVector, speed)

    void OnUpdate() override;

private:
    engine::Vec2 drift;  // from 0 to 1
};

}  // namespace Battle
