#pragma once

#include "battle/kernel/MessageDispatcher.h"
#include "battle/pairs/PlayerPair.h"

namespace Battle {

// Sends a pair to a cell that the grid has reserved for it, on the player's word or the automatic battle's.
inline void SendGoMessage(PlayerPair& target, int gameX, int gameY) {
    MessageDispatcher::SendMessage(nullptr, &target, TelegramType::PlayerPairCommandMove,
                                   {.targetGameX = gameX, .targetGameY = gameY});
}

}  // namespace Battle
