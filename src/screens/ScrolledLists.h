#pragma once

#include <string>
#include <vector>

#include "engine/base/Math.h"
#include "engine/scene/Routine.h"

namespace engine {
class Scene;
}

namespace N7::Scene {

// How far a player is in the lists of a screen, by their paths.
using ScrolledLists = std::vector<std::pair<std::string, engine::Vec2>>;

ScrolledLists ScrolledListsOf(const engine::Scene* screen);
// For when he comes back. Lists fill up as replies arrive, so it goes on until each is there again, or until
// he touches the screen or turns the wheel.
engine::Routine ScrollAgain(ScrolledLists lists);

}  // namespace N7::Scene
