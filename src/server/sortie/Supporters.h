#pragma once

#include "server/battle/Sortie.h"

namespace server {

// After a victory: gives the friend points for whoever came along, and names him. Empty for a party that
// fought alone.
std::vector<N7::Data::BattleResultSuppoter> ThankSupporter(Call& call, const Sortie& sortie);

}  // namespace server
