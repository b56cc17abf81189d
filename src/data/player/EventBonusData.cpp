/*
 * Finds the master rows behind event bonuses: a single card's by its master_id, a character's by
 * its id.
 */
#include "data/player/EventBonusData.h"

#include "data/master/MasterDataStore.h"

namespace N7::Data {

Row<MasterSpecialAttackCardsData> EventBonusCardData::MasterData() const {
    return MasterDataStore::GetSpecialAttackCardsData(master_id);
}

Row<MasterSpecialAttackCharactersData> EventBonusCharacterCardData::MasterData() const {
    return MasterDataStore::GetSpecialAttackCharactersData(id);
}

}  // namespace N7::Data
