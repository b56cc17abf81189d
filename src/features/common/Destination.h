#pragma once

#include <functional>

#include "engine/scene/Routine.h"

namespace N7::Scene {

struct APISceneInfo;

// The screens to which the server sends a player: from a mission, a banner or a campaign.
struct Destination {
    // Does nothing for an empty one. The shop lies over the present screen, since closing it leads nowhere.
    static void Open(const APISceneInfo& where);

    // For a screen that may lie below the shop, and shows what a purchase changes beside the cache. While
    // the player goes on to another screen it is not asked.
    static void AfterEachShopVisit(engine::Component& screen, std::function<void()> refresh);
};

}  // namespace N7::Scene
