/*
 * Gathers the tuning values of a battle as compile-time constants, grouped by topic, with three
 * functions for text that must be worked out at run time. Static constexpr members are inline, so
 * the numbers need no definition in a source file, and a changed value reaches only code that is
 * compiled again. Several values follow from others but are written as plain numbers: the field's
 * size and centre, the skill point maximum and the lower critical factor. Change such groups
 * together.
 */
#pragma once

#include <string>

#include "battle/kernel/BattleEnums.h"
#include "data/rules/CharacterUtil.h"

namespace Battle {

// The battle's fixed numbers and names. Times are seconds, lengths units of the world.
struct BattleConstants {
    // What players call a character; NO_NAME_CHARA for one without a name.
    static std::string CharaName(PlayerCharaType type);
    // The same as rich text, an age behind the name in that size.
    static std::string CharaName(PlayerCharaType type, int suffixFontsize);
    // Ends the names of pictures and effects that have a smaller twin: "_low" on a device short of memory.
    static std::string ResourceSuffix();

    // Game speed
    static constexpr float DEFAULT_GAME_SPEED = 1.0f;
    static constexpr float HIGH_GAME_SPEED = 1.5f;
    static constexpr float HIGH_GAME_SPEED_3 = 3.0f;

    // Pairs
    static constexpr int MAX_PAIR_COUNT = 4;
    static constexpr int ATTRIBUTE_TYPE_COUNT = 5;
    static constexpr float BASE_WALK_SPEED = 1.0f;
    static constexpr float PAIR_SWITCH_TIME = 0.2f;
    static constexpr float PAIR_POSITION_NORMAL_X = 1.0f;
    static constexpr float PAIR_POSITION_NORMAL_Y = -0.5f;
    // The 1.0f makes this a float division; 1 / 3 in integers would be 0.
    static constexpr float HP_RATE_ESCAPE = 1.0f / 3;
    static constexpr float HP_RATE_SWITCH_FRONT_TO_BACK = 1.0f / 3;
    // Higher than the front-to-back rate: the band from one third to one half, such as 40 of 100
    // HP, lies between the two.
    static constexpr float HP_RATE_SWITCH_BACK_TO_FRONT = 0.5f;
    static constexpr int PAIR_NEAR_DISTANCE = 2;

    // Damage
    static constexpr float DAMAGE_SCALE_WEAK = 0.75f;
    static constexpr float DAMAGE_SCALE_NORMAL = 1.0f;
    // As factors on 1000 damage the three scales give 750, 1000 and 1500.
    static constexpr float DAMAGE_SCALE_STRONG = 1.5f;
    static constexpr int MIN_DEFENCE = -500000;
    static constexpr float CRITICAL_POW_BATTLE_LEVEL_ABOVE = 1.3f;
    // The reciprocal of the factor above, 1 / 1.3, so the two cancel out when multiplied.
    static constexpr float CRITICAL_POW_BATTLE_LEVEL_BELOW = 0.7692308f;
    static constexpr float ENEMY_CRITICAL_DOWN_TIME = 5.0f;

    // Knockback and boost
    static constexpr float BASE_KNOCKBACK_RATE = 0.0005f;
    static constexpr float KNOCKBACK_TIME = 0.2f;
    static constexpr float MIN_KNOCKBACK_SPEED = 0.1f;
    static constexpr float MAX_KNOCKBACK_SPEED = 5.0f;
    static constexpr float DUMMY_KNOCKBACK_SPEED = 2.0f;
    static constexpr float BOOST_TIME = 5.0f;
    static constexpr float BOOST_SPEED_RATE = 2.0f;

    // Attacks
    static constexpr float LONG_ATTACK_TIME = 0.5f;
    static constexpr float SHORT_ATTACK_RADIUS = 1.0f;
    static constexpr float LONG_ATTACK_MARGIN_TOLERANCE = 1.0f;
    static constexpr float ACTIVE_TIME_ENEMY_COUNTER_DELAY = 0.5f;
    static constexpr float ACTIVE_TIME_INTERVAL = 1.0f;
    static constexpr float PLAYER_ATTACK_DELAY_DEFAULT = 0.3f;
    static constexpr float PLAYER_ATTACK_DELAY_BACK = 0.8f;
    static constexpr int CHAIN_TOO_MUCH_COUNT = 3;
    static constexpr int CHAIN_COUNT_PER_LINE = 3;

