#pragma once

#include "engine/draw/Image.h"

// Shows the circle that fits into its picture: a square icon in a round frame.
class RoundImage : public engine::Image {
public:
    MEMBERS(RoundImage, Image)

    void Paint(engine::Painter& painter) override;
};
