#pragma once

#include "app/time/DateTime.h"

namespace N7::Scene {

// The game's own day begins at four in the morning.
struct GameDay {
    static DateTime Of(DateTime moment);
    // Whether one may have begun in between on the server, whose clock can differ a little from the device's.
    static bool MayHaveBegun(DateTime from, DateTime to);
    // Since a screen last asked by GlobalNavSceneRootController::CheckUpdateDate.
    static bool HasChanged();
};

}  // namespace N7::Scene
