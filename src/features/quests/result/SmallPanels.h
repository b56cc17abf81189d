/*
 * Declares panels that their owner fills with Setup where they have data, shows with Play and
 * closes with End. The rank panel differs in that its Play takes a callback, which OnNext
 * releases, so a caller can wait for the player. The friend panel passes each of its two optional
 * cards on to a small component of its own.
 */
#pragma once

#include "engine/controls/Button.h"
#include "engine/draw/CanvasGroup.h"
#include "features/quests/result/BattleResultParameter.h"
#include "features/quests/result/Gauges.h"
#include "ui/widgets/RecordTitleThumbnail.h"

// What lies over the result for a moment: a new rank, the offer of a friend, the question of a rematch.

namespace Battle::BattleResult::UI {

// Shows one rank step at a time, picked by the rank that is left. Setup has to hand over the steps
// first; without them each Play just calls back.
class BattleResultRankupPanelController : public engine::Component {
public:
    engine::Ref<engine::Text> prevUserLevelText, nextUserLevelText, prevStaminaText, nextStaminaText;
    engine::Ref<engine::Text> prevFriendText, nextFriendText, prevUdonText, nextUdonText;
    engine::Ref<engine::Node> nextUserLevelObj, nextStaminaObj, nextFriendObj, nextUdonObj;  // for what grows
    MEMBERS(BattleResultRankupPanelController, Component,
            required(prevUserLevelText, nextUserLevelText, prevStaminaText, nextStaminaText, prevFriendText,
                     nextFriendText, prevUdonText, nextUdonText, nextUserLevelObj, nextStaminaObj,
                     nextFriendObj, nextUdonObj))
    ACTIONS(OnNext)

    int32_t PlayedLevel = 0;  // the rank left in the step shown last

    // Takes the whole table over and replaces the former one.
    void Setup(BattleResultParameter::RankSteps data) { dataLists = std::move(data); }
    // Calls back at once for a rank without a step.
    void Play(int32_t level, Callback cb);
    void OnNext();
    // Only hides the panel and leaves the waiting callback uncalled. SkipRank relies on this to
    // close the panel without resuming the bar.
    void End() { node->SetActive(false); }

private:
    // Keyed by the rank left behind: the step from 10 to 11 is found under 10.
    BattleResultParameter::RankSteps dataLists;
    // Empty unless a shown step still waits for OnNext.
    Callback nextCb;
};

class BattleResultFriendCharacterInfo : public engine::Component {
public:
    engine::Ref<FormatText> levelText, addPointText;
    engine::Ref<engine::Node> carcThumbnailRoot;
    MEMBERS(BattleResultFriendCharacterInfo, Component, required(levelText, addPointText, carcThumbnailRoot))

    void Setup(const std::optional<BattleResultFriendPanelParameter::FriendInfo>& p);
};

class BattleResultFriendPanelController : public engine::Component {
public:
    engine::Ref<engine::Text> rankText, userNameText, skillNameText, skillLabelText;
    engine::Ref<RecordTitleThumbnail> recordTitle;
    engine::Ref<BattleResultFriendCharacterInfo> main, sub;
    engine::Ref<engine::Button> requestButton;
    MEMBERS(BattleResultFriendPanelController, Component,
            required(rankText, userNameText, skillNameText, skillLabelText, recordTitle, main, sub,
                     requestButton))

    void Setup(const BattleResultFriendPanelParameter& p);
    void Play() { node->SetActive(true); }
    void End() { node->SetActive(false); }
};

class BattleResultRematchPanelController : public engine::Component {
public:
    engine::Ref<engine::CanvasGroup> panelGroup;
    MEMBERS(BattleResultRematchPanelController, Component, required(panelGroup))

    void Play();
    void End();

private:
    // Held so that Play and End can each stop the other's fade before starting their own.
    engine::Tween fade;
};

}  // namespace Battle::BattleResult::UI
