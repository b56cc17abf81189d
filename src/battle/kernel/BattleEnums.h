#pragma once

#include <cstdint>

#include "data/rules/BattleTypes.h"

// The words that all parts of a battle share.
namespace Battle {

using namespace BattleMain;  // AttributeType, AttackType, PlayerCharaType, FriendType, GroupType

// How an attack's attribute meets the defender's.
enum class AttackCompatibitityType : int32_t { GOOD, NORMAL, BAD };

// What experience is given for: an item, a kill, a hit.
enum class EnemySendAliveStatus : int32_t { NONE, DEAD, ALIVE };

// A direction on the grid: UP to the next higher line, RIGHT to the next higher column.
enum class CHECK_LINE : int32_t { NONE, UP, DOWN, LEFT, RIGHT };

// How a unit's step ended.
enum class MoveResultType : int32_t { MOVING, SUCCESS, STOP_ONLY, STOP_AND_MOVE_LEFT, STOP_AND_MOVE_RIGHT };

enum class DropExpType : int32_t { NONE, EXP, SP };

// Which kind of defeat has put an end to revivals.
enum class RebornStopType : int32_t { NONE = 0, ALL_STOP = 2, KIKI_STOP = 3 };

}  // namespace Battle
