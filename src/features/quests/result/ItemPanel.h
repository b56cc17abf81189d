#pragma once

#include "engine/controls/ScrollView.h"
#include "features/quests/result/SmallPanels.h"

// The second panel after a win: stars, rank, coins, and the boxes that open one after the other.

namespace Battle::BattleResult::UI {

// The star of one goal, dark until it is played.
class BattleResultClearBonusInfo : public engine::Component {
public:
    engine::Ref<engine::Animator> anime;
    MEMBERS(BattleResultClearBonusInfo, Component, required(anime))
    ACTIONS(OnShowAnimationFinish)

    engine::Routine Play();
    void OnShowAnimationFinish() { isShown = true; }
    void Skip();

private:
    bool isShown = false;
};

// A reward in its box.
class BattleResultTreasureItemInfo : public engine::Component {
public:
    using ItemInfo = BattleResultItemPanelParameter::ItemInfo;

    engine::Ref<engine::Node> goldBox, silverBox, blackBox, tobbleBox;
    engine::Ref<engine::Node> dropOpenAnime, clearFrame, ScenarioEventBonusLabel, itemThumnailRoot;
    engine::Ref<engine::Text> stackText;
    std::vector<engine::Ref<engine::Node>> stars;
    MEMBERS(BattleResultTreasureItemInfo, Component,
            required(goldBox, silverBox, blackBox, tobbleBox, dropOpenAnime, clearFrame,
                     ScenarioEventBonusLabel, itemThumnailRoot, stackText, stars))

    bool Setup(const ItemInfo& item);  // false when it has no picture
    void Play();
    void Skip();

private:
    void SetOpen(bool isOpen);

    ItemInfo info;
};

class BattleResultItemPanelController : public engine::Component {
public:
    enum class State {
        None,
        ShowAnimation,
        ShowClearBonus,
        ShowExp,
        ShowMoney,
        ShowItem,
        ShowTPoint,
        Finished,
        Wait
    };

    float WaitNextPanel = 1, WaitMoneyAnimation = 0.5f, WaitItemOpenBefore = 0.5f, WaitItemNextOpen = 0.5f;
    float AddMoneyAnimationTime = 0.5f;
    engine::Ref<BattleResultUserExpInfo> expInfo;
    engine::Ref<engine::Text> addMoneyText, currentMoneyText, addTPointText, currentTPointText;
    engine::Ref<engine::Node> itemTemplate, skipButton, TPointRoot, itemNotice;
    engine::Ref<engine::ScrollView> scrollView;
    engine::Ref<BattleResultRankupPanelController> rankupPanelCtr;
    // The page of tickets has none of these, and leaves the opening of the boxes to the page after it.
    engine::Ref<BattleResultClearBonusInfo> scenarioBonusStarObj, speedBonusStarObj, nodeadBonusStarObj;
    engine::Ref<engine::Node> nextButton;
    engine::Ref<engine::Button> rematchButton;
    bool opensBoxes = true;
    MEMBERS(BattleResultItemPanelController, Component, WaitNextPanel, WaitMoneyAnimation, WaitItemOpenBefore,
            WaitItemNextOpen, AddMoneyAnimationTime, scenarioBonusStarObj, speedBonusStarObj,
            nodeadBonusStarObj, nextButton, rematchButton, opensBoxes,
            required(expInfo, addMoneyText, currentMoneyText, addTPointText, currentTPointText, itemTemplate,
                     skipButton, TPointRoot, itemNotice, scrollView, rankupPanelCtr))
    ACTIONS(OnShowAnimationFinish, OnSkip)

    Callback onFinish;
    int64_t rankupSpeaker = 0;  // the character who cheers a new rank; 0: nobody

    void Setup(const BattleResultItemPanelParameter& param);
    void Play();
    void OnShowAnimationFinish();
    void OnSkip();  // cuts the present step short
    void End();     // also in the middle of a step
    const std::vector<engine::Ref<BattleResultTreasureItemInfo>>& Items() const { return items; }

private:
    void SetupStars();
    void UpdateClubOrderQuantity(const BattleResultItemPanelParameter::ItemInfo& item);
    void Begin(engine::Routine step);
    engine::Routine PlayClearBonus();
    engine::Routine PlayRankExpAnimation();
    engine::Routine PlayMoneyAnimation();
    engine::Routine PlayItemAnimation();
    engine::Routine OpenBoxes();
    engine::Routine PlayTPointAnimation();
    engine::Tween CountUp(engine::Ref<engine::Text> text, int32_t gained, int32_t now);
    void RankupAnimationCB(int32_t level, Callback cb);
    void SkipRank();
    void OnFinish();

    BattleResultItemPanelParameter p;
    std::vector<engine::Ref<BattleResultTreasureItemInfo>> items;
    std::vector<engine::Ref<BattleResultClearBonusInfo>> earnedStars;
    State currentState = State::None;
    engine::RoutineRef running;
    engine::Tween moneySeq;
};

}  // namespace Battle::BattleResult::UI
