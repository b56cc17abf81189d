#pragma once

#include "data/api/BaseEntity.h"
#include "data/player/ClubWorkingData.h"

// Errands of the club.

namespace N7::ClubWorking {

struct ClubWorkingOrderEntity : Entities::BaseEntity<ClubWorkingOrderEntity> {
    std::vector<engine::Shared<Data::ClubWorkingOrderData>> club_orders;
    RECORD(ClubWorkingOrderEntity, club_orders)
};

}  // namespace N7::ClubWorking
