#pragma once

#include <array>

#include "data/master/MasterEnumerations.h"

namespace N7::Data {

struct AbstractMasterStageData;

// One of the things that a stage brings once. Coins and points need an id too: any but 0.
struct StageReward {
    int64_t contentId = 0;
    ItemCategory category{};
    int32_t quantity = 0;

    bool IsEmpty() const { return contentId == 0; }
};
using StageRewards = std::array<StageReward, 3>;

// For the first, second and third star.
StageRewards ScoreRewardsOf(const AbstractMasterStageData& stage);
// For the first clear.
StageRewards FinishedRewardsOf(const AbstractMasterStageData& stage);
// For all stars of its episode, at its difficulty.
StageRewards AllStarsRewardsOf(const AbstractMasterStageData& stage);

}  // namespace N7::Data
