#pragma once

#include <optional>

#include "data/player/SortieRecord.h"
#include "engine/base/Math.h"

enum class ChapterType : int32_t { Scenario, Event };
ENUM_NAMES(ChapterType, Scenario, Event)

using N7::Data::SelectQuestCache;

// What the screens of the quests tell each other about themselves while scenes come and go. Which stage was
// chosen, and what came of it, stands in the SortieRecord.
struct QuestSession {
    static QuestSession& Get();

    static int64_t& SelectedChapterId() { return N7::Data::SortieRecord::SelectedChapterId(); }

    ChapterType CurrentChapterType = ChapterType::Scenario;
    engine::Vec2 chapterListAt;                   // where the list was left for a map
    int lastCheckMinute = -60;                    // of the hour, when the chapters were read last
    std::optional<SelectQuestCache> parentCache;  // where the map opens next
    bool AttackingFlag = false;                   // the last question before a sortie is open
    bool AutoPlay = false;                        // the sortie is one with tickets
    bool returnToDeck = false;                    // the supporters were opened from the party
    int64_t transactionId = 0;                    // of a stage without a battle, until it is reported
    bool RefreshData = false;                     // the map may load anew after the dialogs of a result
};
