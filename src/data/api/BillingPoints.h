#pragma once

#include "data/api/BaseEntity.h"

namespace N7::Entities {

// The player's premium points, in their two parts.
struct IABItemStatsEntity : BaseEntity<IABItemStatsEntity> {
    int32_t paid_point = 0, free_point = 0;
    RECORD(IABItemStatsEntity, paid_point, free_point)
};

}  // namespace N7::Entities
