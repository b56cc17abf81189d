/*
 * Turns the motions asked of an enemy into animator flags and triggers, in two ways. The waykeeper
 * kind adds a NormalAttack and sides, and its Attack and Run just raise their own flag until Stay
 * lowers both. The kind with its own drawing sends attack, run and warning through Choose, which
 * switches the others off, and it does without an animator if there is none.
 */
#include "battle/views/units/EnemyMotions.h"

#include "battle/views/effects/BattleEffect.h"
#include "battle/views/units/CharaFigure.h"
#include "engine/base/Log.h"

namespace Battle {

namespace {

constexpr const char *Attacks = BattleEffect::CHARA_ANIMATOR_ATTACK, *Runs = BattleEffect::CHARA_ANIMATOR_RUN,
                     *Warns = BattleEffect::CHARA_ANIMATOR_WARN, *Flips = BattleEffect::CHARA_ANIMATOR_FLIP;

}  // namespace

// --- Like a waykeeper

void EnemyViewChara::Attack() {
    anim->SetBool(Attacks, true);
    attack.PlayStart();
}

void EnemyViewChara::AttackEffect(bool flip, engine::Node& sprite) {
    // Placed at chest height above the sprite's feet, as for a waykeeper's figure.
    attack.Show(flip, sprite.WorldPosition().XY() + CharaFigure::Chest, &sprite);
}

void EnemyViewChara::Run() {
    anim->SetBool(Runs, true);
}

bool EnemyViewChara::GetDamageAnimeFlipCheck() const {
    // False in one case only: running while the flinch state is opposite to the flag. With Flips
    // on, "Damage_L" gives false and "Damage_R" true; when not running, the answer is true in
    // both.
    return !anim->GetBool(Runs) || anim->State() != (anim->GetBool(Flips) ? "Damage_L" : "Damage_R");
}

bool EnemyViewChara::DamageStateCheck() const {
    return anim->State() == "Damage_L" || anim->State() == "Damage_R";
}

void EnemyViewChara::Warn() {
    // No flag is set here, so a warning leaves the current motion as it is.
    engine::LogDebug("Warn: EnemyView2");
}

void EnemyViewChara::Stay() {
    anim->SetBool(Attacks, false);
    anim->SetBool(Runs, false);
}

void EnemyViewChara::Damage() {
    anim->SetTrigger(BattleEffect::CHARA_ANIMATOR_DAMAGE);
}

void EnemyViewChara::Flip(bool on) {
    anim->SetBool(Flips, on);
}

void EnemyViewChara::Die() {
    anim->SetBool(BattleEffect::CHARA_ANIMATOR_DIE, true);  // it falls to the side that it faces
}

void EnemyViewChara::SetUpAnimator(int num) {
    CharaFigure::Dress(*anim, num);
}

void EnemyViewChara::LoadAttackTemplate(int num) {
    attack = NormalAttack::Load(static_cast<PlayerCharaType>(num));
}

// --- With a drawing of its own

void EnemyViewVertex::Attack() {
    Choose(Attacks);
}

void EnemyViewVertex::Run() {
    Choose(Runs);
}

void EnemyViewVertex::Warn() {
    Choose(Warns);
}

void EnemyViewVertex::Stay() {
    Choose("");
}

void EnemyViewVertex::Damage() {
    if (anim)
        anim->SetTrigger(BattleEffect::CHARA_ANIMATOR_DAMAGE);
}

void EnemyViewVertex::Die() {
    if (anim)
        anim->SetBool(BattleEffect::CHARA_ANIMATOR_DIE, true);
}

void EnemyViewVertex::Choose(std::string_view motion) {
    if (!anim)
        return;
    // Leaves at most one of the three on; a motion that is none of them clears them all. The
    // comparison is by text, not by pointer.
    for (const char* each : {Attacks, Runs, Warns})
        anim->SetBool(each, each == motion);
}

}  // namespace Battle
