#pragma once

#include "server/Hooks.h"
#include "server/battle/Stages.h"

namespace server {

// A battle from its first call to its end.
struct Sortie {
    bool isEvent = false;
    N7::Data::QuestTransactionData
        choice;           // the stage, the deck that fights, and the supporter that was asked for
    int32_t stamina = 0;  // its price
    int64_t luck = 0;     // its boxes and drops follow from it
    Encounter encounter;  // with the party in its set-up
    RECORD(Sortie, isEvent, choice, stamina, luck, encounter)
};

// Before a battle is noted and paid. For a feature to refuse it (who may not enter) or to change it: the
// player's progress in the set-up, a supporter (Party.h), stronger fighters, another price.
using OnSortie = Hook<Sortie, Sortie&>;

}  // namespace server
