#include "features/common/PairInfo.h"

#include "data/player/DataStore.h"

namespace N7::Familiarity {

PairInfo::PairInfo(int64_t main, int64_t pair)
    : mainCharaId(main), pairCharaId(pair), fam(Data::DataStore::GetFamiliarData(main, pair)) {}

}  // namespace N7::Familiarity
