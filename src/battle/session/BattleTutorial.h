#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "data/api/Quests.h"

namespace Battle {

// What the battle of a new player needs of the tutorial, which registers it before the first scene.
struct BattleTutorial {
    struct PageData {
        std::optional<std::string> title, image_path, description;
    };
    static std::vector<PageData> PagesOf(int state) { return pages ? pages(state) : std::vector<PageData>(); }

    static inline std::function<engine::Shared<N7::Entities::ITransactionUpdate>()> setUp;
    static inline std::function<std::vector<PageData>(int state)> pages;  // of one step's dialog
    static inline std::function<void()> moveTo;  // opens the screen of the present step
};

}  // namespace Battle
