#pragma once

#include <functional>

#include "engine/scene/Routine.h"
#include "screens/ScenePathList.h"

namespace N7::Scene {

// The screens to which the server sends a player: from a mission, a banner or a campaign.
struct Destination {
    // Does nothing for an empty one. The shop lies over the present screen, since closing it leads nowhere.
    static void Open(const APISceneInfo& where);

    // Runs as long as the screen that starts it, which may show what a purchase has changed.
    static engine::Routine AfterEachShopVisit(std::function<void()> refresh);
};

}  // namespace N7::Scene
