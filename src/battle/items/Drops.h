#pragma once

#include <cstdint>
#include <functional>

#include "battle/kernel/BattleEnums.h"
#include "engine/base/Math.h"

namespace Battle {

struct IDropView;

// Rewards on their way to the player. They outlive whoever dropped them and end with the battle.
struct Drops {
    // Experience flies to the pair, skill points to the gauge; then animeEndFunc runs, if there is one. For a
    // pair that is gone already nothing flies and nothing runs.
    static void ViewDropExpPoint(float point, DropExpType expType, int pairId, engine::Vec2 from,
                                 std::function<void()> animeEndFunc);
    // 1 is silver, 2 gold, anything else no box. It counts when it has reached its counter.
    static void ViewDropBox(int64_t dropBoxType, engine::Vec2 from);

    static IDropView& View();
};

}  // namespace Battle
