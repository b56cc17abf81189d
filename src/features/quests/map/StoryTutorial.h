#pragma once

#include <functional>

#include "engine/scene/Routine.h"
#include "ui/tutorial/TutorialRootController.h"

namespace N7::Story {

// The last steps of the tutorial, on the screens of the story.
struct StoryTutorial {
    // The tutorial registers how it points at a node and how it explains a step. Without them the steps are
    // taken in silence.
    static inline std::function<void(engine::Node& target)> pointAt;
    static inline std::function<void(Tutorial::TutorialState step, int delayMilliseconds,
                                     std::function<void()> dismissed)>
        explain;

    // Leads to the tile of a chapter.
    static void ShowUI(engine::Node& tile);
    // On the map: the last words, after which the player has his own possessions and his way back.
    static void UpdateStateStage(std::function<void()> finished);
};

}  // namespace N7::Story
