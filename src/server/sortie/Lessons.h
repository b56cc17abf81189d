#pragma once

#include "server/Player.h"

namespace server {

// What the player's lessons make of a victory's coins.
int64_t CoinsWithLessons(const Player& player, int64_t coins);

}  // namespace server
