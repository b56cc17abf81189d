#pragma once

#include "engine/draw/Image.h"
#include "engine/motion/Tween.h"

// The painted land below the map; one episode's fades into the next.
class MapBackground : public engine::Component {
public:
    engine::Ref<engine::Image> background, backgroundNext;  // the second lies behind the first
    MEMBERS(MapBackground, Component, required(background, backgroundNext))

    void ChangeBackGround(int64_t background_id);

private:
    engine::Tween transitAnimation;
};
