#pragma once

#include <span>
#include <string_view>

namespace N7::Data {

// The letters that stand for a card's agility, critical and weight.
struct CardParameterRankData {
    struct Rank {
        std::string_view letter;
        int low, high;
    };

    static const std::span<const Rank> AgilityRanks;
    static const std::span<const Rank> CriticalRanks;
    static const std::span<const Rank> WeightRanks;
};

}  // namespace N7::Data
