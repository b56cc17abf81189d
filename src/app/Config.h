#pragma once

#include "engine/base/Math.h"

namespace N7::Config {

// Under these the stores know the game; 0 where it isn't sold.
struct AppConfig {
    static constexpr int64_t iOSAppId = 0;
    static constexpr const char* androidAppId = "jp.verdane.brindleway";
};

struct SystemConfig {
    static constexpr engine::Vec2 Resolution{1600, 1080};  // of all canvases, in their units
};

}  // namespace N7::Config
