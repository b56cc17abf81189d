/*
 * Reads the server's character pairs and finds a character's master row.
 */
#include "data/player/FamiliarData.h"

#include "data/master/MasterDataStore.h"

namespace N7::Data {

std::pair<int64_t, int64_t> CharacterPair(std::string_view character_group) {
    const size_t dash = character_group.find('-');
    std::pair<int64_t, int64_t> pair;
    if (dash == std::string_view::npos || !engine::ReadText(pair.first, character_group.substr(0, dash)) ||
        !engine::ReadText(pair.second, character_group.substr(dash + 1)))
        return {};
    return pair;
}

Row<MasterCharacterData> CharacterData::MasterData() const {
    return MasterDataStore::GetCharacterCardData(master_id);
}

}  // namespace N7::Data
