#pragma once

#include "data/master/QuestTables.h"
#include "data/player/StoryData.h"
#include "data/rules/StageRewards.h"
#include "engine/draw/Text.h"
#include "features/quests/dialogs/ClearType.h"

// One line of the dialog after a clear: a reward, or what has opened.
class ClearRewardItem : public engine::Component {
public:
    engine::Ref<engine::Text> firstLabel, secondLabel;
    engine::Ref<engine::Node> itemIcon;
    MEMBERS(ClearRewardItem, Component, required(firstLabel, secondLabel, itemIcon))

    void Setup(const std::string& first, const std::string& second);
    void SetupItem(const N7::Data::StageReward& reward);
};

// Celebrates the end of an episode, or all its stars.
class StageClearDialog : public engine::Component {
public:
    using Stage = N7::Data::AbstractMasterStageData;

    engine::Ref<engine::Text> chapterNumber, chapterName;  // the chapter, and the episode
    engine::Ref<engine::Node> stageComponent, itemComponent, stageClearText, maxStarClearText, character;
    engine::Ref<ClearRewardItem> stageReward;
    std::vector<engine::Ref<ClearRewardItem>> itemReward;
    MEMBERS(StageClearDialog, Component,
            required(chapterNumber, chapterName, stageComponent, itemComponent, stageClearText,
                     maxStarClearText, character, stageReward, itemReward))

    // With its rewards; tells those that it shows.
    std::vector<N7::Data::StageReward> SetupData(const Stage& stage, ClearType type);
    // With the stage that has opened.
    void SetupDataStage(const Stage& prev, const Stage& opened, ClearType type);

    void OnStart() override;

private:
    void ShowHeading(const Stage& stage, ClearType type);
};

// Tells of a new book in the album.
class NewMemoryDialog : public engine::Component {
public:
    engine::Ref<engine::Text> storyTitle;
    MEMBERS(NewMemoryDialog, Component, required(storyTitle))

    void SetName(const std::string& name) { storyTitle->text = name; }
    void SetupData(int64_t id);  // an unknown book shows as the first one
};
