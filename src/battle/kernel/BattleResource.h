/*
 * Collects the names and paths by which battle code can ask for its assets. Each entry is a plain
 * C string known at compile time; nothing here checks that the asset exists, so a wrong path can
 * show only when it is looked up. Three forms occur: full paths with folders, folder prefixes that
 * end in a slash, and bare names without a folder. See which form an entry has before using it:
 * BattleItemCreator hands the full path of the item template straight to LoadTemplate.
 */
#pragma once

namespace Battle {

// The names under which the battle finds its scenes, templates, effects and sounds.
struct BattleResource {
    using Name = const char*;

    // Scenes
    static constexpr Name SCENE_BATTLE_RESULT_WIN = "BattleResult";
    // Not the win name with an ending added: this one has "LoseDummyScene" behind it, while
    // BattleResult lacks even the "Scene" that the others end in.
    static constexpr Name SCENE_BATTLE_RESULT_LOSE = "BattleResultLoseDummyScene";
    static constexpr Name SCENE_BATTLE = "BattleMainScene";
    static constexpr Name SCENE_HOME = "HomeScene";
    static constexpr Name HIERARCHY_MAIN_CANVAS = "MainCanvas";

    // Folders
    static constexpr Name RESOURCES_COMMON_PREFIX = "Battle/BattleMain/";
    // With "Enemy" appended this gives TEMPLATE_ENEMY_NORMAL. The paths below are written out in
    // full and do not use the prefix, so a moved folder must be changed here and in each path that
    // starts with it.
    static constexpr Name RESOURCES_TEMPLATES_PREFIX = "Prefabs/Battle/BattleMain/";
    // Matches the effects that have a folder in their path; TEMPLATE_EFFECT_AURA_SKILL and the
    // normal attacks are bare names.
    static constexpr Name RESOURCES_TEMPLATES_EFFECT_PREFIX = "Effects/Prefabs/";

    // Units and field
    static constexpr Name TEMPLATE_PLAYER_CHARA = "Prefabs/Battle/BattleMain/PlayerChara";
    static constexpr Name TEMPLATE_PLAYER_PAIR = "Prefabs/Battle/BattleMain/PlayerPair";
    static constexpr Name TEMPLATE_PLAYER_MOVE_TARGET = "Prefabs/Battle/BattleMain/MoveTarget";
    static constexpr Name TEMPLATE_ENEMY_NORMAL = "Prefabs/Battle/BattleMain/Enemy";
    // Begins with the whole path of the normal enemy, so tell the two apart by comparing full
    // strings, not beginnings.
    static constexpr Name TEMPLATE_ENEMY_BOSS = "Prefabs/Battle/BattleMain/EnemyBoss";
    static constexpr Name TEMPLATE_BATTLE_ITEM = "Prefabs/Battle/BattleMain/BattleItem";
    static constexpr Name TEMPLATE_DAMAGE = "Prefabs/Battle/BattleMain/DamageCount";
    static constexpr Name TEMPLATE_LONG_ATTACK_PLAYER = "Prefabs/Battle/BattleMain/LongAttackPlayer";
    static constexpr Name TEMPLATE_LONG_ATTACK_ENEMY = "Prefabs/Battle/BattleMain/LongAttackEnemy";
    static constexpr Name TEMPLATE_DRAG_CHARA = "Prefabs/Battle/BattleMain/DragChara";
    // Skills and attacks have separate circle and rectangle templates, four in all, so a shape
    // alone does not pick one.
    static constexpr Name TEMPLATE_SKILL_AREA_CIRCLE = "Prefabs/Battle/BattleMain/SkillAreaCircle";
    static constexpr Name TEMPLATE_SKILL_AREA_RECT = "Prefabs/Battle/BattleMain/SkillAreaRect";
    static constexpr Name TEMPLATE_ATTACK_AREA_CIRCLE = "Prefabs/Battle/BattleMain/AttackAreaCircle";
    static constexpr Name TEMPLATE_ATTACK_AREA_RECT = "Prefabs/Battle/BattleMain/AttackAreaRect";
    static constexpr Name TEMPLATE_FIELD_LINE = "Prefabs/Battle/BattleMain/FieldLine";
    static constexpr Name TEMPLATE_FIELD_LINE_MARK = "Prefabs/Battle/BattleMain/FieldLineMark";
    // This path and the next two lie outside the template folder, so RESOURCES_TEMPLATES_PREFIX
    // does not fit them; in each, the file has the same name as its folder.
    static constexpr Name TEMPLATE_PLAYER_CHARA_FOCUS = "Animations/BattleTemp/CharaFocus/CharaFocus";
    static constexpr Name TEMPLATE_CRITICAL_DEAD = "Animations/BattleTemp/CriticalBonus/CriticalBonus";
    static constexpr Name TEMPLATE_EXTBONUS_DEAD = "Animations/BattleTemp/ExtBonus/ExtBonus";

