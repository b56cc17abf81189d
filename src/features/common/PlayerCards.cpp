/*
 * Renews cards, event bonuses and accessories together in a single call.
 */
#include "features/common/PlayerCards.h"

#include "data/api/PlayerLists.h"

namespace N7::Card {

engine::Routine PlayerCards::Load() {
    using enum Data::PlayerList;
    return Data::Renew(Cards, EventBonuses, Accessories);
}

}  // namespace N7::Card
