#pragma once

#include "battle/kernel/BattleObject.h"
#include "battle/kernel/ExtraMessage.h"

namespace Battle {

// What actors tell each other, with the fields of ExtraMessage that each kind uses.
enum class TelegramType : int32_t {
    PlayerPairCommandMove,  // targetGameX, targetGameY
    PlayerPairStay,
    PlayerPairReady,
    PlayerPairExpGet,  // playerChara and the enemy… fields; from an item AddValue
    PlayerPairLevelUp,
    PlayerCharaGoAhead,  // TargetPos
    PlayerCharaStay,
    PlayerCharaWasCountered,  // enemy
    PlayerCharaHit,
    PlayerCharaLevelUp,
    PlayerCharaLevelUpNoVoice,
    PlayerCharaUseActiveSkill,
    PlayerCharaHeal,                    // HealAmount
    PlayerCharaWasAttackedActiveSkill,  // FixedDamage, FixedCompatibitity; from the attacker
    HpSkillCheck,
    PlayerCharaKnockbacked,       // AddValue: how far
    PlayerCharaStan,              // AddValue: seconds
    PlayerAttackAnime,            // enemy: the target
    EnemyWasAttacked,             // playerChara, MultipleDamage
    EnemyWasAttackedActiveSkill,  // FixedDamage, FixedCompatibitity, SkillId; from the attacker
    EnemyKnockbacked,             // AddValue: how far
    EnemyStan,                    // AddValue: seconds
    EnemyHeal,                    // HealAmount
    GameControllerSetWaveClear,
    GameControllerLose,
    GameControllerSkillReady,  // from the character; from nobody it cancels
    GameControllerSkillUse,
    GameControllerPairDead,    // from the pair
    GameControllerSkillPoint,  // skillPointDiff
    PlayerPairGetExp,          // enemyExp; from the pair
    EnemySummon,               // HitCount: entry of the wave; enemyAttributeType
    EnemyLastBossSummon,       // HitCount: phases; AddValue: share of HP; 0 is all of either
    PlayerPairSkillLevelUp,    // AddValue: levels
};
ENUM_NAMES(TelegramType, PlayerPairCommandMove, PlayerPairStay, PlayerPairReady, PlayerPairExpGet,
           PlayerPairLevelUp, PlayerCharaGoAhead, PlayerCharaStay, PlayerCharaWasCountered, PlayerCharaHit,
           PlayerCharaLevelUp, PlayerCharaLevelUpNoVoice, PlayerCharaUseActiveSkill, PlayerCharaHeal,
           PlayerCharaWasAttackedActiveSkill, HpSkillCheck, PlayerCharaKnockbacked, PlayerCharaStan,
           PlayerAttackAnime, EnemyWasAttacked, EnemyWasAttackedActiveSkill, EnemyKnockbacked, EnemyStan,
           EnemyHeal, GameControllerSetWaveClear, GameControllerLose, GameControllerSkillReady,
           GameControllerSkillUse, GameControllerPairDead, GameControllerSkillPoint, PlayerPairGetExp,
           EnemySummon, EnemyLastBossSummon, PlayerPairSkillLevelUp)

// An actor that was destroyed while the telegram waited reads as empty.
struct BattleObjectTelegram {
    engine::Ref<BattleObject> sender;  // empty for the player's commands
    engine::Ref<BattleObject> receiver;
    TelegramType msgType{};
    ExtraMessage extraMsg;
    float dispatchTime = 0;  // due once the battle time is past it
};

}  // namespace Battle
