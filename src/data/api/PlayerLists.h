#pragma once

#include <concepts>
#include <span>

#include "data/player/DataStore.h"
#include "engine/scene/Routine.h"

// Fills the player's lists in the cache. No screen does so by hand:
//
//     using enum PlayerList;
//     co_await Have(Cards, Decks);   // asks for those that are missing
//     co_await Renew(Accessories);   // asks in any case
//     RenewKnown(StaminaItems);      // in the background, if the cache has it
//
// Lists come one after the other, and each is in the cache as soon as it has come: whoever leaves in between
// leaves nothing half done. The screen is not Busy meanwhile unless the routine holds a guard. A failure is
// told and ends the routine, as with Ask.
//
// Cards bear the marks of the running events, also when only the cards were read: with them come the tables
// of EventBonuses, if the cache lacks these.

namespace N7::Data {

// The cache has it.
bool IsKnown(PlayerList list);

namespace detail {
engine::Routine Have(std::vector<PlayerList> lists);
engine::Routine Renew(std::vector<PlayerList> lists);
engine::Routine TryToRenew(std::vector<PlayerList> lists);
void RenewKnown(std::span<const PlayerList> lists);
}  // namespace detail

template <std::same_as<PlayerList>... Lists>
engine::Routine Have(Lists... lists) {
    return detail::Have({lists...});
}
template <std::same_as<PlayerList>... Lists>
engine::Routine Renew(Lists... lists) {
    return detail::Renew({lists...});
}
// Nobody is told of a failure; the cache then stays as it was, and the routine goes on.
template <std::same_as<PlayerList>... Lists>
engine::Routine TryToRenew(Lists... lists) {
    return detail::TryToRenew({lists...});
}
// Those that were read since that place in the order of calls, once more behind everybody's back.
void RenewReadSince(int64_t place);
// The same for these, all at once, and only what the cache has.
template <std::same_as<PlayerList>... Lists>
void RenewKnown(Lists... lists) {
    const PlayerList all[] = {lists...};
    detail::RenewKnown(all);
}

}  // namespace N7::Data
