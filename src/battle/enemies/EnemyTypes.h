#pragma once

#include <cstdint>

// How enemies differ. The numbers stand in the battle's set-up.
namespace Battle {

// How many lines an enemy covers: its own, and one or two below.
enum class EnemySizeType : int32_t { SMALL, MEDIUM, LARGE };

enum class EnemyMoveType : int32_t {
    NORMAL,
    ACTIVE_MOVE_STOP,  // stands while it warns of a skill
    WAIT_AND_MOVE,
    HATE,  // from here on: goes for the pair that hurt it most, not for the tree
    HATE_ACTIVE_MOVE_STOP,
    HATE_WAIT_AND_MOVE,
    HATE_ACTIVESTOP_AND_WAITMOVE
};

enum class EnemyLineChangeMoveType : int32_t { NONE, BLANK, LOW_HP, RANDOM };
enum class EnemyLineChangeTriggerType : int32_t { NONE, TIME, ATTACK };
enum class EnemyHpGaugeType : int32_t { NONE, SHORT, NOMAL, BOSS };

}  // namespace Battle
