#pragma once

#include "data/player/StoryData.h"

namespace Battle {

// The part "base" of the pause dialog, which tells what the stage is and what it brings.
struct IStageDetail {
    virtual ~IStageDetail() = default;

    virtual void SetupDialog(const N7::Data::StageData& stage, int64_t pagenum,
                             N7::Data::Row<N7::Data::MasterChapterData> chapter) = 0;
    virtual void SetStaminaUsage(int stamina, const N7::Data::EpisodeData& chapter,
                                 const N7::Data::StageData& quest) = 0;
};

}  // namespace Battle
