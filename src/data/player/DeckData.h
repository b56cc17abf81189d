#pragma once

#include "data/player/CardData.h"

namespace N7::Data {

// Up to three pairs that go to battle together.
struct DeckData {
    int64_t id = 0;
    std::optional<int64_t> leader_deck_card_id;  // the id of the place that leads
    std::vector<engine::Shared<CardDataWithSupport>> cards;
    std::optional<std::string> name;

    std::string ToString() const { return "[DeckData] id " + std::to_string(id); }
    RECORD(DeckData, id, leader_deck_card_id, cards, name)
};

// A place in a deck as the editors send it to the server: ids alone.
struct DeckCardData {
    DeckCardData() = default;
    explicit DeckCardData(const CardDataWithSupport& c);

    int64_t setId = 0, deckId = 0;  // for the editors
    std::optional<int64_t> deck_card_id, user_card_id, support_user_card_id;
    std::optional<std::vector<std::optional<int64_t>>> accessory_ids;
    std::optional<int64_t> assist_user_card_id, support_user_card_2_id;

    // Those that it holds, without gaps. Setting none leaves no list.
    std::vector<int64_t> Accessories() const;
    void SetAccessories(const std::vector<std::optional<int64_t>>& ids);
    std::optional<int64_t> AccessoryAt(size_t slot) const;
    RECORD(DeckCardData, setId, deckId, deck_card_id, user_card_id, support_user_card_id, accessory_ids,
           assist_user_card_id, support_user_card_2_id)
};

}  // namespace N7::Data
