#pragma once

#include "server/Calls.h"
#include "server/Game.h"

namespace server {

// Whether the player has yet to finish the tutorial. Who registered without one is never led through it.
bool IsTutee(const Game& game, const Player& player);

// The game plays the tutorial by itself and only reports its steps. So a new player who will be led through
// it owns from the start what it leaves him with; his other first possessions wait in the present box.
void BeginAsTutee(Call& call);

}  // namespace server
