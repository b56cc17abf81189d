#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "data/player/DeckData.h"
#include "engine/scene/Routine.h"

namespace N7::Deck {

// The player's decks between the server and the cache. The screen is Busy meanwhile; a failure leaves the
// cache as it was and ends the routine that awaits it.
struct PlayerDecks {
    // All that a party's views need: cards and accessories where they are missing, familiarity and decks
    // anew. A tutee keeps the decks of the tutorial.
    static engine::Routine Load();
    // All pairs of the deck, each with its `deck_card_id`. `undo` runs after a failure.
    static engine::Routine Save(int64_t deckId, std::vector<Data::DeckCardData> pairs,
                                std::optional<std::string> name, std::function<void()> undo = {});
    static engine::Routine ChangeLeader(int64_t deckId, int64_t pairId);

    // The deck that screens open with from now on, also after a restart.
    static void Remember(int64_t deckId);
};

// The place of a sortie in the history: its party. A deck screen that is opened from there begins with it,
// and puts the one that it shows in its place.
struct SortieSight {
    int64_t deckId = 0;
};

}  // namespace N7::Deck
