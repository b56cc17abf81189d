/*
 * Floods the field with enemies, once with the pairs on auto and once with two of them fixed in
 * place, and looks for states that the rules forbid. Offences compares the grid with the lists of
 * enemies and pairs and returns a text for each breach, which the referee keeps until the test
 * checks that there are none. The helpers read the running battle through Surroundings, so they
 * need an arena that has begun.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/text/Format.h"
#include "battle/field/PlayerPairMoveSearchArea.h"
#include "battle/flow/Surroundings.h"
#include "battle/pairs/PlayerPairStates.h"
#include "data/player/ContinueData.h"
#include "tests/battle/Arena.h"
#include "tests/play/battle/Referee.h"

using namespace Battle;
using namespace Battle::Surroundings;

namespace {

// The entry that comes next is due, and there is room for its enemy.
bool IsSomebodyKeptOut() {
    const auto& record = *BattlePrepareController::continueData();
    const auto& timeline = Tally().Timeline.front();
    const size_t next = record.next_event_pointer;
    // The end of the timeline is tested first, because the next test reads the entry. An entry is
    // due once the counter has reached its pop_time, and a full field excuses it: with a limit of
    // 40, the 41st enemy may wait.
    if (next >= timeline.size() || timeline[next].pop_time > record.enemy_pop_time_counter ||
        std::ssize(Enemies().Enemys) >= Controller().EnemyLimit())
        return false;
    for (int line = 0; line < BattleGridManager::LineCount; ++line)
        if (!Grid().GetPositionSet(Grid().EnemyStartPosX, line)->IsEnemy())
            return true;
    return false;
}

// By an enemy of this line, or by a broad one of a line above.
bool IsCovered(int column, int line) {
    // Starts at the line itself and goes up, leaving it to Covers whether an enemy there reaches
    // down. Ids without an enemy are passed over here and reported by Offences.
    for (int above = line; above < BattleGridManager::LineCount; ++above)
        for (const int id : Grid().GetPositionSet(column, above)->ExistEnemyId)
            if (const Enemy* enemy = Enemies().Find(id); enemy && enemy->Covers(line, above))
                return true;
    return false;
}

// What the rules of the field never allow.
std::vector<std::string> Offences() {
    std::vector<std::string> offences;
    if (IsSomebodyKeptOut())
        offences.push_back("nobody enters though a line is free");

    // Cells are counted per id over the whole grid. An enemy left behind in column 4 after moving
    // to 5 counts 2, and an id that belongs to nobody is an offence even with one cell.
    std::map<int, int> cellsOfEnemies, cellsOfPairs;
    for (int line = 0; line < BattleGridManager::LineCount; ++line)
        for (int column = 0; column < BattleGridManager::PointCount; ++column) {
            const auto& cell = *Grid().GetPositionSet(column, line);
            if (cell.ExistPairId >= 0 && IsCovered(column, line))
                offences.push_back(Format("pair {0} shares its cell with an enemy", cell.ExistPairId));
            if (cell.ExistPairId >= 0)
                ++cellsOfPairs[cell.ExistPairId];
            for (const int id : cell.ExistEnemyId)
                ++cellsOfEnemies[id];
        }
    for (const auto& [id, cells] : cellsOfEnemies)
        if (cells > 1 || !Enemies().Find(id))
            offences.push_back(Format("enemy {0} holds {1} cells", id, cells));
    for (const auto& [id, cells] : cellsOfPairs)
        if (cells > 1 || !Players().FindPair(id))
            offences.push_back(Format("pair {0} holds {1} cells", id, cells));

    // A pair that attacks needs a target in reach. One that is being knocked back is let off, as
    // it may have just been pushed away from its enemy.
    for (const auto& pair : Players().AllPairs())
        if (pair->Fsm.IsIn<PlayerPairAttackState>() && !pair->IsKnockedBack() &&
            !pair->MoveSearcheArea->GetTargetEnemy())
            offences.push_back(Format("pair {0} fights on though it reaches nobody", pair->PairId));
    return offences;
}

// Strays without end, and pairs whose every blow pushes.
void AddCrowd(Arena& arena, float interval, int hp) {
    arena.AddCard(100020).base_info.attack_type = AttackType::LONG;
    for (const auto& card : arena.quest.deck.cards) {
        // Enough hp for the pairs to last through the run, so the field stays contested.
        card->base_info.hp = 100'000;
        card->base_info.footing_point = 1000;
        card->base_info.critical_point = 1;  // strays have no footing at all
    }
    N7::Data::EnemyData& stray = *arena.quest.enemies.front();
    stray.hp = hp;
    stray.move_speed = 4;
    // Copied after hp and speed are set, so the rover shares both. Only its id, size and line
    // changes differ.
    auto& rover = *arena.quest.enemies.emplace_back(engine::MakeShared<N7::Data::EnemyData>(stray));
    rover.id = "rover";
    rover.size_type = static_cast<int>(EnemySizeType::MEDIUM);
    rover.lc_move_type = static_cast<int>(EnemyLineChangeMoveType::RANDOM);
    rover.lc_trigger_type = static_cast<int>(EnemyLineChangeTriggerType::TIME);
    for (int entry = 0; entry < 60; ++entry)
        arena.AddEntry(8 + interval * static_cast<float>(entry), entry % 3,
                       entry % 5 == 4 ? "rover" : "stray");
    arena.quest.tree_hp = 1000;
    arena.quest.battle_info.enemy_limit = 40;
    UserManager::Cache().BattleSpeed = 2;
}

void Root(PlayerPair& pair, int column, int line) {
    // The old cell is given up first, or the pair would hold two. Grid, position and game
    // coordinates must then name the same cell.
    Grid().DeletePairPos(pair.PairId);
    Grid().SetPositionSetPairExist(pair.PairId, column, line);
    pair.SetPosition(BattleGridManager::GetPosition(column, line));
    pair.currentGameX = column;
    pair.currentGameY = line;
    pair.SetEnabled(false);
}

}  // namespace

TEST(Melee, KeepsToTheRulesOfTheField) {
    for (const bool isRooted : {false, true}) {
        Arena arena;
        isRooted ? AddCrowd(arena, 0.5f, 3000) : AddCrowd(arena, 1, 1000);
        UserManager::Cache().AutoBattle = !isRooted;
        arena.Begin();
        // Pairs are placed after Begin, when the battle and its grid are running.
        if (isRooted) {  // strays run through between the two
            Root(arena.Pair(0), 7, 2);
            Root(arena.Pair(1), 9, 0);
        }
        Referee referee(0.5f, Offences);
        const auto isOver = [&] {
            // The referee looks on each test of the condition, so the whole run is watched and not
            // just its end.
            referee();
            return Now() > 35;
        };
        ASSERT_TRUE(arena.Until(isOver, 60));
        EXPECT_THAT(referee.faults, testing::IsEmpty()) << (isRooted ? "rooted" : "on auto");
    }
}
