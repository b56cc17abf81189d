/*
 * Gives the numbers for characters, elements, attack distances, friends and towns that the rules
 * switch on and cast to and from plain integers. Because of those casts, an enumerator must keep
 * its number, and a new one must not shift those behind it.
 */
#pragma once

#include <cstdint>

#include "engine/base/Members.h"

// What cards, skills and the battle say about fighters. The numbers stand in tables and replies.
namespace Battle::BattleMain {

enum class PlayerCharaType : int32_t {
    CAST_01 = 1,
    CAST_02,
    CAST_03,
    CAST_04,
    CAST_05,
    CAST_06,
    CAST_07,
    CAST_08,
    CAST_09,
    CAST_10,
    CAST_11,
    CAST_12,
    CAST_13,
    CAST_14,
    CAST_15,
    CAST_16,
    CAST_17,
    CAST_18,
    CAST_19,
    CAST_20,
    CAST_21,
    CAST_22,
    CAST_23,
    CAST_24,
    CAST_25,
    // 26 is left out, as are 29 and 32 to 49. The first enumerator after a gap needs its number
    // written out, or the rest would slide down.
    CAST_27 = 27,
    CAST_28,
    CAST_30 = 30,
    CAST_31,
    CAST_50 = 50,
    CAST_51,
    CAST_52,
    CAST_53,
    CAST_54,
    CAST_55,
    CAST_56,
    CAST_57,
    CAST_58,
    // Stands for all characters together and is not one of them.
    All = 100,
};
// Repeats the enumerators by hand, so a new one has to be added here too.
ENUM_NAMES(PlayerCharaType, CAST_01, CAST_02, CAST_03, CAST_04, CAST_05, CAST_06, CAST_07, CAST_08, CAST_09,
           CAST_10, CAST_11, CAST_12, CAST_13, CAST_14, CAST_15, CAST_16, CAST_17, CAST_18, CAST_19, CAST_20,
           CAST_21, CAST_22, CAST_23, CAST_24, CAST_25, CAST_27, CAST_28, CAST_30, CAST_31, CAST_50, CAST_51,
           CAST_52, CAST_53, CAST_54, CAST_55, CAST_56, CAST_57, CAST_58, All)

enum class AttributeType : int32_t { NONE, RED, BLUE, GREEN, YELLOW, PURPLE };
ENUM_NAMES(AttributeType, NONE, RED, BLUE, GREEN, YELLOW, PURPLE)

enum class AttackType : int32_t { NONE, SHORT, MIDLE, LONG, ASSIST };
ENUM_NAMES(AttackType, NONE, SHORT, MIDLE, LONG, ASSIST)

enum class FriendType : int32_t { OWNER = 1, FRIEND, GUEST };
ENUM_NAMES(FriendType, OWNER, FRIEND, GUEST)

// The towns that characters come from.
enum class GroupType : int32_t { VORLA = 101, TOLLEN, MARSK, KEMTA, DRUVE, FAYLE };
// Only the first number is written; the others count up to FAYLE = 106.
ENUM_NAMES(GroupType, VORLA, TOLLEN, MARSK, KEMTA, DRUVE, FAYLE)

}  // namespace Battle::BattleMain
