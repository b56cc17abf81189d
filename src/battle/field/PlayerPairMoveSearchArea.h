#pragma once

#include "battle/field/SearchArea.h"

namespace Battle {

class Enemy;
class PlayerPair;

// The enemies that a pair runs into. Only those count that are in the columns 3 to 10 when they first touch
// it.
class PlayerPairMoveSearchArea : public SearchArea {
public:
    void Init(PlayerPair& playerPair);

    Enemy* GetTargetEnemy() const;              // the nearest; null when there is none
    Enemy* GetTargetEnemy(int x, int y) const;  // the first that the grid has on this cell
    bool IsHitEnemy(const Enemy& enemy) const;

    void OnAreaStay(engine::Node&) override {}

protected:
    std::vector<int>* List() override { return &enemys; }
    std::optional<int> Admit(engine::Node& unit) const override;

private:
    engine::Ref<PlayerPair> pair;
    std::vector<int> enemys;
};

}  // namespace Battle
