#pragma once

#include "server/Hooks.h"
#include "server/Transaction.h"
#include "server/battle/Stages.h"
#include "server/decks/Decks.h"

namespace server {

// A battle from its first call to its end.
struct Sortie {
    bool isEvent = false;
    N7::Data::QuestTransactionData
        choice;           // the stage, the deck that fights, and the supporter that was asked for
    int32_t stamina = 0;  // its price
    int64_t luck = 0;     // its boxes and drops follow from it
    Encounter encounter;  // with the party in its set-up
    Deck deck;            // as it set out; none for a ticket
    RECORD(Sortie, isEvent, choice, stamina, luck, encounter, deck)

    // Who earns what the battle brings. The player may have formed another party since.
    const Deck* Fighters(Player& player) const {
        return deck.pairs.empty() ? Decks::Of(player).Find(choice.using_deck_id) : &deck;
    }
};

using Sorties = Transaction<Sortie, "Sortie">;

// Before a battle is noted and paid. For a feature to refuse it (who may not enter) or to change it: the
// player's progress in the set-up, a supporter (Party.h), stronger fighters, another price.
using OnSortie = Hook<Sortie, Sortie&>;

}  // namespace server
