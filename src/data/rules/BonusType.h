#pragma once

#include "engine/base/Members.h"

namespace N7::Data {

// What a card adds beside its strength: a better rate in the exchange, by its rarity, or more in an event.
enum class BonusType : int32_t {
    ExchangeBonus_R,
    ExchangeBonus_SR,
    ExchangeBonus_SSR,
    ExchangeBonus_UR,
    ScenarioEventBonus,
    All,
};
ENUM_NAMES(BonusType, ExchangeBonus_R, ExchangeBonus_SR, ExchangeBonus_SSR, ExchangeBonus_UR,
           ScenarioEventBonus, All)

}  // namespace N7::Data
