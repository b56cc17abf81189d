#pragma once

#include <cstdint>

#include "engine/scene/Ref.h"

namespace N7::Data {
struct CardDataWithSupport;
struct DeckCardData;
struct DeckData;
}  // namespace N7::Data

namespace N7::Data {
struct MasterBattleLimitEntries;
}

namespace N7::Deck {

// What all screens with decks agree on.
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
    enum class Accessories { ACC_1, ACC_2, SizeOfAccessories };
    enum class DeckMessageType {
        SUCCESS,
        REMOVE_ALL_SUPPORTER,
        ONLY_ONE_CARD_LEFT,
        COST_ERROR,
        IN_USE,
        WRONG_ACC
    };
    enum class EditType { Main, Support, Assist, SupportHelper };

    static constexpr int AccessorySize = static_cast<int>(Accessories::SizeOfAccessories);
    static constexpr int PairCount = 3;

    // What supporter and accessories cost, less what familiarity takes off, against the main card's points.
    struct SupportPoint {
        int32_t used = 0, budget = 0;
        bool IsOver() const { return used > budget; }
    };

    // Null when the deck names no leader, or one that it doesn't have.
    static engine::Shared<Data::CardDataWithSupport> GetLeader(const Data::DeckData& deck);
    // Main cards, supporters and the leader's assist count. A limit that names nobody lets everybody in.
    static bool KeepsLimit(const Data::DeckData& deck, const Data::MasterBattleLimitEntries& limit);
    // Leaves the supporter's bonus on the player's record of the main card.
    static SupportPoint CalcSupportPoint(const Data::DeckCardData& d);
};

}  // namespace N7::Deck
