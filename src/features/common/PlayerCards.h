#pragma once

#include <functional>

namespace N7::Scene {
class SceneRootController;
}

namespace N7::Card {

// Cards and accessories anew from the server, for a screen that then goes on. What fails ends there: the
// screen's own handlers tell the player.
struct PlayerCards {
    static void Load(Scene::SceneRootController& screen, std::function<void()> then = {});
};

}  // namespace N7::Card
