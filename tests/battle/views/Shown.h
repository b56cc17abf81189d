#pragma once

#include <gtest/gtest.h>

#include "tests/battle/Arena.h"

// A battle with its real views, whose clock stands still: nobody acts unless the test says so.
struct Shown : testing::Test, Arena {
    void Open() {
        UseRealViews();
        Begin();
        Wait(3);
        still = Battle::GameTime::Stop();
    }

    // A stray that stays where it is put.
    static Battle::Enemy& Put(const N7::Data::EnemyData& record, engine::Vec2 place) {
        return Battle::EnemyCreator::Create({.info = record, .pos = place, .gameY = 1, .scaling = Scaling()});
    }
    // The nodes whose name begins so, on the field.
    static int Count(std::string_view name) {
        int count = 0;
        engine::Visit(*engine::FindNode("/Units"), false, [&](engine::Node& node) {
            count += node.name.starts_with(name);
            return false;
        });
        return count;
    }

    Battle::ClockStop still;
};
