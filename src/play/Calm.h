#pragma once

#include <string>
#include <vector>

#include "engine/base/Math.h"

namespace play {

// Watches the screen come to rest. What loops for ever does not disturb it.
class Calm {
public:
    Calm();

    // Ask once in each frame.
    bool HasCome();
    const std::string& LastStir() const { return lastStir; }

private:
    std::string Stir();  // empty when there is none

    double lastStirredAt;
    std::string lastStir;
    std::vector<engine::Vec2> scrolled;  // of all lists, a frame ago
};

}  // namespace play
