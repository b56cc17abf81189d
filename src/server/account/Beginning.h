#pragma once

#include "server/Calls.h"

namespace server {

// What everybody begins with: content/server/account/.
void GiveFirstPossessions(Call& call);
// Players from the time of the JSON file got their cards only when they first looked at them.
void CatchUpFirstCards(Player& player);

}  // namespace server
