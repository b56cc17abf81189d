#pragma once

#include "battle/field/BattleGridManager.h"

namespace Battle {

// The columns and lines by which one step in that direction moves.
constexpr BattleGridManager::GridPos StepOf(CHECK_LINE direction) {
    switch (direction) {
        case CHECK_LINE::UP:
            return {0, 1};
        case CHECK_LINE::DOWN:
            return {0, -1};
        case CHECK_LINE::LEFT:
            return {-1, 0};
        case CHECK_LINE::RIGHT:
            return {1, 0};
        default:
            return {0, 0};
    }
}

}  // namespace Battle
