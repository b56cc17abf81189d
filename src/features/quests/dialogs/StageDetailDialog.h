#pragma once

#include "battle/flow/IStageDetail.h"
#include "data/master/QuestTables.h"
#include "data/rules/ConstsSettings.h"
#include "data/rules/StageRewards.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "ui/widgets/BaseImageChanger.h"

// What one star of a stage brings, and whether it has.
class RewardItem : public engine::Component {
public:
    engine::Ref<engine::Image> star;
    engine::Ref<engine::Node> receivedImage, thumb;
    engine::Ref<engine::Text> stack;
    MEMBERS(RewardItem, Component, required(star, receivedImage, thumb, stack))

    void SetupData(const N7::Data::StageReward& reward, bool received);

    void OnStart() override;
};

// The board of a stage, before a sortie and in the battle's pause.
class StageDetailDialog : public engine::Component, public Battle::IStageDetail {
public:
    using Swappers = std::vector<engine::Ref<N7::Utils::ImageSwapper>>;

    engine::Ref<engine::Text> questStageNumber, questLabel, stageTitle;  // chapter, episode, stage
    std::vector<engine::Ref<RewardItem>> rewardItems;
    engine::Ref<engine::Text> staminaUse, staminaType, difficulty, clearTimer, exchangePointText;
    engine::Ref<engine::Node> normalStaminaIcon, beginnerCampaignStaminaIcon, eventStaminaIcon;
    Swappers enemyElements, starsOverall;
    Swappers goals;  // what earns a star each, in the order of the report
    engine::Ref<engine::Node> exchangePointContainer, autoClearTextContainer, autoClearBunttonContainer;
    MEMBERS(StageDetailDialog, Component,
            required(questStageNumber, questLabel, stageTitle, rewardItems, staminaUse, staminaType,
                     difficulty, clearTimer, exchangePointText, normalStaminaIcon,
                     beginnerCampaignStaminaIcon, eventStaminaIcon, enemyElements, starsOverall, goals,
                     exchangePointContainer, autoClearTextContainer, autoClearBunttonContainer))

    void SetupDialog(const N7::Data::StageData& stage, int64_t pagenum,
                     N7::Data::Row<N7::Data::MasterChapterData> chapter) override;
    void SetStaminaUsage(int stamina, const N7::Data::EpisodeData& chapter,
                         const N7::Data::StageData& quest) override;
    // Where tickets can be used: the button for it, or how to earn that.
    void SetupAutoClearButton(const N7::Data::StageData& stage);

private:
    void ShowPrice(const N7::Data::StageData& stage, N7::Data::StoryEventType kind);
    void ChangeVisibleExchangePointContainer(bool shown, int points);
    void ShowGoals(const N7::Data::StageData& stage);
};

// A character, and whether a stage lets him in.
class RestrictionIcon : public engine::Component {
public:
    engine::Ref<engine::Image> icon;
    engine::Ref<engine::Text> label;
    engine::Ref<engine::Node> possibleIcon, imPossibleIcon;
    MEMBERS(RestrictionIcon, Component, required(icon, label, possibleIcon, imPossibleIcon))

    void SetCharaType(N7::Data::ConstsSettings::PlayerCharaType type, bool allowed);
};

// The board of a stage that not everybody may enter: a second tab says who may.
class RestrictionDetailDialog : public StageDetailDialog {
public:
    engine::Ref<engine::Node> detail, restriction;
    engine::Ref<engine::Image> detailBg, restrictionBg;
    engine::Sprite switchTabOn, switchTabOff;
    engine::Ref<RestrictionIcon> charaIconTemplate;
    MEMBERS(RestrictionDetailDialog, StageDetailDialog,
            required(detail, restriction, detailBg, restrictionBg, charaIconTemplate), switchTabOn,
            switchTabOff)
    ACTIONS(OnChangeToDetail, OnChangeToRestriction)

    // Only the first call counts.
    void SetupIcon(const std::optional<std::vector<int32_t>>& allowedIds);
    void OnChangeToDetail() { ShowTab(*detail); }
    void OnChangeToRestriction() { ShowTab(*restriction); }

private:
    void ShowTab(const engine::Node& page);

    bool hasIcons = false;
};
