/*
 * Plays the gauges for a card's level, its familiarity and the player's rank. In all three, Setup
 * cuts the gain into steps and shows the first, Play strings the steps into one tween, and Skip
 * kills that tween and shows the end. Setup has to come first, since the other two read its steps.
 * Card and rank gauges share one ticking sound while they run.
 */
#include "features/quests/result/Gauges.h"

#include <algorithm>
#include <array>

#include "assets/SEList.h"
#include "battle/kernel/BattleUtil.h"
#include "engine/scene/World.h"
#include "features/familiarity/FamiliarityDetailView.h"

using N7::Sound::SEList;

namespace Battle::BattleResult::UI {

COMPONENT(FormatText)
COMPONENT(BattleResultLevelExpInfo)
COMPONENT(BattleResultRelationInfo)
COMPONENT(BattleResultUserExpInfo)

namespace {

// The time follows the distance: from 0.6 to 1 takes 0.4 of the duration. The target is passed
// apart from the step because the familiarity gauge runs the other way round. A step that cannot
// be left gets no movement.
void AppendFill(engine::Sequence& sequence, const engine::Ref<engine::Image>& image, const ExpGaugeData& step,
                float fill, float duration) {
    if (!step.noGaugeUpdate)
        sequence.Interval(0.01f).Append(
            FillTo(image, fill, duration * std::max(0.f, step.addedPer - step.curPer)));
}

// One for all who count. Stops with the last one who holds it, so also when a tween ends without a word.
struct Ticking {
    ~Ticking() { BattleUtil::StopSound(index); }
    const int index = BattleUtil::PlayLoopSound(SEList::battle_se_076, true);
};
// Being weak, it does not keep the sound alive itself; the holders do.
engine::Global<std::weak_ptr<Ticking>> ticking;

std::shared_ptr<Ticking> Tick() {
    auto now = ticking->lock();
    // The first to count starts the loop, and whoever joins while it runs shares it.
    if (!now)
        *ticking = now = std::make_shared<Ticking>();
    return now;
}

}  // namespace

void TickWhile(const engine::Tween& tween) {
    // The three callbacks need one common slot: play fills it, pause and end empty it. So the
    // sound rests while a rank-up has paused its gauge, and comes back when the gauge goes on.
    const auto held = std::make_shared<std::shared_ptr<Ticking>>();
    tween.OnPlay([held] { *held = Tick(); }).OnPause([held] { held->reset(); }).OnEnd([held] {
        held->reset();
    });
}

engine::Node& PlayCopyOf(engine::Node& effect) {
    // The original stays as it is and serves as the pattern for further copies.
    engine::Node& copy = engine::Instantiate(effect, effect.Parent());
    copy.SetActive(true);
    return copy;
}

// --- Cards

void BattleResultLevelExpInfo::Setup(int32_t prevLevel, int32_t currentLevel, int32_t highest, int32_t addExp,
                                     int32_t currentExp, int64_t levelCategory, bool hasNoRelation,
                                     bool isAutoPlay) {
    isRelationDisable = hasNoRelation;
    maxLevel = highest;
    // Judged by the level before the gain, so a card that reaches the top just now does not count
    // as maxed yet.
    isMax = prevLevel >= maxLevel;
    addExpText->Format(addExp);
    addExpText->node->SetActive(addExp != 0);
    multiplyRelationText->Format(2);
    gauges =
        ExpGaugeData::Cut(CardLevels(levelCategory), prevLevel, currentLevel, addExp, currentExp, maxLevel);
    Show(gauges.front());
    // Show may have turned this on for a single step; it stays hidden until Play or Skip shows the
    // step again.
    nextLevelObject->SetActive(false);
    if (isAutoPlay && maxLevel >= 100)
        levelText->node->Get<engine::Text>()->size = 26;
}

void BattleResultLevelExpInfo::Show(const ExpGaugeData& step) {
    // At the top level the lower gauge is full and the gain's gauge empty. Otherwise both start at
    // curPer, and the tween moves the gain's gauge alone.
    currentExpGauge->fill = step.noGaugeUpdate ? 1 : step.curPer;
    addExpGauge->fill = step.noGaugeUpdate ? 0 : step.curPer;
    // Names what is missing after the step, not before it: a span of 150 with 80 reached leaves
    // 70.
    totalExpText->text = Format("<size=26>あと </size>{0}", step.nextReqExp - step.addedExp);
    nextLevelObject->SetActive(!step.noGaugeUpdate && step.level >= gauges.back().level);
    levelText->Format(step.level, maxLevel);
    LvMaxImage->SetActive(step.noGaugeUpdate);
    // One trigger is for a card that was at the top before, the other for one that arrives there
    // in this gain.
    if (step.noGaugeUpdate)
        LvMaxImage->Get<engine::Animator>()->SetTrigger(isMax ? "hasMaxed" : "maxed");
}

void BattleResultLevelExpInfo::Reveal() {
    // A card at the top has no gain to show, so the relation bonus takes its place unless that is
    // disabled.
    anime->SetTrigger(isMax && !isRelationDisable ? "relationBonusShows" : "levelExpShows");
}

engine::Tween BattleResultLevelExpInfo::Play(Callback levelupCB) {
    if (isSkip)
        return {};
    Reveal();
    engine::Sequence sequence(this);
    for (const ExpGaugeData& step : gauges) {
        // A new step means that a level was passed, so the callback runs before every step but the
        // first: from level 3 to 5 it runs twice.
        if (&step != &gauges.front())
            sequence.Append(levelupCB);
        sequence.Append([this, step] { Show(step); });
        AppendFill(sequence, addExpGauge, step, step.addedPer, duration);
    }
    // Kept so that Skip can kill it.
    gaugeSeq = sequence;
    TickWhile(gaugeSeq);
    return gaugeSeq;
}

void BattleResultLevelExpInfo::Skip() {
    // Set first, so that a Play that comes after the skip returns an empty tween.
    isSkip = true;
    gaugeSeq.Kill();
    Show(gauges.back());
    // Show leaves the gauge at the start of the last step, so the end is set here. At the top
    // level the empty gauge from Show remains.
    if (!gauges.back().noGaugeUpdate)
        addExpGauge->fill = gauges.back().addedPer;
    Reveal();
}

void BattleResultLevelExpInfo::AutoClearAnimationSkip() {
    anime->PlayFrom(isMax && !isRelationDisable ? "Bonus" : "Gain", 1);
}

// --- Familiarity

void BattleResultRelationInfo::Setup(int32_t prevLevel, int32_t nextLevel, int32_t addExp,
                                     int64_t currentExp) {
    // Undoes an earlier run, so the same view can be set up again: flags, tween and the copies of
    // the level-up effect. A copy may be gone already, hence the check.
    isSkip = isDisable = false;
    gaugeSeq.Kill();
    for (const auto& copy : std::exchange(levelupTempList, {}))
        if (copy)
            engine::Destroy(copy.get());
    levelupObject->SetActive(false);
    expText->Format(addExp);
    gauges = ExpGaugeData::Cut(FamiliarityLevels(), prevLevel, nextLevel, addExp, currentExp);
    Show(gauges.front());
    node->SetActive(false);
}

void BattleResultRelationInfo::Show(const ExpGaugeData& step) {
    // The fill is the part still missing: with 0.6 reached it is 0.4, and at the last level 0.
    gauge->fill = step.noGaugeUpdate ? 0 : 1 - step.curPer;
    levelText->Format(step.level);
    SetHeartLevel(step.level);
}

void BattleResultRelationInfo::SetHeartLevel(int32_t level) {
    heartAnime->SetInt("Level", N7::Familiarity::FamiliarityDetailView::GetStepByRank(level));
    heartAnime->SetTrigger("Reset");
}

engine::Tween BattleResultRelationInfo::Play() {
    if (isSkip || isDisable)
        return {};
    node->SetActive(true);
    anime->SetBool("Show", true);
    engine::Sequence sequence(this);
    for (const ExpGaugeData& step : gauges) {
        sequence.Append([this, step] {
            Show(step);
            BattleUtil::PlaySoundRx(SEList::battle_se_086);
        });
        // Each level passed gets a copy of its own, and the list lets the next Setup destroy them.
        if (&step != &gauges.front())
            sequence.Append([this] { levelupTempList.push_back(&PlayCopyOf(*levelupObject)); });
        AppendFill(sequence, gauge, step, 1 - step.addedPer, duration);
    }
    return gaugeSeq = sequence;
}

void BattleResultRelationInfo::Skip() {
    isSkip = true;
    // A disabled view stays hidden even when skipped.
    if (isDisable)
        return;
    node->SetActive(true);
    anime->SetBool("Show", true);
    gaugeSeq.Kill();
    Show(gauges.back());
    if (!gauges.back().noGaugeUpdate)
        gauge->fill = 1 - gauges.back().addedPer;
}

void BattleResultRelationInfo::AutoClearAnimationSkip() {
    if (!isDisable)
        anime->PlayFrom("Gain", 1);
}

void BattleResultRelationInfo::ShowAndResetHeart() {
    node->SetActive(true);
    // Needs a Setup before it, as at(0) throws on an empty list.
    SetHeartLevel(gauges.at(0).level);
}

void BattleResultRelationInfo::Disable() {
    // Holds until the next Setup; Play and both skips respect it.
    isDisable = true;
    node->SetActive(false);
}

// --- The player's rank

void BattleResultUserExpInfo::Setup(int32_t prevLevel, int32_t level, int32_t addExp, int32_t currentExp) {
    addExpText->Format(addExp);
    addExpText->node->SetActive(addExp != 0);
    gauges = ExpGaugeData::Cut(RankLevels(), prevLevel, level, addExp, currentExp);
    Show(gauges.front());
}

void BattleResultUserExpInfo::Show(const ExpGaugeData& step) {
    currentExpGauge->fill = addExpGauge->fill = step.curPer;
    totalExpText->Format(step.addedExp, step.nextReqExp);
    levelText->Format(step.level);
}

engine::Tween BattleResultUserExpInfo::Play(Rankup rankupCb) {
    if (isSkip)
        return {};
    anime->SetBool("Show", true);
    engine::Sequence sequence(this);
    for (const ExpGaugeData& step : gauges) {
        sequence.Append([this, step] { Show(step); });
        AppendFill(sequence, addExpGauge, step, step.addedPer, duration);
        // The gauge stops at the end of each level but the last and waits until the callback's
        // receiver calls the function it was given. The level passed on is the one just completed:
        // from 10 to 12, it is 10 and then 11.
        if (&step != &gauges.back())
            sequence.Append([this, rankupCb, level = step.level] {
                gaugeSeq.Pause();
                rankupCb(level, [paused = gaugeSeq] { paused.Play(); });
            });
    }
    // The steps above pause and resume through this member, so it must hold the sequence before
    // they run.
    gaugeSeq = sequence;
    TickWhile(gaugeSeq);
    return gaugeSeq;
}

void BattleResultUserExpInfo::Skip() {
    isSkip = true;
    // With the tween gone, its remaining rank-up callbacks do not run.
    gaugeSeq.Kill();
    Show(gauges.back());
    // The gain's gauge goes to its end, while the other one stays at the start of the last step.
    addExpGauge->fill = gauges.back().addedPer;
    anime->SetBool("Show", true);
}

}  // namespace Battle::BattleResult::UI
