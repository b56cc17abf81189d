#pragma once

#include "data/api/Home.h"
#include "server/Hooks.h"

namespace server {

using Badge = N7::Entities::BadgeEntity::BadgeData;

// The player asks what waits for him: each feature sets its own members.
using OnBadge = Hook<Badge, Badge&>;

}  // namespace server
