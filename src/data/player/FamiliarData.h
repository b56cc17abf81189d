#pragma once

#include "data/master/BaseMasterData.h"

namespace N7::Data {

struct MasterCharacterData;

// "3-5", as the server names two characters; nobody (0, 0) for anything else.
std::pair<int64_t, int64_t> CharacterPair(std::string_view character_group);

// How well two characters know each other.
struct FamiliarData {
    int32_t familiarity = 0;  // points
    int32_t rank = 0;
    int32_t assist_level = 0;
    RECORD(FamiliarData, familiarity, rank, assist_level)
};

// A character as the player knows it.
struct CharacterData {
    int32_t id = 0, master_id = 0;
    engine::OrderedMap<std::string, int32_t> intimacy_points;

    int32_t ID() const { return id; }
    Row<MasterCharacterData> MasterData() const;
    RECORD(CharacterData, id, master_id, intimacy_points)
};

}  // namespace N7::Data
