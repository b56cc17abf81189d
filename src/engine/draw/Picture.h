#pragma once

#include <functional>
#include <memory>
#include <optional>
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
    Pixels Read() const { return Load(0); }  // loads them anew each time
    // Loads the pixels now and keeps them, so that no later frame waits for them, in whatever size. Where
    // nothing is drawn, it does nothing.
    void Preload();
    void DropPreloaded() { preloaded.reset(); }
    // While a window is open, a worker loads it now, for a canvas on which it is so high, and a large one is
    // handed to the renderer in a frame of its own. Its `load` must bear being called on another thread.
    static void LoadAhead(const std::shared_ptr<Picture>& picture, float canvasUnits);
    static inline bool isLoadingAhead = false;  // the screen says so

private:
    friend class PictureLoader;
    struct Ahead;
    static constexpr int levels = 4;
    static int LevelFor(float shrunk);
    Pixels Load(int level) const;

    std::function<Pixels()> load;
    std::weak_ptr<Ahead> ahead;
    std::optional<Pixels> preloaded;
    Region regions[levels], blurred;
};

}  // namespace engine
