/*
 * Builds battles from four content tables. Timeline, boss and drop rows name their stage by id,
 * and a stage row in turn demands that the others exist for it. Draw takes the rules from master
 * data, then adds the timeline and the bosses, and hides the boxes last, because a box is filed
 * under the id that its carrier got in the step before. Only the tables outlive a call; the luck
 * comes from the dice handed in.
 */
#include "server/battle/Stages.h"

#include <algorithm>
#include <set>

#include "data/master/MasterDataStore.h"
#include "data/master/QuestTables.h"
#include "server/Table.h"
#include "server/battle/Enemies.h"

using namespace N7::Data;
using Battle::BattleMain::AttributeType;
using engine::DataError;
using engine::MakeShared;

namespace server {
namespace {

// These say what a boss's pop_value counts, kills or seconds.
constexpr int32_t AfterKills = 1, AfterSeconds = 2;
constexpr int32_t BesideOthers = 1;

struct StageRow {
    int64_t id = 0;
    int32_t level = 1, skill_level = 1;
    float hp = 1, attack = 1;
    int32_t tree_hp = 0, enemy_limit = 0;
    float loop_start = 0;
    int32_t coins = 0, exp = 0, card_exp = 0;
    float silver_rate = 0;
    RECORD(StageRow, id, level, skill_level, hp, attack, tree_hp, enemy_limit, loop_start, coins, exp,
           card_exp, silver_rate)

    void Check() const;
};
// Comes before the other tables, whose rows look their stage up here. StageRow::Check looks back
// at them, so its body has to follow all four.
const Table<StageRow> stages{"battle/stages"};

void CheckLine(int32_t line) {
    if (line < 0 || line > 2)
        throw DataError("the lines are 0, 1 and 2");
}

// Enemies of one kind who come one after the other.
struct GroupRow {
    int64_t stage = 0;
    float time = 0;
    int64_t enemy = 0;
    AttributeType element{};
    // One enemy for each entry, in this order; the same line may be named again.
    std::vector<int32_t> lines;
    float step = 0;
    RECORD(GroupRow, stage, time, enemy, element, lines, step)

    void Check() const {
        // The results are dropped: a lookup that fails is what stops a bad row.
        stages.At(stage);
        EnemyOf(enemy, 1);
        std::ranges::for_each(lines, CheckLine);
    }
};
const Table<GroupRow> groups{"battle/timelines"};

struct BossRow {
    int64_t stage = 0;
    // Seconds win if both are set; AddBosses reads kills only when seconds is 0 or less.
    int32_t kills = 0, seconds = 0, line = 1;
    bool joins = false;
    std::vector<int64_t> phases;
    // Runs parallel to phases: the element at an index belongs to the phase at that index.
    std::vector<AttributeType> elements;
    RECORD(BossRow, stage, kills, seconds, line, joins, phases, elements)

    void Check() const {
        stages.At(stage);
        CheckLine(line);
        // AddBosses takes the first phase without looking and indexes both lists with one counter,
        // so they must be filled and equally long.
        if (phases.empty() || phases.size() != elements.size())
            throw DataError("a boss has phases, and an element for each");
        for (const int64_t enemy : phases)
            EnemyOf(enemy, 1);
    }
};
const Table<BossRow> bosses{"battle/bosses"};

struct DropRow {
    int64_t stage = 0;
    DropBoxType box{};
    Item item;
    int32_t weight = 0;
    RECORD(DropRow, stage, box, item, weight)

