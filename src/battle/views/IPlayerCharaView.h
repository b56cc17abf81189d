#pragma once

#include <functional>
#include <string_view>

#include "battle/kernel/BattleEnums.h"

namespace engine {
class Node;
}

namespace Battle {

class Enemy;
class PlayerChara;

// How a character looks. Three calls answer later, and the battle goes on from those answers.
struct IPlayerCharaView {
    // An enemy that a piercing attack has reached, with the projectile if there is one. Both are null when
    // the attack came to nothing.
    using PierceHit = std::function<void(Enemy* enemy, engine::Node* projectile)>;

    virtual ~IPlayerCharaView() = default;

    // Once, before anything else: the character has its values, but no pair yet.
    virtual void SetUp(PlayerChara& chara, int sortingOrder) = 0;

    // `hit` runs once: after 0.2 s, at long range after the flight too. At once when the enemy is null or
    // dead, or the character is dead or has no attack effect.
    virtual void Attack(Enemy* enemy, std::function<void()> hit) = 0;
    virtual void PenetrateAttack(Enemy* enemy, PierceHit hit) = 0;
    // The cut-in of the special attack. The battle stands still until `end` runs, which it does exactly once.
    virtual void ActiveSkill(std::function<void()> end) = 0;

    virtual void Walk(bool /*walking*/) {}
    virtual void Flip(bool /*facesRight*/) {}
    virtual void Kockback() {}
    virtual void Die() {}  // without its shadow from now on

    virtual void Damage(int /*damage*/, AttackCompatibitityType, bool /*isAnime*/, bool /*isCritical*/,
                        bool /*isViewDamageCounter*/) {}
    virtual void ShowDamageCounter(int /*damage*/) {}
    virtual void Miss() {}   // guarded
    virtual void Miss2() {}  // escaped
    virtual void Heal(int /*amount*/) {}

    virtual void StartPinchBlink() {}
    virtual void StopPinchBlink() {}
    virtual void HidePinchFukidashi() {}

    virtual void ShowStageSkillEffect() {}
    virtual void ShowBattleCommonUnit(float /*seconds*/, std::string_view /*templateName*/) {}
    virtual void ShowActiveSkillEnableEffect(bool /*shown*/) {}  // the special attack can be used
    virtual void ShowActiveSkillNotice() {}                      // its area and targets
    virtual void HideActiveSkillNotice() {}
};

}  // namespace Battle
