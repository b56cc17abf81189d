/*
 * Picks a random character id, either from a fixed list or by way of the player's cards.
 */
#include "data/rules/RandomUtil.h"

#include <iterator>

#include "data/master/CardTables.h"
#include "data/master/MasterDataStore.h"
#include "data/player/CardData.h"
#include "data/player/DataStore.h"
#include "engine/base/Time.h"

namespace N7::Utils {

int64_t RandomUtil::BaseCharacterID() {
    constexpr int8_t ids[] = {1,  2,  3,  4,  5,  15, 6,  7,  8,  9,  13, 12, 10, 11, 14,
                              16, 17, 18, 19, 20, 21, 22, 23, 24, 25, 27, 28, 30, 31};
    return ids[engine::Random::Range(0, static_cast<int>(std::size(ids)))];
}

int64_t RandomUtil::CharacterID() {
    const auto cards = Data::DataStore::CardData();
    // Checked before drawing, since an empty collection has no entry for the iterator below to
    // point at.
    if (cards->empty())
        throw std::logic_error("there is no card to draw from");
    // The draw is over cards, not characters, so someone with two cards has two entries in it.
    const auto drawn = cards->begin() + engine::Random::Range(0, static_cast<int>(cards->size()));
    return drawn->second->MasterData()->character_id;
}

Data::Row<Data::MasterCharacterData> RandomUtil::Character() {
    return Data::MasterDataStore::GetCharacterCardData(CharacterID());
}

}  // namespace N7::Utils