    void Check() const { stages.At(stage); }
};
const Table<DropRow> drops{"battle/drops"};

// Filters a list of its own, so the table keeps its rows.
std::vector<DropRow> DropsOf(int64_t stageId, DropBoxType box) {
    auto rows = drops.Where(&DropRow::stage, stageId);
    std::erase_if(rows, [&](const DropRow& row) { return row.box != box; });
    return rows;
}

void StageRow::Check() const {
    // RulesOf dereferences the same master stage without a test, and relies on this one.
    if (!MasterDataStore::GetStageData(id, true))
        throw DataError("there is no such master stage");
    if (groups.Where(&GroupRow::stage, id).empty() || bosses.Where(&BossRow::stage, id).empty())
        throw DataError("a stage needs a timeline and a boss");
    // HideBoxes draws from both lists, and a draw needs at least one row.
    if (DropsOf(id, DropBoxType::Silver).empty() || DropsOf(id, DropBoxType::Gold).empty())
        throw DataError("a stage needs drops for silver and for gold boxes");
}

// Level, attack and health are the stage's and the same for all who come; only the element differs
// between groups and between a boss's phases.
EnemyScaling ScalingOf(const StageRow& stage, AttributeType element) {
    return {.element = element,
            .battle_level = stage.level,
            .atk_level = stage.attack,
            .exp_level = 1,
            .hp_level = stage.hp};
}

void AddTimeline(SetUp& setUp, const StageRow& stage) {
    std::set<int64_t> kinds;
    auto& timeline = setUp.wave_timelines;
    for (const GroupRow& group : groups.Where(&GroupRow::stage, stage.id)) {
        // insert reports true only for a new id, so an enemy who comes in three groups is still
        // listed once.
        if (kinds.insert(group.enemy).second)
            setUp.enemies.push_back(MakeShared<EnemyData>(EnemyOf(group.enemy, stage.skill_level)));
        for (size_t i = 0; i < group.lines.size(); ++i) {
            // The braces fill only the scaling; the other fields follow below. The reference holds
            // just until the next emplace_back, which may move the entries.
            WaveTimelinesData& entry =
                timeline.emplace_back(WaveTimelinesData{ScalingOf(stage, group.element)});
            // Numbered by the size after adding: w1, w2 and so on. The ids follow the table's
            // order and keep their numbers when the sort below moves the entries.
            entry.id = "w" + std::to_string(timeline.size());
            // With time 10, step 1.5 and three lines, the enemies come at 10, 11.5 and 13.
            entry.pop_time = group.time + group.step * static_cast<float>(i);
            entry.line_num = group.lines[i];
            entry.enemy_id = std::to_string(group.enemy);
        }
    }
    // Groups may overlap, so their entries have to be merged by time. Being stable, the sort
    // leaves entries of the same moment in the table's order.
    std::stable_sort(timeline.begin(), timeline.end(),
                     [](const auto& a, const auto& b) { return a.pop_time < b.pop_time; });
}

void AddBosses(SetUp& setUp, const StageRow& stage) {
    for (const BossRow& row : bosses.Where(&BossRow::stage, stage.id)) {
        // The "b" keeps bosses apart from the "w" entries, since both share one map of drops.
        EnemyBossData boss{.id = "b" + std::to_string(setUp.multiple_bosses.size() + 1),
                           .line_num = row.line,
                           .pop_value = static_cast<float>(row.seconds > 0 ? row.seconds : row.kills),
                           .pop_type = row.seconds > 0 ? AfterSeconds : AfterKills,
                           .pop_cond_type = row.joins ? BesideOthers : 0,
                           .pop_cond_value = row.joins ? 2 : 0,
                           .enemy_id = std::to_string(row.phases.front())};
        // Each phase brings its own enemy data and element; the boss's enemy_id above is that of
        // the first phase.
        for (size_t phase = 0; phase < row.phases.size(); ++phase)
            boss.statuses.push_back({ScalingOf(stage, row.elements[phase]),
                                     MakeShared<EnemyData>(EnemyOf(row.phases[phase], stage.skill_level))});
        setUp.multiple_bosses.push_back(MakeShared<EnemyBossData>(std::move(boss)));
    }
}

// Some strays carry a silver box, and each boss a gold one.
void HideBoxes(Encounter& encounter, const StageRow& stage, Dice& dice) {
    // The carrier learns only the kind of its box. What is inside stays in the encounter's drops,
    // outside the set-up.
    const auto hide = [&](auto& carrier, DropBoxType box) {
        carrier.drop_box_type = static_cast<int64_t>(box);
        encounter.drops[carrier.id] = {box, dice.Pick(DropsOf(stage.id, box), &DropRow::weight).item};
    };
    // Each entry rolls for itself, so the number of silver boxes differs from battle to battle;
    // bosses don't roll.
    for (WaveTimelinesData& entry : encounter.setUp.wave_timelines)
        if (dice.Chance(stage.silver_rate))
            hide(entry, DropBoxType::Silver);
    for (const auto& boss : encounter.setUp.multiple_bosses)
        hide(*boss, DropBoxType::Gold);
}

SetUp RulesOf(const StageRow& stage) {
    const auto master = MasterDataStore::GetStageData(stage.id, true);
    // The time depends on whether the stage belongs to an event's tree.
    const int64_t seconds = MasterDataStore::GetScoreSpeedExpeditionTime(stage.id, master->InEventTree());
    return {.chapter = {.id = master->chapter_id, .master_id = master->chapter_id},
            .episode = {.id = master->episode_id, .master_id = master->episode_id},
            .stage = {.id = stage.id, .master_id = stage.id},
            .battle_info = {.score_speed_expedition_second = static_cast<float>(seconds),
                            .loop_start_time = stage.loop_start,
                            .enemy_limit = stage.enemy_limit},
            .tree_hp = stage.tree_hp};
}

}  // namespace

std::vector<int64_t> Stages::All() {
    std::vector<int64_t> ids;
    for (const StageRow& stage : stages)
        ids.push_back(stage.id);
    return ids;
}

// Find answers null for an unknown stage where At would throw, so any id may be asked.
bool Stages::HasBattle(int64_t stageId) {
    return stages.Find(stageId) != nullptr;
}

Encounter Stages::Draw(int64_t stageId, Dice& dice) {
    const StageRow& stage = stages.At(stageId);
    Encounter encounter{.setUp = RulesOf(stage)};
    AddTimeline(encounter.setUp, stage);
    AddBosses(encounter.setUp, stage);
    HideBoxes(encounter, stage, dice);
    return encounter;
}

Wages Stages::WagesOf(int64_t stageId) {
    const StageRow& stage = stages.At(stageId);
    return {stage.coins, stage.exp, stage.card_exp};
}

std::set<std::string> Encounter::EnemyIds() const {
    std::set<std::string> ids;
    for (const auto& entry : setUp.wave_timelines)
        ids.insert(entry.id);
    for (const auto& boss : setUp.multiple_bosses)
        ids.insert(boss->id);
    // AddBosses fills only multiple_bosses; a single boss counts too if the set-up has one.
    if (setUp.boss)
        ids.insert(setUp.boss->id);
    return ids;
}

}  // namespace server
