#pragma once

#include <map>
#include <string>

#include "data/player/FamiliarData.h"

namespace server {

// How well a player's characters know each other. The order of two characters never matters.
struct Familiarities {
    static constexpr auto key = "familiarities";

    static std::string GroupOf(int64_t first, int64_t second);  // "3-5", the lower id first

    // Two who have never met begin at the first rank.
    N7::Data::FamiliarData& Between(int64_t first, int64_t second);
    // Support points that a supporter of one of them costs the other less.
    int32_t SupportBonus(int64_t first, int64_t second) const;

    std::map<std::string, N7::Data::FamiliarData> groups;
    RECORD(Familiarities, groups)
};

struct Call;

struct Closeness {
    N7::Data::FamiliarData before, after;
};
// Adds points, and the ranks that they complete. What goes beyond the last rank is lost.
Closeness GrowCloser(Call& call, int64_t first, int64_t second, int32_t points);

}  // namespace server
