#pragma once

#include <optional>

#include "data/player/StoryData.h"
#include "engine/base/Math.h"

enum class ChapterType : int32_t { Scenario, Event };
ENUM_NAMES(ChapterType, Scenario, Event)

// Where the player stands on the map of a chapter.
struct SelectQuestCache {
    int page = 0;
    int64_t charaLocQuestId = -1;  // the stage under the figure's feet; -1: none
    int difficulty = 0;
};

// The stage that the player has chosen on the map.
struct QuestSelection {
    N7::Data::StageData stage;
    N7::Data::EpisodeData episode;
    N7::Data::ChapterData chapter;
    SelectQuestCache position;
};

// All that the screens of a quest tell each other while scenes come and go: from the map through sortie,
// story and battle to the result and back.
struct QuestSession {
    static QuestSession& Get();

    // The battle and the deck screen share these three.
    static int64_t& SelectedChapterId();
    static bool& ShowScenario();  // true: the stage's stories are skipped
    static int& LastPage();       // the party to show next; -1: none

    // Empty until a stage was chosen, as in a battle that goes on after a restart.
    const std::optional<QuestSelection>& BattleData() const { return battleData; }
    void Select(std::optional<QuestSelection> selection);

    ChapterType CurrentChapterType = ChapterType::Scenario;
    engine::Vec2 chapterListAt;                   // where the list was left for a map
    int lastCheckMinute = -60;                    // of the hour, when the chapters were read last
    std::optional<SelectQuestCache> parentCache;  // where the map opens next
    bool AttackingFlag = false;                   // the last question before a sortie is open
    bool AutoPlay = false;                        // the sortie is one with tickets
    std::optional<bool> showsStories;             // the player's own answer for the chosen stage
    bool returnToDeck = false;                    // the supporters were opened from the party
    int64_t transactionId = 0;                    // of a stage without a battle, until it is reported
    bool RefreshData = false;                     // the map may load anew after the dialogs of a result

private:
    std::optional<QuestSelection> battleData;
};
