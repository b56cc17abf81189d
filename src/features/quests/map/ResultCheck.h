#pragma once

#include "data/player/SortieRecord.h"
#include "features/quests/dialogs/ClearType.h"
#include "features/quests/map/StageLinks.h"

namespace N7::Story {

// What the map has to tell after a stage, in order.
struct ResultNews {
    struct Announcement {
        ClearType type;
        Data::StageData stage;
        StageRow opened;  // empty: it tells the stage's rewards
    };
    std::vector<Announcement> announcements;
    bool refreshChapter = false;  // episodes may have opened
};

// Takes a result into the progress of its chapter. `sortie` knows how all was when the stage was chosen.
ResultNews CheckResult(Data::ChapterNode& chapter, const Data::SortieRecord& sortie,
                       Data::StoryResultData result);

}  // namespace N7::Story
