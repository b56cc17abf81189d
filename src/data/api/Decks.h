#pragma once

#include "data/api/BaseEntity.h"
#include "data/player/DeckData.h"

// The player's decks, and how well the characters in them know each other.

namespace N7::Deck {

// GET gives all decks. PUT makes another pair the leader of one, and gives that deck.
struct DeckEntity : Entities::BaseEntity<DeckEntity> {
    struct LeaderSet {
        int64_t leader_deck_card_id = 0;
        RECORD(LeaderSet, leader_deck_card_id)
    };
    struct Request {
        int64_t deck_id = 0;
        LeaderSet deck;
        std::string ApiFullURL() const { return "/my/decks/" + std::to_string(deck_id); }
        RECORD(Request, deck_id, deck)
    };
    std::vector<Data::DeckData> decks;
    Data::DeckData deck;
    RECORD(DeckEntity, decks, deck)

    void OnReceived() const {
        if (decks.empty() && deck.cards.empty())
            throw engine::DataError("the reply has no party");
    }
};

// Saves a whole deck; the reply is the deck as the server keeps it.
struct DeckUpdateEntity : Entities::BaseEntity<DeckUpdateEntity> {
    struct Body {
        std::vector<Data::DeckCardData> cards;
        int64_t id = 0;
        std::optional<std::string> name;
        RECORD(Body, cards, id, name)
    };
    struct Request {
        Body deck;
        std::string ApiFullURL() const { return "/my/decks/" + std::to_string(deck.id); }
        RECORD(Request, deck)
    };
    Data::DeckData deck;
    RECORD(DeckUpdateEntity, deck)

    void OnReceived() const {
        if (deck.cards.empty())
            throw engine::DataError("the reply has no party");
    }
};

struct CharacterFamiliarityEntity : Entities::BaseEntity<CharacterFamiliarityEntity> {
    struct Familiarity {
        std::string character_group;  // "3-5": two character ids
        int32_t rank = 0, familiarity = 0, assist_level = 0;
        RECORD(Familiarity, character_group, rank, familiarity, assist_level)
    };
    engine::OrderedMap<std::string, Familiarity> character_familiarities;
    RECORD(CharacterFamiliarityEntity, character_familiarities)
};

}  // namespace N7::Deck
