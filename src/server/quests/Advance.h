#pragma once

#include "data/api/Quests.h"
#include "server/Calls.h"

namespace server {

// Notes a stage as cleared with so many stars, and gives what comes only once: for the first clear, for each
// new star, and for all stars of the episode at that difficulty. Tells the rewards of the new stars.
std::vector<N7::Data::BattleResultScoreRewards> Advance(Call& call, int64_t stageId, int32_t stars);

// Stories once came with other stages than now: whoever has cleared theirs gets those that he lacks.
void CatchUpStories(Call& call);

// Notes the goals that were reached, and counts them with those of the victories before. The victory itself
// is always worth one star.
int32_t StarsFor(Call& call, int64_t stageId, const N7::Data::BattleResultData& report);

// What each victory on the stage brings of the exchange booth's points.
int32_t ExchangePointsFor(const Call& call, int64_t stageId);

// The stage, its episode and its chapter as they are now.
N7::Entities::QuestResult ResultOn(const Call& call, int64_t stageId,
                                   N7::Data::QuestTransactionBattleInfo info);

}  // namespace server
