#pragma once

#include "engine/controls/Button.h"
#include "engine/draw/Text.h"
#include "engine/motion/Tween.h"
#include "features/common/PairInfo.h"
#include "features/familiarity/FamiliarityRoom.h"

namespace N7::Familiarity {

// A heart that fills step by step.
class HartAssitView : public engine::Component {
public:
    engine::Ref<engine::Image> gray;
    engine::Ref<engine::Animator> beat;
    MEMBERS(HartAssitView, Component, required(gray, beat))

    float Progress() const { return 1 - gray->fill; }
    void SetProgress(float progress) { gray->fill = 1 - progress; }
    void ShowStep(int step);
};

// What two say to each other at their rank.
struct FamiliaritySerifData {
    int64_t mainCharaId = 0, pairCharaId = 0, familiarityRank = 0;

    std::string Serif() const;
    std::string ToString() const;
};

// All about one pair: their names among doodles on a chalkboard, their room, and what their closeness is
// worth in battle.
class FamiliarityDetailView : public engine::Component {
public:
    static constexpr int SHOW_UDON_STEP = 9;

    engine::Ref<FamiliarityRoomAnim> roomAnim;
    engine::Ref<engine::Animator> anim, eraseAnim, speechAnim;
    engine::Ref<Animation::AnimationEventNotifier> animEvent, eraseAnimEvent, speechEvent;
    engine::Ref<HartAssitView> hartFam;
    engine::Ref<NodleView> mainNodle, pairNodle;
    engine::Ref<engine::Text> mainCharaName, pairCharaName, ampersand, speechText;
    engine::Ref<engine::Text> familiarityLv, familiarityHPBonus, familiarityAtkBonus, familiarityCostBonus;
    engine::Ref<engine::Text> assistLv, assistHPBonus, assistAtkBonus;
    std::vector<engine::Ref<engine::Image>> rakugaki;  // one for each step
    std::vector<engine::Ref<engine::Node>> compIcons;  // of the top rank
    engine::Ref<engine::Button> displayHitArea;
    MEMBERS(FamiliarityDetailView, Component,
            required(roomAnim, anim, eraseAnim, speechAnim, animEvent, eraseAnimEvent, speechEvent, hartFam,
                     mainNodle, pairNodle),
            required(mainCharaName, pairCharaName, ampersand, speechText, familiarityLv, familiarityHPBonus,
                     familiarityAtkBonus, familiarityCostBonus),
            required(assistLv, assistHPBonus, assistAtkBonus, rakugaki, compIcons, displayHitArea))

    // From 0 to 10.
    static int GetStepByRank(int rank);

    // The swap effect is for a change of the partner alone.
    void SetData(const PairInfo& pair, bool useSwapEffect);
    void SetData(int64_t mainCharaId, int64_t pairCharaId, int rank, int assist, bool useSwapEffect);
    void OnCreate() override;

private:
    void SetCharacter(bool useSwapEffect);
    void ShowNames();
    void SwapPartnerName();
    void ShowValues();
    void ShowRoom();
    void SetFamiliarityLv(int rank, int cost, double hp, double atk);
    void SetAssitLv(int level, int hp, int atk);
    void SetRakugaki(int step);
    void SetCompIcon(bool isTop);
    void SetNodle(int step);
    void SpeechIdle();
    void SpeechAnim();

    FamiliaritySerifData shown;
    int assistLevel = 0;
    engine::Tween rakugakiSeq, nameSeq, approachSeq;
    bool isSpeaking = false, playAnim = false;
};

}  // namespace N7::Familiarity
