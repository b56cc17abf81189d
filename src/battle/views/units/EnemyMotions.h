#pragma once

#include "battle/views/units/NormalAttack.h"
#include "engine/motion/Animator.h"

namespace Battle {

// The motions of an enemy, whichever way it is drawn.
struct IEnemyView {
    virtual ~IEnemyView() = default;

    virtual void Attack() = 0;
    virtual void AttackEffect(bool /*flip*/, engine::Node& /*sprite*/) {}
    virtual void Run() = 0;
    virtual bool GetDamageAnimeFlipCheck() const { return true; }  // false while it flinches the other way
    virtual bool DamageStateCheck() const { return false; }
    virtual void Warn() = 0;
    virtual void Stay() = 0;
    virtual void Damage() = 0;
    virtual void Flip(bool /*on*/) {}
    virtual void Die() = 0;
    virtual void SetUpAnimator(int /*num*/) {}
    virtual void LoadAttackTemplate(int /*num*/) {}
};

// Of an enemy that looks like a waykeeper.
class EnemyViewChara : public IEnemyView {
public:
    explicit EnemyViewChara(engine::Animator& anim) : anim(&anim) {}

    void Attack() override;
    void AttackEffect(bool flip, engine::Node& sprite) override;
    void Run() override;
    bool GetDamageAnimeFlipCheck() const override;
    bool DamageStateCheck() const override;
    void Warn() override;
    void Stay() override;
    void Damage() override;
    void Flip(bool on) override;
    void Die() override;
    void SetUpAnimator(int num) override;
    void LoadAttackTemplate(int num) override;

private:
    engine::Ref<engine::Animator> anim;
    NormalAttack attack;
};

// Of a stray or boss with a drawing of its own. It always faces the tree.
class EnemyViewVertex : public IEnemyView {
public:
    explicit EnemyViewVertex(engine::Animator* anim) : anim(anim) {}

    void Attack() override;
    void Run() override;
    void Warn() override;
    void Stay() override;
    void Damage() override;
    void Die() override;  // bows and folds up

private:
    void Choose(std::string_view motion);

    engine::Ref<engine::Animator> anim;  // none when its drawing is missing
};

}  // namespace Battle
