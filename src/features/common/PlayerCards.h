#pragma once

#include "engine/scene/Routine.h"

namespace N7::Card {

struct PlayerCards {
    // Cards and accessories anew from the server into the cache, behind the player's back.
    static engine::Routine Load();
};

}  // namespace N7::Card
