#pragma once

#include "features/quests/result/BattleResultParameter.h"
#include "features/quests/result/Gauges.h"

// The first panel after a win: what each pair has gained.

namespace Battle::BattleResult::UI {

class BattleResultCharacterInfo : public engine::Component {
public:
    engine::Ref<engine::Node> levelupObject, carcThumbnailRoot;
    engine::Ref<BattleResultLevelExpInfo> expInfo;
    engine::Ref<engine::Image> charaImage;  // may be missing
    MEMBERS(BattleResultCharacterInfo, Component, required(levelupObject, carcThumbnailRoot, expInfo),
            charaImage)

    // Without a card it hides, and its gauge counts as played.
    void Setup(const std::optional<BattleResultCharaParameter>& p, bool isRelationDisable, bool isAutoPlay);
    engine::Tween Play();
    void Skip();
    void AutoClearAnimationSkip();

private:
    bool isDisable = true;
};

// The level that a pair has reached in the battle, which multiplies its experience.
class BattleResultRankBonusInfo : public engine::Component {
public:
    engine::Ref<engine::Image> rankImage;
    engine::Ref<FormatText> mvpText;
    std::vector<engine::Sprite> rankImages;
    engine::Ref<engine::Animator> anime;
    MEMBERS(BattleResultRankBonusInfo, Component, required(rankImage, mvpText, rankImages, anime))
    ACTIONS(OnAnimationFinish)

    void Setup(int32_t rank);
    engine::Routine Play();
    void Skip();
    void OnAnimationFinish() { isShown = true; }
    void autoClearBonusExpTextShow() { node->SetActive(!isDisable); }  // without a sound

private:
    bool isDisable = true, isShown = false;
};

class BattleResultPairController : public engine::Component {
public:
    float WaitTimeChara = 1;
    engine::Ref<engine::Node> rootObject, mvpPanel;
    engine::Ref<engine::Node> alone;  // stands in for a missing partner
    engine::Ref<BattleResultCharacterInfo> charaMain, charaSub;
    engine::Ref<BattleResultRankBonusInfo> rankInfo;
    engine::Ref<BattleResultRelationInfo> relation;
    MEMBERS(BattleResultPairController, Component, WaitTimeChara,
            required(rootObject, mvpPanel, alone, charaMain, charaSub, rankInfo, relation))

    bool Enable = false;  // the row holds a pair

    void Setup(const BattleResultTeamPanelParameter& p, bool isAutoPlay);
    void Show(bool flg) { rootObject->SetActive(flg); }
    engine::Routine PlayChara();
    void SkipCharaAnimation();
    void AutoClearCharaAnimationSkip();
};

// The rows of a party, and the steps that run through them: all cards, then all hearts, then a short rest.
class TeamPanel : public engine::Component {
public:
    enum class State {
        None,
        ShowAnimation,
        ShowExpBonusAnimation,
        ShowPairAnimation,
        ShowRelationAnimation,
        Finished
    };

    float waitNextPanel = 1, waitExpAnimation = 1, waitRelation = 1, NoLevelupWaitTime = 2;
    std::vector<engine::Ref<BattleResultPairController>> pairs;
    MEMBERS(TeamPanel, Component, waitNextPanel, waitExpAnimation, waitRelation, NoLevelupWaitTime,
            required(pairs))

    Callback onFinish;

    // A pair for which no row is left is not shown.
    void Setup(const std::vector<BattleResultTeamPanelParameter>& param);
    virtual void OnSkip();  // cuts the present step short

protected:
    virtual bool IsAutoPlay() const { return false; }
    void Begin(engine::Routine step);
    engine::Routine ShowPairAnimation();

    State currentState = State::None;
    engine::RoutineRef running;

private:
    void Place(int32_t order, const BattleResultTeamPanelParameter& param);
    void CheckLevelup(const std::vector<BattleResultTeamPanelParameter>& param);
    engine::Routine ShowRelation();
    void OnFinish();

    bool noLevelup = true;
};

// After a battle it slides in, and stamps each pair's rank first.
class BattleResultTeamPanelController : public TeamPanel {
public:
    engine::Ref<engine::Animator> animator;
    MEMBERS(BattleResultTeamPanelController, TeamPanel, required(animator))
    ACTIONS(OnShowAnimationFinish, OnSkip)

    void Play();
    void End() { animator->SetBool("Finished", true); }
    void OnShowAnimationFinish();
    void OnSkip() override;

private:
    engine::Routine ShowRanks();
};

// After tickets the ranks and the gains simply stand there, and only the gauges run.
class AutoPlayResultTeamPanelController : public TeamPanel {
public:
    MEMBERS(AutoPlayResultTeamPanelController, TeamPanel)
    ACTIONS(OnSkip)

    void Play();
    void End();  // no gauge ticks on behind the next page

private:
    bool IsAutoPlay() const override { return true; }
};

}  // namespace Battle::BattleResult::UI
