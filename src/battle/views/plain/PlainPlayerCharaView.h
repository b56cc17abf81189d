#pragma once

#include "battle/views/IPlayerCharaView.h"
#include "engine/base/Math.h"
#include "engine/scene/Component.h"

namespace Battle {

// Shows nothing, and lets blows, shots and cut-ins take their time. A view with pictures can build on it and
// fill in the three hooks: its hits then land at exactly the same moments.
class PlainPlayerCharaView : public engine::Component, public IPlayerCharaView {
public:
    static constexpr float delay = 0.2f;  // from the swing to the hit, or to the start of the shot
    static constexpr float ShotSpeed = 26;

    // Those without one hit at once, unless their blow passes through several enemies.
    static bool HasAttackEffect(PlayerCharaType type);

    void SetUp(PlayerChara& owner, int sortingOrder) override;
    void Attack(Enemy* enemy, std::function<void()> hit) override;
    void PenetrateAttack(Enemy* enemy, PierceHit hit) override;
    void ActiveSkill(std::function<void()> end) override;

protected:
    virtual void ShowSwing(bool /*facesRight*/) {}
    virtual void ShowAttackEffect() {}  // right after the swing, if the character has one
    // The projectile, which flies to this point in so many seconds and then ends by itself; null for none.
    virtual engine::Node* ShowShot(engine::Vec2 /*to*/, float /*seconds*/) { return nullptr; }

    engine::Ref<PlayerChara> chara;

private:
    using Enemies = std::vector<engine::Ref<Enemy>>;

    bool Swing(Enemy* enemy);  // false when there is nobody to strike
    float FlightTo(engine::Vec2 point) const;
    void ShootThrough(Enemy& aimed, PierceHit hit);
    void CutThrough(Enemy& aimed, PierceHit hit);
    Enemies InLineOfFire(int line, bool facesRight) const;
    void PutCommandedFirst(Enemies& victims, const engine::Ref<Enemy>& aimed) const;
};

}  // namespace Battle
