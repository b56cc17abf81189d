#include "engine/Picture.h"

namespace engine {

Picture::~Picture() {
    if (Device* device = Device::Current())
        for (const Region& region : regions)
            device->Remove(region);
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

}  // namespace engine
