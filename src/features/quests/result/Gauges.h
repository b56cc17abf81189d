#pragma once

#include <functional>
#include <vector>

#include "app/text/Format.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Node.h"
#include "features/quests/result/ExpGaugeData.h"

// Bars of experience that run through the levels gained, as long as the tween that Play gives. Skipped, they
// show their end.

namespace Battle::BattleResult::UI {

using Callback = std::function<void()>;

// Writes values into the text beside it: <FormatText formatStr="Lv.{0}/{1}"/>.
class FormatText : public engine::Component {
public:
    std::string formatStr;
    engine::Ref<engine::Text> textObj;  // none: the node's own
    MEMBERS(FormatText, Component, formatStr, textObj)

    template <class... Values>
    void Format(const Values&... values) {
        (textObj ? textObj.get() : node->Get<engine::Text>())->text = ::Format(formatStr, values...);
    }
};

// Of a card.
class BattleResultLevelExpInfo : public engine::Component {
public:
    float duration = 1;  // from empty to full
    engine::Ref<FormatText> levelText, addExpText, multiplyRelationText;
    engine::Ref<engine::Text> totalExpText;
    engine::Ref<engine::Image> currentExpGauge, addExpGauge;
    engine::Ref<engine::Node> nextLevelObject, LvMaxImage;
    engine::Ref<engine::Animator> anime;
    MEMBERS(BattleResultLevelExpInfo, Component, duration,
            required(levelText, addExpText, multiplyRelationText, totalExpText, currentExpGauge, addExpGauge,
                     nextLevelObject, LvMaxImage, anime))

    void Setup(int32_t prevLevel, int32_t currentLevel, int32_t maxLevel, int32_t addExp, int32_t currentExp,
               int64_t levelCategory, bool isRelationDisable, bool isAutoPlay);
    engine::Tween Play(Callback levelupCB);
    void Skip();
    void AutoClearAnimationSkip();  // the gain stands there at once

private:
    void Show(const ExpGaugeData& step);
    void Reveal();

    int32_t maxLevel = 0;
    std::vector<ExpGaugeData> gauges;
    engine::Tween gaugeSeq;
    bool isSkip = false, isMax = false, isRelationDisable = false;
};

// Of two characters: a heart whose cover draws back.
class BattleResultRelationInfo : public engine::Component {
public:
    float duration = 1;
    engine::Ref<FormatText> levelText, expText;
    engine::Ref<engine::Image> gauge;
    engine::Ref<engine::Node> levelupObject;
    engine::Ref<engine::Animator> anime, heartAnime;
    MEMBERS(BattleResultRelationInfo, Component, duration,
            required(levelText, expText, gauge, levelupObject, anime, heartAnime))

    // May be called again. It stays hidden until it is played.
    void Setup(int32_t prevLevel, int32_t nextLevel, int32_t addExp, int64_t currentExp);
    engine::Tween Play();
    void Skip();
    void AutoClearAnimationSkip();  // the gain stands there at once
    void ShowAndResetHeart();
    void Disable();

private:
    void Show(const ExpGaugeData& step);
    void SetHeartLevel(int32_t level);

    std::vector<ExpGaugeData> gauges;
    std::vector<engine::Ref<engine::Node>> levelupTempList;
    engine::Tween gaugeSeq;
    bool isSkip = false, isDisable = true;
};

// Of the player. Between two ranks it waits until `resume` is called.
class BattleResultUserExpInfo : public engine::Component {
public:
    using Rankup = std::function<void(int32_t rankLeft, Callback resume)>;

    float duration = 1;
    engine::Ref<FormatText> levelText, addExpText, totalExpText;
    engine::Ref<engine::Image> currentExpGauge, addExpGauge;
    engine::Ref<engine::Animator> anime;
    MEMBERS(BattleResultUserExpInfo, Component, duration,
            required(levelText, addExpText, totalExpText, currentExpGauge, addExpGauge, anime))

    void Setup(int32_t prevLevel, int32_t level, int32_t addExp, int32_t currentExp);
    engine::Tween Play(Rankup rankupCb);
    void Skip();

private:
    void Show(const ExpGaugeData& step);

    std::vector<ExpGaugeData> gauges;
    engine::Tween gaugeSeq;
    bool isSkip = false;
};

// The ticking of a count, for as long as the tween plays.
void TickWhile(const engine::Tween& tween);
// A copy of a hidden effect in its place, switched on.
engine::Node& PlayCopyOf(engine::Node& effect);

}  // namespace Battle::BattleResult::UI
