#pragma once

#include "data/player/StoryData.h"
#include "data/rules/StageRewards.h"
#include "features/quests/brave/BraveButton.h"
#include "features/quests/dialogs/ClearType.h"
#include "features/quests/map/StageLinks.h"
#include "ui/dialogs/ModalObject.h"

namespace N7::Story {

// The dialogs of the map. Those after a stage wait for one another.
class SelectStagePageDialogHelper : public engine::Component {
public:
    static constexpr const char* AutoClearButton = "autoClear";

    std::vector<int64_t> episodeIdToOpen{1002};  // who has cleared one of these is asked for a rating
    engine::Ref<BraveButton> openStrategyButton;
    MEMBERS(SelectStagePageDialogHelper, Component, episodeIdToOpen, required(openStrategyButton))

    // The board of a stage, and a warning over it when no more food fits. Await it: yes is a sortie, one
    // with tickets when the AutoClearButton was pressed.
    Modal ShowUdonFullDialog(const Data::StageData& stage, const Data::ChapterData& chapter);

    void ShowClearDialog(const Data::StageData& stage, ClearType type);
    // Tells each opening once.
    void ShowStageDialog(const StageRow& prev, const StageRow& opened, ClearType type);
    void ShowFreeGachaDialog();
    // Nothing is shown, and nothing waits.
    bool IsDone() const;

    void OnStart() override;

private:
    void FollowUp(const std::vector<Data::StageReward>& rewards);
    void PrepareCombining(const std::vector<Data::StageReward>& rewards);
    engine::Routine ShowCombining();

    std::optional<engine::RoutineRef> cardReading;  // begun when the dialog at hand shows a duplicate
    bool isCombining = false;                       // the other dialogs have stepped aside
    std::pair<int64_t, int64_t> lastOpening;        // the stage that was cleared, and the one that it opened
};

}  // namespace N7::Story
