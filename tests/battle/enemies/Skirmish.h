/*
 * Provides the fixture that the enemy tests share: a running battle whose hero is switched off,
 * plus helpers to place pairs and enemies and to afflict them. Begin comes first, because the hero
 * and the grid are used by the helpers. The enemy record and its scaling are handed over when an
 * enemy is put down, so tests change them before that. Time passes only through Run.
 */
#pragma once

#include <gmock/gmock.h>

#include "battle/flow/Surroundings.h"
#include "battle/kernel/MessageDispatcher.h"
#include "battle/skills/SkillPartInfo.h"
#include "battle/status/StatusManager.h"
#include "tests/battle/Arena.h"

namespace Battle {

using namespace Surroundings;

// A battle whose one pair, red with an attack of 100, stands on cell (8, 1) and does nothing by itself.
class Skirmish : public testing::Test {
protected:
    using Cell = std::pair<int, int>;

    Skirmish() {
        // Deck values are changed here because the battle has yet to begin.
        arena.Deck(0).base_info.footing_point = 1;
        stray.hp = 10000;
        stray.size_type = 0;
        stray.footing_point = 1;
        stray.move_speed = 2.4f;  // a column a second
    }

    void Begin() {
        arena.Begin();
        Hero().SetEnabled(false);
        Hero().Pair->SetEnabled(false);
        Place(*Hero().Pair, 8, 1);
    }
    void Run(float seconds) { arena.Wait(seconds); }

    static PlayerChara& Hero() { return *Arena::Pair().charaFront; }
    static void Place(PlayerPair& pair, int column, int line) {
        // The old cell is released first so that the pair does not hold two. Grid, body and column
        // fields must then agree, and targets of -1 leave no move pending.
        Grid().DeletePairPos(pair.PairId);
        Grid().SetPositionSetPairExist(pair.PairId, column, line);
        pair.SetPosition(BattleGridManager::GetPosition(column, line));
        pair.currentGameX = column;
        pair.currentGameY = line;
        pair.targetGameX = pair.targetGameY = -1;
    }

    // A stray that holds this cell, and stands there until it is hit or told to think.
    Enemy& Put(int column, int line, int dropBoxType = 0) {
        Enemy& enemy = EnemyCreator::Create({.info = stray,
                                             .pos = BattleGridManager::GetPosition(column, line),
                                             .gameY = line,
                                             .scaling = scaling,
                                             .dropBoxType = dropBoxType});
        // Column and target are equal, so no step is under way.
        enemy.currentGameX = enemy.targetGameX = column;
        Grid().SetPositionSetEnemyExist(enemy.EnemyID(), column, line);
        return enemy;
    }
    static Cell CellOf(const Enemy& enemy) {
        const auto* cell = Grid().GetEnemyPositionSet(enemy.EnemyID());
        // An enemy without a cell gives (-1, -1), which makes a comparison fail instead of
        // following a null pointer.
        return cell ? Cell{cell->PosX, cell->PosY} : Cell{-1, -1};
    }

    // The default of 100 seconds outlasts the tests that leave the time out.
    static void Afflict(StatusManager& status, AilmentType type, float seconds = 100) {
        const auto part = engine::MakeShared<SkillPartInfo>();
        part->id = static_cast<int>(type);
        part->type = SkillPartType::BUFF;
        part->buffType = BuffType::AilmentBuff;
        part->buffAilmentType = type;
        part->ailment = StatusAilment{type};
        part->effectTime = seconds;
        status.AddBuffPart(part);
    }

    Arena arena;
    N7::Data::EnemyData stray = Stray();
    N7::Data::EnemyScaling scaling = Scaling();
};

}  // namespace Battle
