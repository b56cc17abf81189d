#pragma once

#include "data/rules/BattleAttrResistData.h"
#include "engine/scene/Ref.h"

// Everything that a battle begins with, as the server sends it: the deck, the rules of the stage, its enemies
// and when they come.

namespace N7::Data {

struct ActiveSkill {
    int32_t id = 0, level = 0;
    float weight = 0, interval = 0;
    RECORD(ActiveSkill, id, level, weight, interval)
};

struct PassiveSkill {
    int32_t id = 0, level = 0;
    RECORD(PassiveSkill, id, level)
};

struct LeaderSkillInfo {
    int32_t id = 0;
    RECORD(LeaderSkillInfo, id)
};

// --- The deck

struct CardBaseInfo {
    Battle::BattleMain::AttributeType element{};
    Battle::BattleMain::PlayerCharaType character_type{};
    int32_t character_voice_type = 0;
    float radius = 0;
    int32_t attack = 0, hp = 0;
    float attack_radius = 0, attack_pace = 0, move_speed = 0;
    int32_t defense = 0;
    float avoid_rate = 0, hit_rate = 0, critical_point = 0, footing_point = 0;
    bool different_line_attack = false;  // reaches other lanes
    int64_t master_id = 0;
    Battle::BattleMain::AttackType attack_type{};
    RECORD(CardBaseInfo, element, character_type, character_voice_type, radius, attack, hp, attack_radius,
           attack_pace, move_speed, defense, avoid_rate, hit_rate, critical_point, footing_point,
           different_line_attack, master_id, attack_type)
};

// A card that helps another one.
struct SupporterCardData {
    std::optional<CardBaseInfo> base_info;
    std::vector<PassiveSkill> passive_skills;
    RECORD(SupporterCardData, base_info, passive_skills)
};
using AssistCardData = SupporterCardData;
using AssistInfo = SupporterCardData;

struct Accessorie {
    int64_t master_id = 0;
    std::optional<PassiveSkill> passive_skill;
    RECORD(Accessorie, master_id, passive_skill)
};

// A pair with all that is attached to it.
struct BattleCardData {
    enum class DeckPosition : int32_t { Leader = 1, Left, Right, Guest };

    CardBaseInfo base_info;
    engine::Shared<SupporterCardData> supporter, supporter_2;
    int32_t order = 0;  // the place in the deck, from 1 to 4
    std::optional<ActiveSkill> active_skill;
    std::vector<Accessorie> accessories;
    std::vector<PassiveSkill> passive_skills;
    int32_t hp = 0;
    int64_t id = 0;  // the deck's, not the player's
    bool leader = false;
    Battle::BattleMain::FriendType friend_type{};
    engine::Shared<AssistCardData> assist;
    RECORD(BattleCardData, base_info, supporter, supporter_2, order, active_skill, accessories,
           passive_skills, hp, id, leader, friend_type, assist)
};

struct BattleDeck {
    std::optional<LeaderSkillInfo> friend_leader_skill, leader_skill;
    std::vector<PassiveSkill> stage_leader_skills;  // which the stage gives
    std::vector<engine::Shared<BattleCardData>> cards;
    RECORD(BattleDeck, friend_leader_skill, leader_skill, stage_leader_skills, cards)
};

// --- The rules of the stage

struct BattleInfo {
    float score_speed_expedition_second = 0;  // winning in less earns a star
    float loop_start_time = 0;                // where the timeline begins again after its end
    int32_t enemy_limit = 0;                  // on the field at once
    RECORD(BattleInfo, score_speed_expedition_second, loop_start_time, enemy_limit)
};

struct BraveSystemInfo {
    int32_t id = 0, level = 0;
    RECORD(BraveSystemInfo, id, level)
};

struct GameModeRule {
    int32_t id = 0, result_type = 0;
    RECORD(GameModeRule, id, result_type)
};

// --- The enemies. `lc_...` tells when and how they change lanes.

struct EnemyData {
    std::string id;
    int64_t master_id = 0;
    int32_t character_type = 0, character_voice_type = 0, enemy_type = 0;
    float image_scale = 0;
    int32_t exp = 0, exp_per_attack = 0;
    int32_t size_type = 0, summon_size_type = 0;
    int32_t move_type = 0;
    float move_to_x = 0, wait_time = 0, move_time = 0;
    int32_t lc_move_type = 0, lc_trigger_type = 0, lc_max_count = 0;
    float lc_interval = 0;
    float radius = 0;
    int32_t kiki_attack = 0;
    float as_first_interval = 0;  // before the first active skill
    std::vector<PassiveSkill> passive_skills;
    int32_t attack = 0, hp = 0;
    float attack_radius = 0, attack_pace = 0, move_speed = 0;
    int32_t defense = 0;
    float avoid_rate = 0, hit_rate = 0, footing_point = 0, critical_point = 0;
    float battle_item_drop_rate = 0;
    int32_t battle_item_id = 0;
    bool notice = false;
    std::string name;
    bool vertex = false;
    int32_t attack_effect_size = 0, attack_type = 0, hp_gauge_type = 0;
    float hit_effect_height = 0;
    std::vector<ActiveSkill> active_skills;
    bool active_skill_in_order = false;
    RECORD(EnemyData, id, master_id, character_type, character_voice_type, enemy_type, image_scale, exp,
           exp_per_attack, size_type, summon_size_type, move_type, move_to_x, wait_time, move_time,
           lc_move_type, lc_trigger_type, lc_max_count, lc_interval, radius, kiki_attack, as_first_interval,
           passive_skills, attack, hp, attack_radius, attack_pace, move_speed, defense, avoid_rate, hit_rate,
           footing_point, critical_point, battle_item_drop_rate, battle_item_id, notice, name, vertex,
           attack_effect_size, attack_type, hp_gauge_type, hit_effect_height, active_skills,
           active_skill_in_order)
};

// How strong an enemy is this time.
struct EnemyScaling {
    Battle::BattleMain::AttributeType element{};
    int32_t battle_level = 0;
    float atk_level = 0, exp_level = 0, speed_add = 0, footing_add = 0, def_add = 0, hp_level = 0;
    BattleAttrResistData attr_resistances;
    RECORD(EnemyScaling, element, battle_level, atk_level, exp_level, speed_add, footing_add, def_add,
           hp_level, attr_resistances)
};

// One stage of a boss, which changes as it loses.
struct EnemyBossStatusData : EnemyScaling {
    engine::Shared<EnemyData> enemy;
    MEMBERS(EnemyBossStatusData, EnemyScaling, enemy)
};

struct EnemyBossData {
    std::string id;
    std::optional<int64_t> drop_box_type;
    int32_t line_num = 0;
    float pop_value = 0;
    int32_t pop_type = 0, pop_cond_type = 0, pop_cond_value = 0;
    std::string enemy_id;
    std::vector<EnemyBossStatusData> statuses;
    RECORD(EnemyBossData, id, drop_box_type, line_num, pop_value, pop_type, pop_cond_type, pop_cond_value,
           enemy_id, statuses)
};

// An enemy enters a lane at its time.
struct WaveTimelinesData : EnemyScaling {
    std::string id;
    float pop_time = 0;
    int32_t line_num = 0;
    std::optional<int64_t> drop_box_type;
    std::string enemy_id;
    MEMBERS(WaveTimelinesData, EnemyScaling, id, pop_time, line_num, drop_box_type, enemy_id)
};

}  // namespace N7::Data
