#pragma once

#include <cstdint>
#include <vector>

#include "battle/status/StatusTypes.h"
#include "data/rules/BattleTypes.h"
#include "engine/scene/Ref.h"

// What skills are described by. The numbers stand in the skill tables.
namespace Battle {

using BattleMain::AttackType;
using BattleMain::AttributeType;
using BattleMain::PlayerCharaType;

class BattleObject;
struct SkillPartInfo;

// Parts are shared: the same one stands in its skill and lies on every fighter it has buffed.
using SkillParts = std::vector<engine::Shared<SkillPartInfo>>;
// An entry reads as empty once its fighter is gone.
using SkillTargets = std::vector<engine::Ref<BattleObject>>;

constexpr int SKILL_MAX_LEVEL = 20;

enum class SkillPartType : int32_t {
    NONE = 0,
    ATTACK = 1,
    HEAL = 2,
    KNOCKBACK = 3,
    BUFF = 4,
    SPUP = 5,
    STAN = 6,
    ZONE = 7,
    AREA = 8,
    RELATIVE_KNOCKBACK = 9,
    CHANGE_BGM = 10,
    SP_CHARGE = 11,
    HP_COST = 12,
    HEAL_PAR = 13,
    CHANGE_ENEMY_LIMIT = 14,
    CHANGE_GAMEOVER_MODE = 15,
    ENEMY_SUMMON = 16,
    ENEMY_ACTIVE_SKILL_INTERCEPT = 17,
    ENEMY_LAST_BOSS_SUMMON = 18,
    AREA_ZONE = 19,
    SKILL_PARTS_WAIT = 20,
    MULTISTAGE_ATTACK = 21,
    STAN_RECOVER = 22,
    PLAY_CUTIN = 23,
    STATUS_RECOVER = 27,
    SELECT_STATUS_RECOVER = 28,
    AURA = 30,
    DOWN_STATUS_RECOVER = 31,
    LEVELUP = 32,
};

// How a part finds its targets.
enum class SkillAreaType : int32_t {
    NONE = 0,
    CIRCLE = 1,
    RECTANGLE = 2,
    RECTANGLE_LEFT = 3,
    RECTANGLE_RIGHT = 4,
    SELF_PAIR = 5,
    SELF_CHARA = 6,
    ALL = 7,
    ALL_WITHOUT_SELF_PAIR = 8,
    ALL_WITHOUT_SELF_CHARA = 9,
    RECTANGLE_VERTICAL = 10,
    CROSS_STRAIGHT = 11,
    CROSS_SLANT = 12,
    COPY = 13,           // whom the part before it reached
    ATTACK_TARGET = 14,  // whom the user is fighting
    CHARA_FRONT = 15,    // the user; a buff counts for the pair's front character only,
    CHARA_BACK = 16,     // for its back character only,
    CHARA_ME = 17,       // or for the character who cast it
    ALL_LEFT = 18,
};

enum class TargetSide : int32_t { SELF = 1, UN_SELF = 2 };

// What a part's value is.
enum class SkillAttackType : int32_t {
    NONE,
    NORMAL,  // a factor on the user's attack or on the target's maximum HP
    FIX,     // the amount itself
    NOW,     // a factor on the target's current HP
};

enum class BGEffectID : int32_t { SoundWave = 1, Quake = 2 };

// What sets a passive skill off.
enum class PassiveTrigerType : int32_t {
    NONE = 0,
    ALWAYS = 1,
    CRITICAL = 2,
    ZONE = 3,
    ATTACK = 4,
    DEFFENS = 5,
    DESTROY = 6,
    LEVELUP = 7,
    BATTLE_AREA = 8,
    HP_PAR = 9,
    STATUS_CHANGE = 10,
    ACTIVE_SKILL = 11,
    CRITICAL_DAMAGE = 12,
    REACH_TARGET_LEVEL = 13,
    OPPONENT_DEAD = 14,
    TARGET_DEAD = 15,
    ME_DEAD = 16,
    FREIEND_DEAD = 17,
    BOSS_ENTRY = 18,
    LEVEL_DIFFERENCE = 19,
    BATTLE_TIME = 20,
    ENTRY_TIME = 21,
    HP_PAR_UP = 22,
    HP_PAR_ONECE = 23,
    HP_PAR_UP_ONECE = 24,
    ENEMY_BOSS_DEAD = 25,
    BATTLE_AREA_SET = 26,
    TARGET_AREA_LINE = 27,
    WAS_ATTTACK_TYPE_SHOT = 28,
    WAS_ATTTACK_TYPE_MIDDLE = 29,
    WAS_ATTTACK_TYPE_LONG = 30,
    WAS_ATTTACK_SKILL = 31,
    CHANGE_BOSS_STATUS = 32,
    ACTIVE_SKILL_COUNT = 33,
    ALL_LV_OVER = 34,
    ALL_HP_PAR_ONECE = 35,
    ALL_TOTAL_ACTIVE_SKILL_COUNT = 36,
};

}  // namespace Battle
