#pragma once

#include "data/player/BattleSetUp.h"

namespace Battle {

// The enemy records of the battle's set-up, by id.
struct EnemyCharaInfoAdapter {
    // Of records with one id the first counts. A set-up without enemies leaves the old ones.
    static void Reload();
    static engine::Shared<N7::Data::EnemyData> Find(const std::string& pk);  // empty for an unknown id
};

}  // namespace Battle
