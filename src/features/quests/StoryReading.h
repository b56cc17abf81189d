#pragma once

#include <any>
#include <memory>
#include <string>

#include "assets/IADVData.h"
#include "engine/scene/Routine.h"

namespace N7::Story {

// The way from the quests into a story, and on from there.
struct StoryReading {
    // On to `prevNextScene`, also for whoever doesn't see it. Of a memory `book` tells the album that it was
    // read.
    static void LoadADVScene(const std::string& scenarioID, const std::string& prevNextScene,
                             std::shared_ptr<IADVData> book = nullptr);
    // The map below loads anew when the player comes back.
    static void LoadSceneSingle(const std::string& scenePath, std::any param = {}, bool addHistory = false,
                                bool isAppendScene = false);
    // The chosen stage, which has no battle: up to its story, and after it up to the result.
    static engine::Routine DailyQuestStart();
    static engine::Routine DailyEndQuest();
};

}  // namespace N7::Story
