/*
 * Picks a pair at random and, if it lives and time is not stopped, swipes it to a goal. One seeded
 * generator makes all the choices, so one draw more or less changes all that follow. The swipe
 * moves the arena on by itself, so a call can last several frames.
 */
#pragma once

#include <random>

#include "battle/flow/Surroundings.h"
#include "engine/controls/Swipe.h"
#include "engine/draw/Camera.h"
#include "tests/battle/Arena.h"

// A player who drags pairs about: most often to where strays come, at times elsewhere. For AutoFight::orders.
class Hand {
public:
    explicit Hand(uint64_t seed) : dice(seed) {}

    void operator()(Arena& arena) {
        const auto pair = Any(Battle::PlayerManager::Instance()->AllPairs());
        if (pair && !pair->IsDead() && !Battle::GameTime::IsStopped())
            Drag(arena, pair->Position() + Body, Goal(*pair));
    }

private:
    using Grid = Battle::BattleGridManager;
    using Vec2 = engine::Vec2;

    static constexpr Vec2 Body{0, 0.7f};

    // Of six equal chances two go to the enemy itself and one to the cell a column ahead of it.
    // Without an enemy these three fall back on the pair's own cell, with its column held within 4
    // to 9.
    Vec2 Goal(const Battle::PlayerPair& pair) {
        const int own = std::clamp(pair.currentGameX, 4, 9), line = std::max(pair.currentGameY, 0);
        const auto enemy = Any(Arena::Enemies());
        switch (Draw(0, 5)) {
            case 0:
                return Grid::GetPosition(own, line);
            case 1:
                return Any(Battle::PlayerManager::Instance()->AllPairs())->Position() + Body;
            case 2:
                return Grid::GetPosition(Draw(4, 9), Draw(0, 2));
            case 3:
                if (enemy)
                    return Grid::GetPosition(std::clamp(enemy->currentGameX + 1, 4, 9), enemy->currentGameY);
                [[fallthrough]];
            default:
                return enemy ? enemy->Position() + Body : Grid::GetPosition(own, line);
        }
    }

    template <class Unit>
    engine::Ref<Unit> Any(const std::vector<engine::Ref<Unit>>& units) {
        // Both bounds of a draw can come up, hence the - 1: three units draw 0 to 2.
        return units.empty() ? nullptr : units[Draw(0, static_cast<int>(std::ssize(units)) - 1)];
    }

    void Drag(Arena& arena, Vec2 from, Vec2 to) {
        const auto at = [](Vec2 point) { return engine::Camera::Main()->WorldToScreen(point); };
        // Both ends are fixed before the first frame, so the swipe does not follow a target that
        // walks on.
        engine::Swipe swipe(at(from), at(to), Draw(1, 4) / 10.0);
        while (swipe.Report(Arena::FrameTime))
            arena.Frame();
    }

    int Draw(int first, int last) { return std::uniform_int_distribution(first, last)(dice); }

    std::mt19937_64 dice;
};
