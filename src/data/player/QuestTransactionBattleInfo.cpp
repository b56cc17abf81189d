/*
 * Finds the familiarity record of two characters whichever of them is named first, and splits a
 * record's group into its two ids.
 */
#include "data/player/QuestTransactionBattleInfo.h"

#include "data/player/FamiliarData.h"

namespace N7::Data {

int32_t BattleResultFamiliar::mainCharaId() const {
    return static_cast<int32_t>(CharacterPair(character_group).first);
}

int32_t BattleResultFamiliar::subCharaId() const {
    return static_cast<int32_t>(CharacterPair(character_group).second);
}

BattleResultFamiliar* QuestTransactionBattleInfo::FindFamiliar(int64_t mainCharaId, int64_t subCharaId) {
    // Sorted, so that 5 and 3 match the group "3-5" just as 3 and 5 do.
    const std::pair<int64_t, int64_t> pair = std::minmax(mainCharaId, subCharaId);
    const auto row = std::ranges::find_if(
        familiarities, [&](const auto& row) { return CharacterPair(row.character_group) == pair; });
    return row == familiarities.end() ? nullptr : &*row;
}

}  // namespace N7::Data
