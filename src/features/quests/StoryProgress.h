#pragma once

#include <optional>

#include "data/player/StoryData.h"
#include "engine/scene/Routine.h"

namespace N7::Story {

// Brings the player's progress through chapters, episodes and stages into the DataStore. The screen is Busy
// meanwhile; after a failure the player is told, and the routine that awaits one of these ends.
struct StoryProgress {
    // The chapters. What was read some minutes ago is dropped first.
    static engine::Routine LoadStages();
    // The episodes of a chapter that has none yet, and the price of weekday stamina.
    static engine::Routine LoadChapters(int64_t Id);
    static engine::Routine LoadWeekdayPrice();
    static engine::Routine LoadStagesOf(engine::Shared<Data::ChapterNode> chapter);
    // With any `currentEpisodeID`, the episodes of all chapters too.
    static engine::Routine RefreshStagesAndChapters(std::optional<int64_t> currentEpisodeID,
                                                    bool refreshChapter);
};

}  // namespace N7::Story
