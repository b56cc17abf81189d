/*
 * Drives one animated figure: dresses it from a character's asset bundle, sets animator flags, and
 * shows effects, sounds and numbers for what befalls it. Damage ties a blow together: it calls
 * Hit, blinks and flinches, then passes on to ViewDamage, which adds the shield when the damage is
 * below 1. The motions and the shield share `flip`, so they agree on the side. Numbers go through
 * Pair(), which looks up the character above this node at each call.
 */
#include "battle/views/units/CharaFigure.h"

#include "app/text/Format.h"
#include "assets/GameResourceManager.h"
#include "assets/SEList.h"
#include "battle/kernel/BattleConstants.h"
#include "battle/kernel/BattleResource.h"
#include "battle/kernel/BattleUtil.h"
#include "battle/pairs/PlayerChara.h"
#include "battle/pairs/PlayerPair.h"
#include "battle/views/effects/BattleEffect.h"
#include "battle/views/effects/EffectLifetime.h"
#include "battle/views/effects/Effects.h"
#include "battle/views/effects/GuardEffectController.h"
#include "battle/views/widgets/DamageCounter.h"
#include "data/master/CardTables.h"
#include "engine/base/Log.h"
#include "engine/motion/Tween.h"
#include "engine/scene/World.h"
#include "ui/figures/Puppet.h"

using namespace engine;
using N7::Sound::SEList;

