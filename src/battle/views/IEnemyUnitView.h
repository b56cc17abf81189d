#pragma once

#include <functional>

#include "battle/kernel/BattleEnums.h"

namespace engine {
class Node;
}

namespace Battle {

class Enemy;

// All that is seen of one enemy: its figure, HP bar, marks, numbers and effects. A component of the root of
// `Template`, which is made below the enemy's ViewRoot. It reads the
// enemy (HP, place, GroupNo) and never changes it.
struct IEnemyUnitView {
    static constexpr const char* Template = "Prefabs/Battle/BattleMain/EnemyView";
    static constexpr float CutInTime = 1.5f;

    virtual ~IEnemyUnitView() = default;

    // Once, when the enemy has its stats. Gives the node of the figure: skills tint it, a summon hides it.
    virtual engine::Node& SetUp(Enemy& enemy, float imageScale) = 0;
    virtual void ChangePhase(float imageScale) = 0;  // grows or shrinks within a second
    virtual void ShowSummon() = 0;                   // the entrance effect, by summonSizeType

    // --- Motions
    virtual void Warn() = 0;
    virtual void Stay() = 0;
    virtual void Run() = 0;
    virtual void Attack() = 0;
    // These three concern only enemies that look like characters.
    virtual void Flip(bool forward) = 0;
    virtual bool DamageStateCheck() const = 0;         // a damage motion plays
    virtual bool GetDamageAnimeFlipCheck() const = 0;  // false while that motion faces the other way

    // --- Blows
    virtual void Hit(AttackCompatibitityType compati) = 0;
    virtual void Miss() = 0;
    virtual void Damage(int damage, AttackCompatibitityType compati, bool isCritical) = 0;
    virtual void DelayDamage(int damage, AttackCompatibitityType compati) = 0;  // 0.2 s later
    virtual void ShowDamageCounter(int damage) = 0;                             // without a motion
    virtual void Heal(int amount) = 0;
    virtual void KnockbackEffect(bool isLeft) = 0;
    virtual void StrikeTree() = 0;         // tree and field shake, by attackEffectSize
    virtual void Death() = 0;              // the enemy is destroyed 0.5 s later
    virtual void ShowCriticalBonus() = 0;  // "-2" at the HUD's BossPopAnchor

    // --- Skills
    virtual void ShowActiveSkillChargeEffect(float seconds) = 0;  // nothing while one shows
    virtual void HideActiveSkillChargeEffect() = 0;
    // The cut-in of the enemy's activeSkill. Calls back once, after CutInTime, unless the enemy is destroyed
    // before.
    virtual void ActiveSkill(std::function<void()> endCallback) = 0;

    // --- The mark of a move command
    virtual void ShowTargetIcon(bool shown) = 0;
    virtual void TargetDecided() = 0;  // flashes, then hides
};

}  // namespace Battle
