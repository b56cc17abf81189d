#pragma once

#include "data/master/ItemTables.h"
#include "server/Calls.h"

namespace server {

// By how much the player's running buffs of that kind multiply what he earns: 1 without any.
double BuffRate(Call& call, N7::Data::BuffKind kind);

}  // namespace server