    // Effects
    static constexpr Name TEMPLATE_EFFECT_DEATH_NORMAL = "Effects/Prefabs/Battle_Common_Death_002";
    static constexpr Name TEMPLATE_EFFECT_DEATH_BOSS = "Effects/Prefabs/Battle_Common_Death_003";
    static constexpr Name TEMPLATE_EFFECT_DEATH_NORMAL2 = "Effects/Prefabs/Battle_Common_Death_004";
    static constexpr Name TEMPLATE_EFFECT_LEVELUP = "Effects/Prefabs/Battle_Common_Unit_001";
    // The unit effects are not numbered without gaps: 001, 003 and 005 here, then 007 onwards
    // further down. Take them from the constants instead of counting up.
    static constexpr Name TEMPLATE_EFFECT_STAGE_SKILL = "Effects/Prefabs/Battle_Common_Unit_003";
    static constexpr Name TEMPLATE_EFFECT_EXP_GET = "Effects/Prefabs/Battle_Common_Unit_005";
    // Spelled in capitals, unlike its neighbours. Keep the spelling, as file names can be
    // case-sensitive.
    static constexpr Name TEMPLATE_EFFECT_SKILL1 = "Effects/Prefabs/BATTLE_SKILL_UNIT_001";
    static constexpr Name TEMPLATE_EFFECT_SINGLE_HIT = "Effects/Prefabs/Battle_Common_Hit_001";
    static constexpr Name TEMPLATE_EFFECT_DOUBLE_HIT = "Effects/Prefabs/Battle_Common_Hit_002";
    static constexpr Name TEMPLATE_EFFECT_GOOD_HIT = "Effects/Prefabs/Battle_Common_Hit_003";
    static constexpr Name TEMPLATE_EFFECT_KNOCKBACK = "Effects/Prefabs/Battle_Common_Hit_004";
    static constexpr Name TEMPLATE_EFFECT_ACTIVE_SKILL_CUTIN = "Effects/Prefabs/Battle_Screen_Common_001";
    static constexpr Name TEMPLATE_EFFECT_LEVELUP_CUTIN = "Effects/Prefabs/Battle_Screen_Common_002";
    static constexpr Name TEMPLATE_EFFECT_ENEMY_ACTIVE_SKILL_CUTIN =
        "Effects/Prefabs/Battle_Screen_Common_003";
    static constexpr Name TEMPLATE_EFFECT_UR_SKILL_CUTIN = "Effects/Prefabs/Battle_Screen_Common_004";
    static constexpr Name TEMPLATE_EFFECT_ENEMY_SKILL_CHARGE = "Effects/Prefabs/Battle_Common_Unit_007";
    static constexpr Name TEMPLATE_EFFECT_BUFF = "Effects/Prefabs/Battle_Common_Unit_008";
    static constexpr Name TEMPLATE_EFFECT_DEBUFF = "Effects/Prefabs/Battle_Common_Unit_009";
    // S, M and L have consecutive numbers, 010 to 012; the debuffs follow with 013 to 015, and the
    // summons have 025 to 027.
    static constexpr Name TEMPLATE_EFFECT_ENEMY_BUFF_S = "Effects/Prefabs/Battle_Common_Unit_010";
    static constexpr Name TEMPLATE_EFFECT_ENEMY_BUFF_M = "Effects/Prefabs/Battle_Common_Unit_011";
    static constexpr Name TEMPLATE_EFFECT_ENEMY_BUFF_L = "Effects/Prefabs/Battle_Common_Unit_012";
    static constexpr Name TEMPLATE_EFFECT_ENEMY_DEBUFF_S = "Effects/Prefabs/Battle_Common_Unit_013";
    static constexpr Name TEMPLATE_EFFECT_ENEMY_DEBUFF_M = "Effects/Prefabs/Battle_Common_Unit_014";
    static constexpr Name TEMPLATE_EFFECT_ENEMY_DEBUFF_L = "Effects/Prefabs/Battle_Common_Unit_015";
    // The six status effects run from 016 to 021 in this order.
    static constexpr Name TEMPLATE_EFFECT_STATUS_POISON = "Effects/Prefabs/Battle_Common_Unit_016";
    static constexpr Name TEMPLATE_EFFECT_STATUS_DARK = "Effects/Prefabs/Battle_Common_Unit_017";
    static constexpr Name TEMPLATE_EFFECT_STATUS_ANGER = "Effects/Prefabs/Battle_Common_Unit_018";
    static constexpr Name TEMPLATE_EFFECT_STATUS_STAN = "Effects/Prefabs/Battle_Common_Unit_019";
    static constexpr Name TEMPLATE_EFFECT_STATUS_AUTO_HP_RECOVER = "Effects/Prefabs/Battle_Common_Unit_020";
    static constexpr Name TEMPLATE_EFFECT_STATUS_ACTIVE_SKILL_BAN = "Effects/Prefabs/Battle_Common_Unit_021";
    // A cut-in by name, yet its file belongs to the unit series; the other cut-ins use the
    // Battle_Screen_Common series.
    static constexpr Name TEMPLATE_EFFECT_PASSIVE_SKILL_CUTIN = "Effects/Prefabs/Battle_Common_Unit_022";
    static constexpr Name TEMPLATE_EFFECT_GUARD = "Effects/Prefabs/Battle_Common_Unit_023";
    static constexpr Name TEMPLATE_EFFECT_EXTBONUS = "Effects/Prefabs/Battle_Common_Unit_024";
    static constexpr Name TEMPLATE_EFFECT_ENEMY_SUMMON_S = "Effects/Prefabs/Battle_Common_Unit_025";
    static constexpr Name TEMPLATE_EFFECT_ENEMY_SUMMON_M = "Effects/Prefabs/Battle_Common_Unit_026";
    static constexpr Name TEMPLATE_EFFECT_ENEMY_SUMMON_L = "Effects/Prefabs/Battle_Common_Unit_027";
    // A bare name in lower case, without the Effects/Prefabs/ folder that the effects above have.
    // It shares this form with the normal attacks below, so do not treat it like its neighbours.
    static constexpr Name TEMPLATE_EFFECT_AURA_SKILL = "battle_common_unit_029";

