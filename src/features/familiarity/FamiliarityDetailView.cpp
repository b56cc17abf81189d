/*
 * Draws everything about one pair: names and doodles, the values of their rank and assist level,
 * their room and their speech bubble. SetData stores the pair in shown, and the later steps read
 * it from there. Without the swap effect values and room are filled at once; with it, two
 * animation events fill them when the old ones are out of sight. Sequences that may still be
 * running are killed before new ones take over the same texts and doodles.
 */
#include "features/familiarity/FamiliarityDetailView.h"

#include <array>

#include "app/text/ConvertUtil.h"
#include "app/text/Format.h"
#include "assets/Conductor.h"
#include "battle/kernel/BattleConstants.h"
#include "data/master/CardTables.h"
#include "data/master/MasterDataStore.h"
#include "data/rules/ConstsSettings.h"
#include "data/rules/LogicUtil.h"
#include "engine/base/Time.h"

namespace N7::Familiarity {

using Battle::BattleMain::PlayerCharaType;
using Data::MasterDataStore;
using engine::Ease;

namespace {

// The ranks at which steps and lines begin.
constexpr std::array LvStep{1, 3, 5, 10, 15, 20, 25, 30, 40, 50};
// Ranks at which a new line of speech begins, apart from the steps of the heart.
constexpr std::array SpeechStep{1, 6, 16, 31, 41};

constexpr double SecondsBetweenTaps = 1;
constexpr auto SpeechCue = "system_se_030";

// Counts the thresholds at or below the rank, so they must be in ascending order. With LvStep,
// rank 0 gives 0, rank 12 gives 4 (1, 3, 5 and 10), and 50 or more gives 10.
template <size_t Count>
int Reached(const std::array<int, Count>& thresholds, int64_t rank) {
    return static_cast<int>(std::ranges::upper_bound(thresholds, rank) - thresholds.begin());
}

// Her own colour would not show on the board.
engine::Color GetColor4GreenBoard(PlayerCharaType chara) {
    return chara == PlayerCharaType::CAST_16 ? Utils::ConvertUtil::RGBA2Color(0xABBFBFFF)
                                             : Data::ConstsSettings::GetCharaNameBoardColor(chara);
}

std::string GetName4GreenBoard(PlayerCharaType chara) {
    return Battle::BattleConstants::CharaName(chara, 40);
}

// The alpha is cleared last, because setting the colour overwrites it. The name stays invisible
// until a fade brings it in.
void WriteUnseen(engine::Text& text, int64_t character) {
    const auto chara = static_cast<PlayerCharaType>(character);
    text.text = GetName4GreenBoard(chara);
    text.color = GetColor4GreenBoard(chara);
    text.color.a = 0;
}

engine::Tween Fade(const engine::Ref<engine::Graphic>& graphic, float alpha, float seconds) {
    return FadeTo(graphic, alpha, seconds).With(Ease::Linear);
}

// Turns a factor into the gain over 1: 1.05 becomes "+5%", and 1 becomes "0". A coefficient of 0,
// which ShowValues passes for a rank without data, also gives "0" rather than a loss of 100
// percent.
std::string PercentOf(double coefficient) {
    const std::string percent = Format("{0:N0}", coefficient * 100 - 100);
    return coefficient > 0 && percent != "0" ? Format("+{0}%", percent) : "0";
}

std::string BonusOf(int points) {
    return points > 0 ? Format("+{0:N0}", points) : "0";
}

}  // namespace

COMPONENT(HartAssitView)
COMPONENT(FamiliarityDetailView)

// A heart's tip holds little: the first step fills it twice as high as the others, so that it shows.
void HartAssitView::ShowStep(int step) {
    // With 10 steps the divisor is 11: step 1 fills 2/11, step 10 fills 11/11, and step 0 leaves
    // the heart empty.
    SetProgress(step > 0 ? static_cast<float>(step + 1) / (LvStep.size() + 1) : 0);
    beat->SetInt("Level", step);
    beat->SetTrigger("Reset");
}

std::string FamiliaritySerifData::Serif() const {
    const auto lines =
        MasterDataStore::GetFamiliaritySerifData(mainCharaId, pairCharaId).familiarity_serifs();
    return lines[Reached(SpeechStep, familiarityRank)];
}

std::string FamiliaritySerifData::ToString() const {
    return Format("[FamiliaritySpeechData: mainCharaId={0}, pairCharaId={1}, familiarityRank={2}]",
                  mainCharaId, pairCharaId, familiarityRank);
}

int FamiliarityDetailView::GetStepByRank(int rank) {
    return Reached(LvStep, rank);
}

// The clips of a swap tell when the old values and the old room are out of sight.
void FamiliarityDetailView::OnCreate() {
    animEvent->onProgress.Subscribe(this, [this] { ShowValues(); });
    eraseAnimEvent->onProgress.Subscribe(this, [this] { ShowRoom(); });
    // Besides this limit of one tap a second, SpeechAnim ignores taps until the bubble's clip
    // reports its end.
    displayHitArea->Clicked().ThrottleFirst(SecondsBetweenTaps).Subscribe(this, [this] { SpeechAnim(); });
    speechEvent->onEnd.Subscribe(this, [this] { playAnim = false; });
}

// The pair must have a partner: value() throws without one.
void FamiliarityDetailView::SetData(const PairInfo& pair, bool useSwapEffect) {
    SetData(pair.mainCharaId, pair.pairCharaId.value(), pair.Rank(), pair.AssistLevel(), useSwapEffect);
}

void FamiliarityDetailView::SetData(int64_t mainCharaId, int64_t pairCharaId, int rank, int assist,
                                    bool useSwapEffect) {
    // Stored before any animation starts. If a second swap comes before the events of the first,
    // they already show the newest pair.
    shown = {mainCharaId, pairCharaId, rank};
    assistLevel = assist;
    rakugakiSeq.Kill();
    SetCharacter(useSwapEffect);
    if (!useSwapEffect) {
        ShowValues();
        return ShowRoom();
    }
    anim->SetTrigger("Change");
    mainNodle->SetEffectVisible(false);
    pairNodle->SetEffectVisible(false);
    eraseAnim->SetTrigger("Erase");
}

// --- The chalkboard

void FamiliarityDetailView::SetCharacter(bool useSwapEffect) {
    roomAnim->leftCharaId = shown.mainCharaId;
    roomAnim->rightCharaId = shown.pairCharaId;
    // A sequence left from the last pair would go on fading the same texts, and might write a
    // partner's name in the middle of the new one.
    nameSeq.Kill();
    if (useSwapEffect)
        SwapPartnerName();
    else
        ShowNames();
}

void FamiliarityDetailView::ShowNames() {
    WriteUnseen(*mainCharaName, shown.mainCharaId);
    WriteUnseen(*pairCharaName, shown.pairCharaId);
    ampersand->color.a = 0;
    // All three texts fade in together, from 0.41 to 0.91 seconds.
    engine::Sequence writing(this);
    for (const auto& text : {mainCharaName, ampersand, pairCharaName})
        writing.Insert(0.41f, Fade(text, 1, 0.5f));
    nameSeq = writing;
}

void FamiliarityDetailView::SwapPartnerName() {
    mainCharaName->color.a = ampersand->color.a = 1;  // they may not have come in yet
    // The old name fades out until 0.4 seconds, is replaced while unseen, and the new one fades in
    // from 1 to 1.5 seconds.
    nameSeq = engine::Sequence(this)
                  .Append(Fade(pairCharaName, 0, 0.4f))
                  .Append([this] { WriteUnseen(*pairCharaName, shown.pairCharaId); })
                  .Insert(1, Fade(pairCharaName, 1, 0.5f));
}

void FamiliarityDetailView::SetRakugaki(int step) {
    rakugakiSeq.Kill();
    engine::Sequence drawing(this);
    // Counts from 1 to compare with the step: at step 3 the first three doodles appear, the third
    // starting at a random time between 1 and 1.3 seconds. Those above the step stay transparent,
    // which also wipes what an earlier pair had.
    for (int own = 1; own <= std::ssize(rakugaki); ++own) {
        const auto& doodle = rakugaki[own - 1];
        doodle->color = {1, 1, 1, 0};
        if (step >= own)
            drawing.Insert(engine::Random::Range(1.0f, 1 + 0.1f * static_cast<float>(own)),
                           Fade(doodle, 1, 0.2f));
    }
    rakugakiSeq = drawing;
}

void FamiliarityDetailView::SetCompIcon(bool isTop) {
    for (const auto& icon : compIcons)
        icon->SetActive(isTop);
}

// --- The values

void FamiliarityDetailView::ShowValues() {
    // A rank without a row in the master data shows as rank 0 with no bonuses. ShowRoom makes the
    // same check, so the room falls back to level 0 too.
    if (const auto level = MasterDataStore::GetFamiliarityLevelData(static_cast<int>(shown.familiarityRank)))
        SetFamiliarityLv(level->level, level->support_point_bonus, level->hit_point_coefficient,
                         level->attack_coefficient);
    else
        SetFamiliarityLv(0, 0, 0, 0);
    const auto [hp, atk] = Utils::LogicUtil::CalcAssistBonus(assistLevel);
    SetAssitLv(assistLevel, hp, atk);
}

void FamiliarityDetailView::SetFamiliarityLv(int rank, int cost, double hp, double atk) {
    const int step = GetStepByRank(rank);
    hartFam->ShowStep(step);
    SetRakugaki(step);
    SetCompIcon(rank >= LvStep.back());

    // The names move closer with each step: 60 from the middle at step 0, 30 at step 10.
    const auto distance = static_cast<float>(60 - step * 3);
    approachSeq.Kill();
    approachSeq = engine::Sequence(this)
                      .Insert(0.5f, MoveXTo(mainCharaName->node, -distance, 0.8f))
                      .Insert(0.5f, MoveXTo(pairCharaName->node, distance, 0.8f));

    familiarityLv->text = std::to_string(rank);
    familiarityHPBonus->text = PercentOf(hp);
    familiarityAtkBonus->text = PercentOf(atk);
    familiarityCostBonus->text = std::to_string(cost);
}

void FamiliarityDetailView::SetAssitLv(int level, int hp, int atk) {
    assistLv->text = Format("{0:N0}", level);
    assistHPBonus->text = BonusOf(hp);
    assistAtkBonus->text = BonusOf(atk);
}

// --- The room

void FamiliarityDetailView::ShowRoom() {
    const auto rank = static_cast<int>(shown.familiarityRank);
    // Comes first so that a bubble left open by the last pair doesn't stay over the new room.
    SpeechIdle();
    SetNodle(GetStepByRank(rank));
    roomAnim->visibleLevel = MasterDataStore::GetFamiliarityLevelData(rank) ? GetStepByRank(rank) : 0;
    roomAnim->StartAnimation();
}

void FamiliarityDetailView::SetNodle(int step) {
    // Step 9 begins at rank 40; below that both are hidden.
    if (step < SHOW_UDON_STEP) {
        mainNodle->node->SetActive(false);
        pairNodle->node->SetActive(false);
        return;
    }
    mainNodle->SetData(shown.mainCharaId, true);
    pairNodle->SetData(shown.pairCharaId, true);
}

void FamiliarityDetailView::SpeechIdle() {
    // Both flags are reset because a clip cut short may not report its end, and playAnim left true
    // would block further taps.
    playAnim = isSpeaking = false;
    speechAnim->SetTrigger("Speech_Idle");
}

void FamiliarityDetailView::SpeechAnim() {
    // Sets the flag and reads its old value in one go: a tap while a clip plays stops here.
    // Otherwise taps open and close the bubble by turns, with text and sound only on opening.
    if (std::exchange(playAnim, true))
        return;
    isSpeaking = !isSpeaking;
    speechAnim->SetTrigger(isSpeaking ? "Speech_Open" : "Speech_Close");
    if (!isSpeaking)
        return;
    speechText->text = shown.Serif();
    Sound::Conductor::PlaySE(SpeechCue);
}

}  // namespace N7::Familiarity
