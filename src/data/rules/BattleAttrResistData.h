#pragma once

#include <string>

#include "data/rules/BattleTypes.h"

namespace N7::Data {

// How many percent of a blow a fighter shrugs off, by its element and by the attacker's distance.
struct BattleAttrResistData {
    int32_t element_normal = 0, element_blue = 0, element_green = 0, element_red = 0, element_yellow = 0,
            element_purple = 0;
    int32_t type_short = 0, type_middle = 0, type_long = 0;

    // The share that is left: 0.7 for a resistance of 30; 1 for none.
    float ResistRate(Battle::BattleMain::AttributeType attribute) const;
    float ResistRate(Battle::BattleMain::AttackType attack) const;
    float ResistRate(Battle::BattleMain::AttributeType attribute,
                     Battle::BattleMain::AttackType attack) const;
    int32_t ResistDamage(int32_t damage, Battle::BattleMain::AttributeType attribute) const;
    int32_t ResistDamage(int32_t damage, Battle::BattleMain::AttackType attack) const;
    int32_t ResistDamage(int32_t damage, Battle::BattleMain::AttributeType attribute,
                         Battle::BattleMain::AttackType attack) const;
    std::string ToString() const;

    RECORD(BattleAttrResistData, element_normal, element_blue, element_green, element_red, element_yellow,
           element_purple, type_short, type_middle, type_long)
};

}  // namespace N7::Data