    // Skill points and balls; the gauge of special attacks has its own scale of 100
    static constexpr int SKILL_BALL_COUNT = 5;
    static constexpr int SKILL_BALL_SIZE = 200;
    // SKILL_BALL_COUNT times SKILL_BALL_SIZE: 5 * 200 = 1000.
    static constexpr int SKILL_POINT_MAX = 1000;
    static constexpr int MAX_SKILL_BALL_COUNT_ON_OBSTACLES = 4;
    static constexpr float SKILL_BALL_SPAWN_PACE_BASE = 10.0f;
    static constexpr float DISFAVOR_PLAYER_OBSTACLES_RATE = 0.5f;

    // Weighing lines
    static constexpr float AI_EVAL_BASE = 100.0f;
    static constexpr float AI_EVAL_FIXED_BASE = 1000.0f;
    static constexpr float AI_EVAL_CURRENT_LINE_BONUS = 1000.0f;
    static constexpr float AI_EVAL_ZERO_CHARA_LINE_BONUS = 3000.0f;
    static constexpr int AI_EVAL_OVER_PENALTY_PAIR_COUNT = 2;
    // Larger in size than all other flat amounts of this group put together, so in a sum they
    // cannot make up for it.
    static constexpr float AI_EVAL_OVER_TWO_PAIRS_LINE_BONUS = -100000.0f;
    static constexpr float AI_OUT_COUNT_HP_RATE = 0.25f;
    static constexpr float AI_EVAL_IS_FOREST = -10000.0f;
    static constexpr float AI_EVAL_BEFORE_SELECT = 5000.0f;
    static constexpr float FOREST_WALK_PENALTY = 2.0f;
    static constexpr float AI_EVAL_BASE_RATE_ENEMY_NORMAL = 10.0f;
    static constexpr float AI_EVAL_BASE_RATE_ENEMY_BOSS = 10.0f;
    static constexpr float AI_EVAL_BASE_RATE_LINE_MAX_WHOLE_MIN_PLAYER_OBSTACLE = 1.5f;
    static constexpr float AI_EVAL_BASE_RATE_LINE_MAX_OBSTACLE = 1.2f;
    static constexpr float AI_AUTO_RECALC_TIME = 3.0f;

    // Field
    static constexpr int LINE_COUNT = 3;
    // Counted from 0, the middle one of three lines; it does not follow when LINE_COUNT changes.
    static constexpr int CENTER_LINE = 1;
    static constexpr int LINE_RESOLUTION = 9;
    static constexpr int TARGET_UNKNOWN = -1;
    static constexpr int LINE_FIRST_POS = 9;
    static constexpr int LINE_LAST_POS = 8;
    static constexpr int LINE_LOSE_POS = 11;
    static constexpr int ENEMY_SPAWN_POS = 0;
    static constexpr float LEFT_START = -9.0f;
    static constexpr float RIGHT_START = 8.0f;
    static constexpr float TOP_START = 3.0f;
    static constexpr float BOTTOM_START = -2.0f;
    // Halfway between the starts: (-9 + 8) / 2 = -0.5, and for y (3 - 2) / 2 = 0.5.
    static constexpr float X_CENTER = -0.5f;
    static constexpr float Y_CENTER = 0.5f;
    // RIGHT_START less LEFT_START, 8 + 9 = 17; the height is 3 + 2 = 5 in the same way.
    static constexpr float FIELD_WIDTH = 17.0f;
    static constexpr float FIELD_HEIGHT = 5.0f;
    static constexpr float ONE_WIDTH = 2.4f;

    // HP between two ticks of a bar
    static constexpr int HP_BAR_LINE_PLAYER_PER = 20000;
    static constexpr int HP_BAR_LINE_ENEMY_PER = 100000;
    static constexpr int HP_BAR_LINE_BOSS_ENEMY_PER = 100000;

    // Taken from CharacterUtil, so that both places share one definition of the text.
    static constexpr const char* NO_NAME_CHARA = N7::Utils::CharacterUtil::NoName;
    // Compare these by content, for instance as std::string_view: == on two char pointers compares
    // addresses.
    static constexpr const char* FRIEND_TYPE_FRIEND = "FRIEND";
    static constexpr const char* FRIEND_TYPE_GUEST = "GUEST";
    static constexpr int LOW_MEMORY_DEVICE_BORDER = 1100;  // megabytes
};

}  // namespace Battle
