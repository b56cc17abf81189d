#pragma once

#include "data/player/BattleSetUp.h"

namespace server {

// A row of content/server/battle/enemies.csv as a battle reads it, with its skills at that level. Throws when
// there is no such row.
N7::Data::EnemyData EnemyOf(int64_t id, int32_t skillLevel);

}  // namespace server
