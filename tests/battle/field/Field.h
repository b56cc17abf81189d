#pragma once

#include <gmock/gmock.h>

#include "battle/skills/SkillPartInfo.h"
#include "tests/battle/Arena.h"

// A battle of three pairs whose clock stands still: units stay where a test puts them, while areas go on
// noticing them.
struct Field : testing::Test {
    using Grid = Battle::BattleGridManager;

    Field() {
        arena.AddCard(100020).base_info.attack_type = Battle::AttackType::LONG;
        arena.AddCard(100021).base_info.element = Battle::AttributeType::BLUE;
        arena.Begin();
        arena.Wait(3);
        stop = Battle::GameTime::Stop();
        for (int id = 0; id < 3; ++id)
            Stand(id, 9, id);
    }

    static Grid& Cells() { return *Grid::Instance(); }

    void Put(Battle::BattleObject& unit, int column, int line, float aside = 0) {
        unit.SetPosition(Grid::GetPosition(column, line) + engine::Vec2{aside, 0});
        arena.Wait(0.1);
    }
    // Frees the old cell before claiming the new one, so that body and grid agree; Put moves the
    // body alone.
    Battle::PlayerPair& Stand(int pairId, int column, int line) {
        Cells().DeletePairPos(pairId);
        Put(Arena::Pair(pairId), column, line);
        Cells().SetPositionSetPairExist(pairId, column, line);
        return Arena::Pair(pairId);
    }
    Battle::Enemy& Spawn(int column, int line, float aside = 0) {
        Battle::Enemy& enemy = Arena::Spawn(Stray(), column, line);
        Put(enemy, column, line, aside);
        return enemy;
    }

    Arena arena;
    // Declared after arena, so it is destroyed while the battle still exists.
    Battle::ClockStop stop;
};
