#pragma once

#include "server/battle/Sortie.h"

namespace server {

// What the party of this sortie makes of an item that it finds: more, where its cards earn more in the event.
Item WithEventBonus(Call& call, const Sortie& sortie, Item found);

}  // namespace server
