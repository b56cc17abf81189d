/*
 * Gives fixed answers and empty bodies where an enemy would be drawn, but keeps what callers may
 * depend on: a figure node, the charging flag and the callback at the end of a skill.
 */
#pragma once

#include "battle/views/IEnemyUnitView.h"
#include "engine/scene/World.h"

namespace Battle {

// An enemy without pictures.
class PlainEnemyView : public engine::Component, public IEnemyUnitView {
public:
    // The caller gets a reference, so a node has to be made even without a picture. Each call
    // makes another.
    engine::Node& SetUp(Enemy&, float) override { return engine::CreateNode("Figure", node); }
    void ChangePhase(float) override {}
    void ShowSummon() override {}

    void Warn() override {}
    void Stay() override {}
    void Run() override {}
    void Attack() override {}
    void Flip(bool) override {}
    // No damage animation runs here, so its state is never reported.
    bool DamageStateCheck() const override { return false; }
    bool GetDamageAnimeFlipCheck() const override { return true; }

    void Hit(AttackCompatibitityType) override {}
    void Miss() override {}
    void Damage(int, AttackCompatibitityType, bool) override {}
    void DelayDamage(int, AttackCompatibitityType) override {}
    void ShowDamageCounter(int) override {}
    void Heal(int) override {}
    void KnockbackEffect(bool) override {}
    void StrikeTree() override {}
    void Death() override {}
    void ShowCriticalBonus() override {}

    void ShowActiveSkillChargeEffect(float) override { isCharging = true; }
    void HideActiveSkillChargeEffect() override { isCharging = false; }
    // The callback still comes after CutInTime and not at once, so the skill keeps its delay.
    void ActiveSkill(std::function<void()> endCallback) override {
        engine::After(CutInTime, this, std::move(endCallback));
    }

    void ShowTargetIcon(bool) override {}
    void TargetDecided() override {}

    bool isCharging = false;
};

}  // namespace Battle