    // Each character's normal attack, and facing the other way (_R); empty for those who only assist
    static constexpr Name TEMPLATE_EFFECT_NORMAL_ATTACK_CAST_01 = "battle_attack_common_001";
    static constexpr Name TEMPLATE_EFFECT_NORMAL_ATTACK_CAST_01_R = "battle_attack_common_017";
    static constexpr Name TEMPLATE_EFFECT_NORMAL_ATTACK_CAST_02 = "battle_attack_common_002";
    static constexpr Name TEMPLATE_EFFECT_NORMAL_ATTACK_CAST_02_R = "battle_attack_common_018";
    static constexpr Name TEMPLATE_EFFECT_NORMAL_ATTACK_CAST_03 = "battle_attack_common_003";
    static constexpr Name TEMPLATE_EFFECT_NORMAL_ATTACK_CAST_03_R = "battle_attack_common_019";
    static constexpr Name TEMPLATE_EFFECT_NORMAL_ATTACK_CAST_04 = "battle_attack_common_004";
    static constexpr Name TEMPLATE_EFFECT_NORMAL_ATTACK_CAST_04_R = "battle_attack_common_020";
    static constexpr Name TEMPLATE_EFFECT_NORMAL_ATTACK_CAST_05 = "battle_attack_common_005";
    static constexpr Name TEMPLATE_EFFECT_NORMAL_ATTACK_CAST_05_R = "battle_attack_common_021";
    static constexpr Name TEMPLATE_EFFECT_NORMAL_ATTACK_CAST_06 = "battle_attack_common_006";
    static constexpr Name TEMPLATE_EFFECT_NORMAL_ATTACK_CAST_06_R = "battle_attack_common_022";
    static constexpr Name TEMPLATE_EFFECT_NORMAL_ATTACK_CAST_07 = "battle_attack_common_007";
    static constexpr Name TEMPLATE_EFFECT_NORMAL_ATTACK_CAST_07_R = "battle_attack_common_023";
    static constexpr Name TEMPLATE_EFFECT_NORMAL_ATTACK_CAST_08 = "battle_attack_common_008";
    static constexpr Name TEMPLATE_EFFECT_NORMAL_ATTACK_CAST_08_R = "battle_attack_common_024";
    static constexpr Name TEMPLATE_EFFECT_NORMAL_ATTACK_CAST_09 = "battle_attack_common_009";
    static constexpr Name TEMPLATE_EFFECT_NORMAL_ATTACK_CAST_09_R = "battle_attack_common_025";
    static constexpr Name TEMPLATE_EFFECT_NORMAL_ATTACK_CAST_10 = "battle_attack_common_010";
    static constexpr Name TEMPLATE_EFFECT_NORMAL_ATTACK_CAST_10_R = "battle_attack_common_026";
    static constexpr Name TEMPLATE_EFFECT_NORMAL_ATTACK_CAST_11 = "battle_attack_common_011";
    static constexpr Name TEMPLATE_EFFECT_NORMAL_ATTACK_CAST_11_R = "battle_attack_common_027";
    static constexpr Name TEMPLATE_EFFECT_NORMAL_ATTACK_CAST_12 = "battle_attack_common_012";
    static constexpr Name TEMPLATE_EFFECT_NORMAL_ATTACK_CAST_12_R = "battle_attack_common_028";
    static constexpr Name TEMPLATE_EFFECT_NORMAL_ATTACK_CAST_13 = "battle_attack_common_013";
    static constexpr Name TEMPLATE_EFFECT_NORMAL_ATTACK_CAST_13_R = "battle_attack_common_029";
    static constexpr Name TEMPLATE_EFFECT_NORMAL_ATTACK_CAST_14 = "battle_attack_common_014";
    static constexpr Name TEMPLATE_EFFECT_NORMAL_ATTACK_CAST_14_R = "battle_attack_common_030";
    static constexpr Name TEMPLATE_EFFECT_NORMAL_ATTACK_CAST_15B = "battle_attack_common_033";
    static constexpr Name TEMPLATE_EFFECT_NORMAL_ATTACK_CAST_15B_R = "battle_attack_common_034";
    // Cast and file number are one apart here: cast 16 has 015 and cast 17 has 016. The distance
    // of 16 to the _R file still holds.
    static constexpr Name TEMPLATE_EFFECT_NORMAL_ATTACK_CAST_16 = "battle_attack_common_015";
    static constexpr Name TEMPLATE_EFFECT_NORMAL_ATTACK_CAST_16_R = "battle_attack_common_031";
    static constexpr Name TEMPLATE_EFFECT_NORMAL_ATTACK_CAST_17 = "battle_attack_common_016";
    static constexpr Name TEMPLATE_EFFECT_NORMAL_ATTACK_CAST_17_R = "battle_attack_common_032";
    static constexpr Name TEMPLATE_EFFECT_NORMAL_ATTACK_CAST_18 = "";
    static constexpr Name TEMPLATE_EFFECT_NORMAL_ATTACK_CAST_18_R = "";
    static constexpr Name TEMPLATE_EFFECT_NORMAL_ATTACK_CAST_19 = "";
    static constexpr Name TEMPLATE_EFFECT_NORMAL_ATTACK_CAST_19_R = "";
    // From here on a named _R file directly follows the plain one: 035 and 036, then 037 and 038,
    // up to 045 and 046 for cast 27.
    static constexpr Name TEMPLATE_EFFECT_NORMAL_ATTACK_CAST_20 = "battle_attack_common_035";
    static constexpr Name TEMPLATE_EFFECT_NORMAL_ATTACK_CAST_20_R = "battle_attack_common_036";
    // No constant carries 21, nor 26 further down, so code that goes through the cast numbers has
    // to skip them.
    static constexpr Name TEMPLATE_EFFECT_NORMAL_ATTACK_CAST_22 = "battle_attack_common_037";
    static constexpr Name TEMPLATE_EFFECT_NORMAL_ATTACK_CAST_22_R = "battle_attack_common_038";
    static constexpr Name TEMPLATE_EFFECT_NORMAL_ATTACK_CAST_23 = "battle_attack_common_039";
    static constexpr Name TEMPLATE_EFFECT_NORMAL_ATTACK_CAST_23_R = "battle_attack_common_040";
    static constexpr Name TEMPLATE_EFFECT_NORMAL_ATTACK_CAST_24 = "battle_attack_common_041";
    static constexpr Name TEMPLATE_EFFECT_NORMAL_ATTACK_CAST_24_R = "battle_attack_common_042";
    static constexpr Name TEMPLATE_EFFECT_NORMAL_ATTACK_CAST_25 = "battle_attack_common_043";
    static constexpr Name TEMPLATE_EFFECT_NORMAL_ATTACK_CAST_25_R = "battle_attack_common_044";
    static constexpr Name TEMPLATE_EFFECT_NORMAL_ATTACK_CAST_27 = "battle_attack_common_045";
    static constexpr Name TEMPLATE_EFFECT_NORMAL_ATTACK_CAST_27_R = "battle_attack_common_046";
    static constexpr Name TEMPLATE_EFFECT_NORMAL_ATTACK_CAST_28 = "";
    static constexpr Name TEMPLATE_EFFECT_NORMAL_ATTACK_CAST_28_R = "";

    // Sounds
    static constexpr Name SOUND_HEAL = "heal";
    static constexpr Name SOUND_DAMAGE = "damage";
    static constexpr Name SOUND_DEATH = "death";
    static constexpr Name SOUND_LEVELUP = "levelup";
    static constexpr Name SOUND_SKILLATTACK = "skillattack";
    // The value leaves out the "voice" of the constant's name, so lower-casing that name does not
    // give it.
    static constexpr Name SOUND_ILWEN_SKILL_VOICE = "ilwenskill";
};

}  // namespace Battle
