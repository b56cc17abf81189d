#pragma once

#include <functional>
#include <string>
#include <vector>

#include "data/api/Quests.h"

namespace Battle {

// What the battle of a new player needs of the tutorial, which registers it before the first scene.
struct BattleTutorial {
    static inline std::function<engine::Shared<N7::Entities::ITransactionUpdate>()> setUp;
    // The pictures on the pages of one step's dialog.
    static inline std::function<std::vector<std::string>(int state)> imagePaths;
    static inline std::function<void()> moveTo;  // opens the screen of the present step
};

}  // namespace Battle
