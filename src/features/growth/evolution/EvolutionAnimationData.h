#pragma once

#include "data/player/CardData.h"

namespace N7::Card::Evolution {

constexpr int32_t LastEvolutionLevel = 5;  // beyond it the limit breaks

// Goes from the screen to its cut-scene, and comes back for the result.
struct EvolutionAnimationData {
    engine::Shared<Data::CardData> Card, OldCard;
    std::string WindowId;

    bool IsLimitBreak() const { return Card->evolution_level > LastEvolutionLevel; }
    std::string ToString() const { return Card->ToString() + " : " + OldCard->ToString(); }
};

}  // namespace N7::Card::Evolution
