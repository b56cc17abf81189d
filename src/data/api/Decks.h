#pragma once

#include "data/api/BaseEntity.h"

// The player's decks, and how well the characters in them know each other.

namespace N7::Deck {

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
