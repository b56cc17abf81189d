#pragma once

#include "battle/field/SearchArea.h"

namespace Battle {

class Enemy;

// The pairs that an enemy may walk up to: its TargetMovePlayerPairs.
class EnemySearchArea : public SearchArea {
public:
    void Init(Enemy& owner);

protected:
    std::vector<int>* List() override;
    std::optional<int> Admit(engine::Node& unit) const override;

    engine::Ref<Enemy> enemy;
};

// The pairs that an enemy can strike: its TargetAttackPlayerPairs.
class EnemySearchAttackArea : public EnemySearchArea {
protected:
    std::vector<int>* List() override;
};

struct EnemySearcheAreaSet {
    engine::Ref<EnemySearchArea> Move;
    engine::Ref<EnemySearchAttackArea> Attack;
    RECORD(EnemySearcheAreaSet, Move, Attack)
};

// An enemy's reaches, a set for each type of attack.
class EnemySearchAreaController : public engine::Component {
public:
    // Switches on that type's attack area, and for type 0 the move area.
    void Init(int attackType, Enemy& enemy);
    // For developers: draws the areas.
    void ViewSercheArea() { Draw(true); }
    void HideSercheArea() { Draw(false); }

    std::vector<EnemySearcheAreaSet> searcheAreas;
    MEMBERS(EnemySearchAreaController, Component, searcheAreas)

private:
    void Draw(bool drawn);
};

}  // namespace Battle
