/*
 * Looks up a lesson's master row by `master_id`, afresh at each call.
 */
#include "data/player/BraveSystemComponentData.h"

#include "data/master/MasterDataStore.h"

namespace N7::Data {

Row<MasterBraveSystemComponentData> BraveSystemComponentData::MasterData() const {
    return MasterDataStore::GetBraveSystemComponent(master_id);
}

}  // namespace N7::Data
