#pragma once

#include <memory>

#include "battle/views/plain/PlainEnemyView.h"
#include "battle/views/units/EnemyMotions.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"
#include "engine/draw/SpriteRenderer.h"

namespace Battle {

// A stray or boss on the field: its figure, and the effects and numbers of all that it does and suffers.
class EnemyView : public PlainEnemyView {
public:
    engine::Ref<engine::SpriteRenderer> charaSprite;  // for one that looks like a waykeeper
    engine::Ref<engine::Canvas> status;
    engine::Ref<engine::Image> targetIcon;
    engine::Ref<engine::Node> overhead;  // its bar and status signs
    MEMBERS(EnemyView, Component, charaSprite, status, targetIcon, overhead)

    engine::Node& SetUp(Enemy& owner, float imageScale) override;
    void ChangePhase(float imageScale) override;
    void ShowSummon() override;

    void Warn() override { ienemyView->Warn(); }
    void Stay() override { ienemyView->Stay(); }
    void Run() override;
    void Attack() override;
    void Flip(bool forward) override;
    bool DamageStateCheck() const override { return ienemyView->DamageStateCheck(); }
    bool GetDamageAnimeFlipCheck() const override { return ienemyView->GetDamageAnimeFlipCheck(); }

    void Hit(AttackCompatibitityType compati) override { Hit(false, compati); }
    void Hit(bool doubleAttack, AttackCompatibitityType compati);
    void Miss() override;
    void Damage(int damage, AttackCompatibitityType compati, bool isCritical) override;
    void DelayDamage(int damage, AttackCompatibitityType compati) override;
    void ShowDamageCounter(int damage) override;
    void Heal(int amount) override;
    void KnockbackEffect(bool isLeft) override;
    void StrikeTree() override;
    void Death() override;
    void ShowCriticalBonus() override;

    void ShowActiveSkillChargeEffect(float seconds) override;
    void HideActiveSkillChargeEffect() override;
    void ActiveSkill(std::function<void()> endCallback) override;

    void ShowTargetIcon(bool shown) override;
    void TargetDecided() override;

    void OnLateUpdate() override;

private:
    engine::Node& MakeDrawing(float imageScale);
    engine::Node& MakeWaykeeper();
    void Stand();  // a drawing, by its lines, and its bar on top of it
    void DeathChara();
    void DeathVertex();
    void LeaveBehind(float seconds);

    engine::Vec2 Place() const { return node->WorldPosition().XY(); }
    engine::Vec2 Feet() const { return figure ? figure->WorldPosition().XY() : Place(); }
    engine::Vec2 HitPoint() const;

    engine::Ref<Enemy> enemy;
    engine::Ref<engine::Node> figure, charge;
    engine::Ref<engine::Animator> gait;  // stands still while it is stunned
    std::unique_ptr<IEnemyView> ienemyView;
    engine::RoutineRef targetFlash;
    float height = 0;  // of a drawing at scale 1: its bar and status signs hang there
    bool flip = false;
};

}  // namespace Battle
