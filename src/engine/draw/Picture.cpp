#include "engine/draw/Picture.h"

#include <utility>

namespace engine {

Picture::~Picture() {
    if (Device* device = Device::Current())
        for (const Region& region : {regions[0], regions[1], regions[2], regions[3], blurred})
            device->Remove(region);
}

void Picture::Preload() {
    if (Device::Current() && !std::exchange(isPreloaded, true))
        load = [pixels = load()] { return pixels; };
}

const Region& Picture::On(Device& device, float shrunk) {
    // Reading two neighbouring pixels for each one on the screen still looks right, more would flicker.
    int level = 0;
    for (; level + 1 < levels && shrunk > 2; shrunk /= 2)
        ++level;
    Region& region = regions[level];
    if (!device.Holds(region)) {
        Pixels pixels = load();
        for (int i = 0; i < level; ++i)
            pixels = pixels.Halved();
        region = device.Add(pixels);
    }
    return region;
}

// Small and softened: stretched to its full size, nothing sharp is left.
const Region& Picture::BlurredOn(Device& device) {
    constexpr int least = 300;
    if (!device.Holds(blurred)) {
        Pixels pixels = load();
        while (std::max(pixels.width, pixels.height) > 2 * least)
            pixels = pixels.Halved();
        for (int i = 0; i < 6; ++i)
            pixels = pixels.Softened();
        blurred = device.Add(pixels);
    }
    return blurred;
}

}  // namespace engine
