#pragma once

#include <optional>
#include <string>

#include "data/player/FamiliarData.h"

namespace N7::Familiarity {

// A character, or two and how close they are. The familiarity screen takes one as its data, to open there.
struct PairInfo {
    explicit PairInfo(int64_t main) : mainCharaId(main) {}
    PairInfo(int64_t main, int64_t pair);

    int64_t mainCharaId;
    std::optional<int64_t> pairCharaId;
    engine::Shared<Data::FamiliarData> fam;  // none while nothing is known of the two
    bool bestFriend = false;

    int Rank() const { return fam ? fam->rank : 0; }
    int AssistLevel() const { return fam ? fam->assist_level : 0; }
    int Familiarity() const { return fam ? fam->familiarity : 0; }
    std::string ToString() const;
};

}  // namespace N7::Familiarity
