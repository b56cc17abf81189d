#pragma once

#include <cstdint>

namespace N7::Deck {

struct DeckConstants {
    // Places around a card in a deck, as bits of a set.
    enum SlotType : int32_t {
        MAIN = 1,
        SUPPORTER = 2,
        ACC_1 = 4,
        ACC_2 = 8,
        ASSIST = 16,
        SUPPORT_HELPER = 32
    };
};

}  // namespace N7::Deck
