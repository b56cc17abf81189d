/*
 * Plain value types without logic: three extend structs of the player data and so can be passed
 * wherever a reference to those is taken, while the last stands alone and gives each field a
 * starting value.
 */
#pragma once

#include "data/player/BattleSetUp.h"

// What developers' battle tables are read into.

namespace Battle::BattleMain {

struct WaveEvent : N7::Data::WaveTimelinesData {};

struct WaveBossEvent : N7::Data::EnemyBossData {};

struct EnemyCharaInfo : N7::Data::EnemyData {
    bool is_boss = false;
};

struct AbstractCharaInfo {
    AttributeType attribute_type = AttributeType::NONE;
    float radius = 0;
    int32_t attack = 0, object_attack = 0, hp = 0;
    float attack_radius = 0, attack_pace = 0, move_speed = 0;
    int32_t defense = 0;
    float avoid_rate = 0, hit_rate = 1, critical_rate = 0, critical_plus_rate = 0, footing = 0;
    bool different_line_attack = false;
    int32_t knockback_capacity = 0;
};

}  // namespace Battle::BattleMain
