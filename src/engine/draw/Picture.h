#pragma once

#include <functional>
#include <string>

#include "engine/draw/Device.h"

namespace engine {

// The pixels behind sprites: loaded and handed to the renderer when first drawn, in halved versions for small
// appearances, and taken away with the last sprite.
class Picture {
public:
    Picture(Vec2 pixels, std::function<Pixels()> load) : size(pixels), load(std::move(load)) {}
    ~Picture();

    const Vec2 size;  // in its own pixels
    // shrunk: how many of its pixels come to lie on one of the screen.
    const Region& On(Device& device, float shrunk);
    const Region& BlurredOn(Device& device);
    // Loads the pixels now and keeps them, so that no later frame waits for them, in whatever size. Where
    // nothing is drawn, it does nothing.
    void Preload();

private:
    static constexpr int levels = 4;
    std::function<Pixels()> load;
    bool isPreloaded = false;
    Region regions[levels], blurred;
};

}  // namespace engine
