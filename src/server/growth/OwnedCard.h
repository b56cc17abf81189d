#pragma once

#include "server/Calls.h"

namespace server {

// Refuses the call when the player has no such card.
inline N7::Data::CardData& OwnedCard(Call& call, int64_t id) {
    const auto owned = call.player->cards.find(id);
    if (owned == call.player->cards.end())
        throw Refusal(404, "A0120", "そのカードは持っていません。");
    return owned->second;
}

}  // namespace server
