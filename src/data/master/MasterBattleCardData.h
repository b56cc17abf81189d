#pragma once

#include <string>
#include <vector>

#include "data/rules/BattleTypes.h"

namespace N7::Data {

// A fighter with plain numbers, without card, level or table.
struct MasterBattleCardData {
    int32_t id = 0, hp = 0;
    std::string chara_type, attribute_type;
    int32_t level_up_cost = 0, heal_once = 0;
    double radius = 0, forest_walk_rate = 0;
    int32_t attack = 0, object_attack = 0;
    double attack_radius = 0, attack_pace = 0, mass = 0, long_attack_mass = 0, move_speed = 0;
    int32_t defense = 0;
    double avoid_rate = 0, hit_rate = 0, critical_rate = 0;
    std::vector<double> pair_default_ai, pair_switch_ai, pair_frontonly_ai, pair_backonly_ai;

    // What the two texts name. A name that does not exist is logged and gives the first character, or no
    // attribute.
    Battle::BattleMain::PlayerCharaType CharaType() const;
    Battle::BattleMain::AttributeType AttributeType() const;

    RECORD(MasterBattleCardData, id, hp, chara_type, attribute_type, level_up_cost, heal_once, radius,
           forest_walk_rate, attack, object_attack, attack_radius, attack_pace, mass, long_attack_mass,
           move_speed, defense, avoid_rate, hit_rate, critical_rate, pair_default_ai, pair_switch_ai,
           pair_frontonly_ai, pair_backonly_ai)
};

}  // namespace N7::Data
