/*
 * Declares the pause screen's side of IStageDetail, which is filled by two separate calls, one for
 * names and stars and one for stamina.
 */
#pragma once

#include "battle/flow/IStageDetail.h"
#include "engine/draw/Text.h"

namespace Battle {

// Reminds a player who pauses of where he is.
class PauseBoard : public engine::Component, public IStageDetail {
public:
    // The chapter may be an empty row.
    void SetupDialog(const N7::Data::StageData& stage, int64_t pagenum,
                     N7::Data::Row<N7::Data::MasterChapterData> chapter) override;
    void SetStaminaUsage(int stamina, const N7::Data::EpisodeData& chapter,
                         const N7::Data::StageData& quest) override;

    engine::Ref<engine::Text> chapterName, stageName, staminaUsage;
    // Lit from the front, as many as the stage's star count.
    std::vector<engine::Ref<engine::Node>> stars;
    MEMBERS(PauseBoard, Component, chapterName, stageName, staminaUsage, stars)
};

}  // namespace Battle
