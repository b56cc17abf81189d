/*
 * Times a character's blows and shots, and calls the hit callbacks when they land; what is drawn
 * is left to the hooks. Both attacks start with Swing, which turns down a missing or dead target.
 * A near blow then lands after `delay`, a shot after `delay` plus its flight, and a character
 * without an attack effect hits at once in a plain attack. Piercing attacks gather several victims
 * and call back for each. SetUp must come before any attack, since they all read `chara`.
 */
#include "battle/views/plain/PlainPlayerCharaView.h"

#include <tuple>

#include "battle/enemies/Enemy.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/field/Columns.h"
#include "battle/pairs/PlayerChara.h"
#include "battle/pairs/PlayerPair.h"
#include "battle/views/plain/PlainSkillView.h"
#include "engine/base/Log.h"
#include "engine/scene/World.h"

namespace Battle {

using engine::After;
using engine::Ref;
using engine::Vec2;

COMPONENT(PlainPlayerCharaView)

namespace {

constexpr float EndOfField = 15;  // to either side

}  // namespace

bool PlainPlayerCharaView::HasAttackEffect(PlayerCharaType type) {
    using enum PlayerCharaType;
    // The ranges rely on the order in which the enumerators are declared.
    return (type >= CAST_01 && type <= CAST_17) || type == CAST_20 || (type >= CAST_22 && type <= CAST_25) ||
           type == CAST_27;
}

void PlainPlayerCharaView::SetUp(PlayerChara& owner, int) {
    chara = &owner;
}

void PlainPlayerCharaView::ActiveSkill(std::function<void()> end) {
    After(PlainSkillView::CutinSeconds, this, std::move(end));
}

bool PlainPlayerCharaView::Swing(Enemy* enemy) {
    if (!enemy)
        engine::LogWarning("Attack enemy is null");
    if (!enemy || enemy->IsDead() || chara->IsDead())
        return false;
    ShowSwing(enemy->Position().x > chara->Position().x);
    if (HasAttackEffect(chara->charaType))
        ShowAttackEffect();
    return true;
}

float PlainPlayerCharaView::FlightTo(Vec2 point) const {
    return (point - chara->Position()).Length() / ShotSpeed;
}

void PlainPlayerCharaView::Attack(Enemy* enemy, std::function<void()> hit) {
    // The callback runs even when Swing turned the target down, so it may meet a null or dead
    // enemy.
    if (!Swing(enemy) || !HasAttackEffect(chara->charaType))
        return hit();
    if (!chara->isLongAttack())
        return After(delay, this, std::move(hit));

    // The aim is fixed at the swing, so the shot flies to where the enemy stood then. With 5.2
    // units to cover, the flight takes 5.2 / 26 = 0.2 s and the hit comes 0.4 s after the swing.
    const Vec2 aim = enemy->Position() + Vec2{0, enemy->hitEffectHeigh};
    After(delay, this, [this, aim, hit = std::move(hit)] {
        ShowShot(aim, FlightTo(aim));
        After(FlightTo(aim), this, hit);
    });
}

void PlainPlayerCharaView::PenetrateAttack(Enemy* enemy, PierceHit hit) {
    if (!Swing(enemy))
        hit(enemy, nullptr);
    else if (chara->isLongAttack())
        ShootThrough(*enemy, std::move(hit));
    else
        CutThrough(*enemy, std::move(hit));
}

void PlainPlayerCharaView::ShootThrough(Enemy& aimed, PierceHit hit) {
    const bool facesRight = aimed.Position().x > chara->Position().x;
    const Vec2 lift{0, aimed.hitEffectHeigh};
    const Vec2 end = Vec2{facesRight ? EndOfField : -EndOfField, aimed.Position().y} + lift;
    // Line and direction are taken at the swing, but the victims are looked up when the shot
    // starts.
    const int line = aimed.targetGameY;
    After(delay, this, [=, this, first = Ref<Enemy>(&aimed)] {
        const Ref<engine::Node> shot = ShowShot(end, FlightTo(end));
        Enemies victims = InLineOfFire(line, facesRight);
        PutCommandedFirst(victims, first);
        for (const auto& victim : victims) {
            After(FlightTo(victim->Position() + lift), this, [=] {
                // Checked again on arrival: whoever is gone or outside the fight columns by then
                // is spared.
                if (victim && IsFightColumn(victim->currentGameX))
                    hit(victim.get(), shot.get());
            });
        }
    });
}

void PlainPlayerCharaView::CutThrough(Enemy& aimed, PierceHit hit) {
    Enemies victims = chara->SearchAttackTargetEnemies();
    // Nearest first; equal distances go by lower HP, then by EnemyID.
    std::ranges::sort(victims, {}, [this](const Ref<Enemy>& enemy) {
        return std::tuple((enemy->Position() - chara->Position()).Length(), enemy->currentHp,
                          enemy->EnemyID());
    });
    // The search may not return the aimed enemy, which must be struck all the same.
    if (std::find(victims.begin(), victims.end(), &aimed) == victims.end())
        victims.push_back(&aimed);
    PutCommandedFirst(victims, &aimed);
    After(delay, this, [victims, hit] {
        for (const auto& victim : victims)
            hit(victim.get(), nullptr);
    });
}

PlainPlayerCharaView::Enemies PlainPlayerCharaView::InLineOfFire(int line, bool facesRight) const {
    Enemies enemies = EnemyManager::Instance()->All();
    std::erase_if(enemies, [&](const Ref<Enemy>& enemy) {
        const float ahead = enemy->Position().x - chara->Position().x;
        // An enemy at exactly the character's x counts as ahead in both directions.
        return !enemy->Covers(line, enemy->targetGameY) || (facesRight ? ahead < 0 : ahead > 0);
    });
    return enemies;
}

void PlainPlayerCharaView::PutCommandedFirst(Enemies& victims, const Ref<Enemy>& aimed) const {
    if (!aimed || !chara->Pair->isTargetEnemy)
        return;
    // Erasing before inserting keeps the aimed enemy from being struck twice.
    std::erase(victims, aimed);
    victims.insert(victims.begin(), aimed);
}

}  // namespace Battle
