#pragma once

#include "data/player/AccessoryData.h"

namespace server {

// Gives a charm the strength, the skill and the next step that the tables have for its level.
void FollowTables(N7::Data::AccessoryData& charm);

}  // namespace server