namespace Battle {

COMPONENT(CharaFigure)

namespace {

constexpr Color PinchColor{1, 0.2f, 0.2f, 1}, White;
constexpr std::array AminEndPrefs{"Attack_L", "Attack_R", "Damage_L", "Damage_R", "Die_L",
                                  "Die_R",    "Idle_L",   "Idle_R",   "Run_L",    "Run_R"};
constexpr size_t ClipsWithoutDeath = 8;
constexpr auto Normal = AttackCompatibitityType::NORMAL;

}  // namespace

void CharaFigure::Dress(Animator& animator, int characterId) {
    // Comes before the bundle is loaded, so the puppet is set even when the bundle turns out empty
    // and the rest is skipped.
    animator.node->Get<Puppet>()->Show(characterId);
    auto& resources = *N7::GameResourceManager::Instance();
    const std::string bundle =
        Format("battle/character_{0:00}", characterId) + BattleConstants::ResourceSuffix();
    if (resources.LoadAssetBundle(bundle).empty())
        return;
    if (const Sprite parts =
            resources.GetResource<Sprite>(bundle, Format("BattleCharacterAtlas_{0:00}_01", characterId)))
        animator.node->Get<SpriteRenderer>()->sprite = parts;
    const std::string prefix = Format("BattleCharacterMotion_{0:00}_01_", characterId);
    for (const std::string& clip : animator.ClipNames()) {
        const auto ends = [&](const char* suffix) { return clip.ends_with(suffix); };
        // Clips are matched by their ending: for character 12, one that ends in "Idle_L" is
        // replaced by "BattleCharacterMotion_12_01_Idle_L". Clips with none of the listed endings
        // stay as they are.
        if (const auto suffix = std::ranges::find_if(AminEndPrefs, ends); suffix != AminEndPrefs.end())
            animator.ReplaceClip(clip, resources.GetResource<AnimationClip>(bundle, prefix + *suffix));
    }
}

void CharaFigure::DressLikeCard(Node& figure, int64_t cardId) {
    if (cardId <= 0)
        return;
    // A card that cannot be found leaves the clothes unchanged.
    if (const auto card = BattleUtil::FindCard(cardId))
        figure.Get<Puppet>()->DressLikeCard(card->image_id);
}

void CharaFigure::SetUpAnimator(int num) {
    Dress(*mainAnimator, num);
    // Hands the remembered side to the animator again once the clips have been swapped.
    Flip(flip);
}

// --- Motions

void CharaFigure::Walk(bool on) {
    mainAnimator->SetBool(BattleEffect::CHARA_ANIMATOR_RUN, on);
}

void CharaFigure::Flip(bool on) {
    flip = on;
    mainAnimator->SetBool(BattleEffect::CHARA_ANIMATOR_FLIP, on);
}

void CharaFigure::Swing(bool facesRight) {
    mainAnimator->SetBool(BattleEffect::CHARA_ANIMATOR_ATTACK, true);
    Flip(facesRight);
}

void CharaFigure::Kockback() {
    mainAnimator->SetTrigger(BattleEffect::CHARA_ANIMATOR_DAMAGE);
}

void CharaFigure::Die() {
    shadow->SetActive(false);
    // Needs more than eight clips: a figure with ten gets the death motion, one with eight just
    // loses its shadow.
    if (mainAnimator->ClipNames().size() > ClipsWithoutDeath)
        mainAnimator->SetBool(BattleEffect::CHARA_ANIMATOR_DIE, true);
}

void CharaFigure::AvoidUp() {
    // The target is its own position, so it hops and lands where it began.
    JumpTo(charaSprite->node, charaSprite->node->Position(), 0.3f, 1, 1).With(Ease::Linear);
}

// --- Blows

void CharaFigure::Hit(AttackCompatibitityType compati) {
    Effects::Show(BattleResource::TEMPLATE_EFFECT_SINGLE_HIT, Feet() + Chest, node);
    if (compati == AttackCompatibitityType::GOOD)
        Effects::Show(BattleResource::TEMPLATE_EFFECT_GOOD_HIT, Feet() + Chest, node);
    BattleUtil::PlaySoundRx(SEList::battle_se_030);
}

void CharaFigure::Damage(int damage, AttackCompatibitityType compati, bool isAnime, bool isCritical,
                         bool isViewDamageCounter) {
    Hit(compati);
    // A blow of 0 still shows the hit above, and its number and shield below if asked, but neither
    // blinks nor flinches.
    if (damage != 0 && isAnime) {
        charaSprite->color = BattleEffect::DAMAGE_BLINK_COLOR;
        After(BattleEffect::DAMAGE_BLINK_TIME, this, [this] { charaSprite->color = White; });
        Kockback();
    }
    if (isViewDamageCounter)
        ViewDamage(damage, compati, isCritical);
}

void CharaFigure::DelayDamage(int damage, AttackCompatibitityType compati) {
    // Lands as an ordinary blow: with flinch and number, but not critical.
    After(delay, this, [=, this] { Damage(damage, compati, true, false, true); });
}

void CharaFigure::ViewDamage(int damage, AttackCompatibitityType compati, bool isCritical) {
    if (const PlayerPair* pair = Pair())
        DamageCounter::At(pair->Position()).Damaged(damage, compati, isCritical, true);
    // Damage below 1 counts as guarded. The shield appears even where the number came from a
    // caller such as Miss.
    if (damage < 1)
        GuardEffect();
}

void CharaFigure::ShowDamageCounter(int damage) {
    // The number alone: unlike ViewDamage, this raises no shield when the damage is 0.
    if (const PlayerPair* pair = Pair())
        DamageCounter::At(pair->Position()).Damaged(damage, Normal, false, true);
}

void CharaFigure::Miss() {
    // The 0 makes ViewDamage raise the shield as well as show the number.
    ViewDamage(0, Normal, false);
    BattleUtil::PlaySoundRx(SEList::battle_se_036);
}

void CharaFigure::Miss2() {
    if (const PlayerPair* pair = Pair())
        DamageCounter::At(pair->Position()).Missed();
}

void CharaFigure::Heal(int amount) {
    LogDebug("Heal:" + std::to_string(amount));
    if (const PlayerPair* pair = Pair())
        DamageCounter::At(pair->Position()).Healed(amount);
    BattleUtil::PlaySoundRx(SEList::battle_se_021);
}

void CharaFigure::GuardEffect() {
    const PlayerPair* pair = Pair();
    if (!pair)
        return;
    Node& shield = Effects::Show(BattleResource::TEMPLATE_EFFECT_GUARD, pair->Position(), pair->node);
    // A negative x scale mirrors the shield for a figure that faces right.
    shield.SetScale({flip ? -1.0f : 1.0f, 1, 1});
    // Pair() found its pair through this same ancestor, so the character exists here.
    shield.Get<GuardEffectController>()->Initialize(node->GetInParents<PlayerChara>()->charaType);
    Effects::Sort(shield, SortingLayer::Chara, Effects::OrderAt(pair->Position().y));
}

PlayerPair* CharaFigure::Pair() const {
    const auto* chara = node->GetInParents<PlayerChara>();
    // Null both without a character above and for a character that has no pair; callers must
    // check.
    return chara ? chara->Pair.get() : nullptr;
}

// --- Lasting signs

void CharaFigure::StartPinchBlink() {
    // Repeated calls neither replay the sound nor start a second routine that would fight over the
    // colour.
    if (pinchBlink)
        return;
    BattleUtil::PlaySoundRx(SEList::battle_se_003);
    pinchBlink = Start(PinchBlink());
}

void CharaFigure::StopPinchBlink() {
    if (!pinchBlink)
        return;
    // Emptying `pinchBlink` lets StartPinchBlink work again. The colour is reset afterwards
    // because the routine may be stopped during its red phase.
    Stop(std::exchange(pinchBlink, {}));
    charaSprite->color = White;
}

Routine CharaFigure::PinchBlink() {
    // One round lasts a second, 0.3 s red and 0.7 s white, and the loop has no end of its own.
    // Damage writes the same colour, so the latest write shows.
    for (;;) {
        charaSprite->color = PinchColor;
        co_await Seconds(0.3);
        charaSprite->color = White;
        co_await Seconds(0.7);
        LogDebug("<color=yellow>pinch</color>");
    }
}

void CharaFigure::IncreaseAttack() {
    Effects::Show(BattleResource::TEMPLATE_EFFECT_SKILL1, Feet(), node);
}

void CharaFigure::ShowStageSkillEffect() {
    Effects::Show(BattleResource::TEMPLATE_EFFECT_STAGE_SKILL, Feet(), node);
}

void CharaFigure::ShowBattleCommonUnit(float seconds, std::string_view templateName) {
    auto& resources = *N7::GameResourceManager::Instance();
    // Without such a template nothing is shown. GetOrAdd gives the effect a lifetime even if its
    // template carries no EffectDestroyer.
    if (const Node* original = resources.GetBattleAttackCommonEffect(std::string(templateName)))
        Effects::Show(*original, Feet(), node).GetOrAdd<EffectDestroyer>().SetDuration(seconds);
}

}  // namespace Battle
