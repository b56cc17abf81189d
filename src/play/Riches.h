#pragma once

#include "server/Calls.h"

namespace play {

// Makes the call's player one who has lived here for long: every stage mastered, every card in its last form
// and at its last level, every charm, a full purse, and boxes with no room left.
void GiveEverything(server::Call& call);

}  // namespace play
