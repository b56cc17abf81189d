#pragma once

#include "data/player/FriendData.h"
#include "data/player/StoryData.h"

namespace N7::Data {

// The quest being fought, on its way from the story screens through the battle and back. Mind the names: each
// record of the story stands one level below its own.
struct BattleData {
    ChapterData stage;
    EpisodeData chapter;
    StageData quest;
    int64_t deckId = 0;
    int64_t supporterId = 0;  // the id of the lent card
    int64_t transactionId = 0;
    engine::Shared<FriendPropertyData> supporter;  // nobody when empty
    int32_t stamina_usage = 0;

    RECORD(BattleData, stage, chapter, quest, deckId, supporterId, transactionId, supporter, stamina_usage)
};

}  // namespace N7::Data
