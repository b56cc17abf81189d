#pragma once

#include <functional>

#include "engine/scene/Node.h"

namespace N7::Story {

// The last steps of the tutorial, on the screens of the story.
struct StoryTutorial {
    // Leads to the tile of a chapter.
    static void ShowUI(engine::Node& tile);
    // On the map: the last words, after which the player has his own possessions and his way back.
    static void UpdateStateStage(std::function<void()> finished);
};

}  // namespace N7::Story
