/*
 * Looks up how close two characters are when a pair is made, and writes the pair out as text.
 */
#include "features/common/PairInfo.h"

#include "app/text/Format.h"
#include "data/player/DataStore.h"
#include "engine/base/Json.h"

namespace N7::Familiarity {

PairInfo::PairInfo(int64_t main, int64_t pair)
    : mainCharaId(main), pairCharaId(pair), fam(Data::DataStore::GetFamiliarData(main, pair)) {}

std::string PairInfo::ToString() const {
    // Without a familiarity record its field is empty and the three figures are 0.
    return ::Format(
        "[PairInfo: mainCharaId={0}, pairCharaId={1}, fam={2}, Rank={3}, AssistLevel={4}, Familiarity={5}]",
        mainCharaId, pairCharaId ? std::to_string(*pairCharaId) : "", fam ? engine::ToJson(*fam) : "", Rank(),
        AssistLevel(), Familiarity());
}

}  // namespace N7::Familiarity
