#pragma once

#include "server/Game.h"

namespace server {

// No login bonus waits for him before the next game day.
void SkipTodaysBonus(Player& player, int64_t now);

// Whether he has got all that the stamp card gives.
bool HasFilledCard(Player& player, int64_t card);

}  // namespace server
