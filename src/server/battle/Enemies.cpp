/*
 * Turns a row of the enemy table into the EnemyData that a battle reads. Check holds what a row
 * must fulfil, including that its skills exist in the master data. WithoutSkills copies the plain
 * values and derives others from rank, lines and scale; EnemyOf then adds the skills, because
 * their level comes from the caller and not from the row.
 */
#include "server/battle/Enemies.h"

#include "data/master/MasterDataStore.h"
#include "server/Table.h"

using namespace N7::Data;

namespace server {
namespace {

// The order matters, as ranks are passed on as numbers: Stray, Chief and Boss become 0, 1 and 2 in
// summon_size_type, and 1, 2 and 3 in attack_effect_size.
enum class Rank { Stray, Chief, Boss };
ENUM_NAMES(Rank, Stray, Chief, Boss)

constexpr int32_t ShortGauge = 1, BossGauge = 3;
constexpr int32_t ChangesByTime = 1;
constexpr int32_t HitsPerKill = 10;  // so many hits teach as much as the kill

// The defaults of hp, pace, speed and footing are 0, which Check refuses, so a row has to give
// them.
struct EnemyRow {
    int64_t id = 0;
    std::string name;
    Rank rank = Rank::Stray;
    int32_t picture = 0;
    float scale = 1;
    int32_t lines = 1;
    int32_t hp = 0, attack = 0, defense = 0;
    float pace = 0, speed = 0, footing = 0, critical = 0;
    int32_t exp = 0, tree_damage = 1;
    int32_t move_type = 0;
    float move_time = 0, wait_time = 0;
    int32_t lane_change = 0;
    float lane_interval = 0;
    bool notice = false;
    int32_t item = 0;
    float item_rate = 0;
    float first_skill = 0, skill_interval = 0;
    std::vector<int32_t> skills, passives;
    RECORD(EnemyRow, id, name, rank, picture, scale, lines, hp, attack, defense, pace, speed, footing,
           critical, exp, tree_damage, move_type, move_time, wait_time, lane_change, lane_interval, notice,
           item, item_rate, first_skill, skill_interval, skills, passives)

    void Check() const {
        if (hp < 1 || pace <= 0 || speed <= 0 || footing <= 0)
            throw engine::DataError("hp, pace, speed and footing must be above 0");
        // Items run from 0 to 7, both included, and 0 is the default.
        if (item < 0 || item > 7)
            throw engine::DataError("there is no item " + std::to_string(item));
        // The error names the id, so that a wrong number in the table can be found. The master
        // data must be there before a row is checked.
        for (const int32_t skill : skills)
            if (!MasterDataStore::GetActiveSkillData(skill))
                throw engine::DataError("there is no active skill " + std::to_string(skill));
        for (const int32_t skill : passives)
            if (!MasterDataStore::GetPassiveSkillData(skill))
                throw engine::DataError("there is no passive skill " + std::to_string(skill));
    }
};
const Table<EnemyRow> enemies{"battle/enemies"};

EnemyData WithoutSkills(const EnemyRow& row) {
    // With lane_change at 0 the trigger and the count are 0 as well; otherwise the count is 2. The
    // interval is passed on either way.
    const bool changesLanes = row.lane_change != 0;
    // A hit on a Stray teaches a tenth of its exp, rounded down but at least 1: 35 gives 3, and 4
    // gives 1. Chiefs and Bosses give 4 whatever their exp. Sizes count from 0, so an enemy of one
    // line has size_type 0. A scale of 2 puts the hit effect at a height of 1.4.
    return {.id = std::to_string(row.id),
            .enemy_type = row.picture,
            .image_scale = row.scale,
            .exp = row.exp,
            .exp_per_attack = row.rank == Rank::Stray ? std::max(row.exp / HitsPerKill, 1) : 4,
            .size_type = row.lines - 1,
            .summon_size_type = static_cast<int32_t>(row.rank),
            .move_type = row.move_type,
            .wait_time = row.wait_time,
            .move_time = row.move_time,
            .lc_move_type = row.lane_change,
            .lc_trigger_type = changesLanes ? ChangesByTime : 0,
            .lc_max_count = changesLanes ? 2 : 0,
            .lc_interval = row.lane_interval,
            .radius = 0.5f,
            .kiki_attack = row.tree_damage,
            .as_first_interval = row.first_skill,
            .attack = row.attack,
            .hp = row.hp,
            .attack_radius = 1,  // who strikes farther keeps its distance from whom it hates
            .attack_pace = row.pace,
            .move_speed = row.speed,
            .defense = row.defense,
            .hit_rate = 1,
            .footing_point = row.footing,
            .critical_point = row.critical,
            .battle_item_drop_rate = row.item_rate,
            .battle_item_id = row.item,
            .notice = row.notice,
            .name = row.name,
            .vertex = row.rank == Rank::Boss,
            .attack_effect_size = static_cast<int32_t>(row.rank) + 1,
            .attack_type = static_cast<int32_t>(Battle::BattleMain::AttackType::SHORT),
            .hp_gauge_type = row.rank == Rank::Stray ? ShortGauge : BossGauge,
            .hit_effect_height = 0.7f * row.scale,
            .active_skill_in_order = row.rank == Rank::Boss};
}

}  // namespace

EnemyData EnemyOf(int64_t id, int32_t skillLevel) {
    const EnemyRow& row = enemies.At(id);
    EnemyData enemy = WithoutSkills(row);
    // Active skills share one weight and the row's interval, so none is preferred by its numbers.
    // Their order is that of the row, which counts for a Boss, whose skills are marked as going in
    // order.
    for (const int32_t skill : row.skills)
        enemy.active_skills.push_back(
            {.id = skill, .level = skillLevel, .weight = 1, .interval = row.skill_interval});
    // Passive skills take the same level but have no weight or interval.
    for (const int32_t skill : row.passives)
        enemy.passive_skills.push_back({skill, skillLevel});
    return enemy;
}

}  // namespace server
