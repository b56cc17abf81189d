#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "data/player/DeckData.h"
#include "server/Player.h"

namespace server {

// One place of a deck. It names the player's cards and accessories by their own ids; 0 is none.
struct Pair {
    int64_t id = 0;  // no other place of this player has it
    int64_t card = 0, supporter = 0, assist = 0, helper = 0;
    std::vector<int64_t> accessories;
    bool operator==(const Pair&) const = default;
    RECORD(Pair, id, card, supporter, assist, helper, accessories)

    std::array<int64_t, 4> Cards() const { return {card, supporter, assist, helper}; }
};

struct Deck {
    int64_t id = 0;
    std::optional<std::string> name;
    int64_t leader = 0;  // the id of a pair
    std::vector<Pair> pairs;
    RECORD(Deck, id, name, leader, pairs)
};

// A player's decks: always the same number, of three places each. He begins with his first cards in all.
struct Decks {
    static constexpr auto key = "decks";
    static constexpr int Count = 5, Places = 3;

    // Use this for `Part<Decks>()`: it also serves a player who is older than his decks.
    static Decks& Of(Player& player);
    // The pair that others see and borrow: the leader of the deck that fought last.
    static Pair Leading(Player& player);
    Deck* Find(int64_t id);  // null when there is none

    std::vector<Deck> all;
    int64_t lastFought = 1;  // the deck that fights when a sortie names none
    RECORD(Decks, all, lastFought)
};

// As the game reads them, with the cards as they are now. What the player no longer has is left out.
N7::Data::CardDataWithSupport Describe(const Player& player, const Pair& pair);
N7::Data::DeckData Describe(const Player& player, const Deck& deck);

}  // namespace server
