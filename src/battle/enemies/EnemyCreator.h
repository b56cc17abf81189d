#pragma once

#include "data/player/BattleSetUp.h"
#include "engine/base/Math.h"

namespace Battle {

class Enemy;

// Who enters where, and how strong.
struct EnemySpawn {
    const N7::Data::EnemyData& info;
    engine::Vec2 pos;
    int gameY = 0;
    N7::Data::EnemyScaling scaling;  // the timeline's entry, or a boss's first phase
    bool isBoss = false;
    std::string timelineDataId;
    int64_t dropBoxType = 0;
    std::vector<N7::Data::EnemyBossStatusData> bossStatuses;
};

struct EnemyCreator {
    // The enemy is registered, and stands still until it is told to Think or is summoned. On entering,
    // `footing_add` raises its defence and `def_add` its footing: the stages are balanced that way.
    static Enemy& Create(EnemySpawn spawn);
};

}  // namespace Battle
