/*
 * Lists the kinds of status that can be shown on a unit and declares the sign for one of them. The
 * controllers walk the kinds from 0 up to Count and use them as indices of their arrays and bits.
 * Whether a kind is present and which effect it has are static questions, so they can be asked
 * before, or without, a sign being made.
 */
#pragma once

#include "engine/scene/Component.h"

namespace Battle {

class StatusManager;

// The values run from 0 without gaps, as the controllers' arrays need. A new kind also needs its
// name in ENUM_NAMES and its row in the table of StatusIcon.cpp.
enum class StatusKind : int32_t {
    AttackUp,
    AttackDown,
    DefenceUp,
    DefenceDown,
    MoveSpeedUp,
    MoveSpeedDown,
    CriticalUp,
    CriticalDown,
    FootingUp,
    FootingDown,
    ActiveSkillBan,
    Heal,
    AttackBan,
    MoveBan,
    AttackPaceUp,
    AttackPaceDown,
    ActiveCoolTimeUp,
    LevelUpExpDown,
    ActiveSkillExpDown,
    Poison,
    Anger,
    Stan,
    Dark,
    DamageCutUp,
    // No status stands behind this one in the table, so it is never present.
    DamageCutDown,
    Heal2,
    DeadlyPoison,
    MaxHpUp,
    MaxHpDown,
    ResistanceAllDownStatus,
    ResistanceAttackDown,
    ResistanceMoveSpeedDown,
    ResistanceCriticalDown,
    ResistanceFootingDown,
    ResistanceAttackPaceDown,
    ResistanceCoolTimeUp,
    ResistanceLevelUpExpDown,
    ResistanceActiveSkillExpDown,
    ResistanceDefenseDown,
    SPChageAtConstantPaceUp,
    SPChageAtConstantPaceDown,
    ResistanceSPChageAtConstantPaceDown,
    StopActiveSkill,
    ResistanceForbidActiveSkill,
    ResistanceStopActiveSkill,
    ResistanceForbidAttack,
    ResistanceForbidMove,
    ResistancePoison,
    ResistanceDeadlyPoison,
    ResistanceStan,
    ResistanceAnger,
    ResistanceDark,
    ResistanceKnockback,
    Escape,
    PierceUp
};
// These names become part of the picture paths: renaming a kind makes its sign look for another
// picture.
ENUM_NAMES(StatusKind, AttackUp, AttackDown, DefenceUp, DefenceDown, MoveSpeedUp, MoveSpeedDown, CriticalUp,
           CriticalDown, FootingUp, FootingDown, ActiveSkillBan, Heal, AttackBan, MoveBan, AttackPaceUp,
           AttackPaceDown, ActiveCoolTimeUp, LevelUpExpDown, ActiveSkillExpDown, Poison, Anger, Stan, Dark,
           DamageCutUp, DamageCutDown, Heal2, DeadlyPoison, MaxHpUp, MaxHpDown, ResistanceAllDownStatus,
           ResistanceAttackDown, ResistanceMoveSpeedDown, ResistanceCriticalDown, ResistanceFootingDown,
           ResistanceAttackPaceDown, ResistanceCoolTimeUp, ResistanceLevelUpExpDown,
           ResistanceActiveSkillExpDown, ResistanceDefenseDown, SPChageAtConstantPaceUp,
           SPChageAtConstantPaceDown, ResistanceSPChageAtConstantPaceDown, StopActiveSkill,
           ResistanceForbidActiveSkill, ResistanceStopActiveSkill, ResistanceForbidAttack,
           ResistanceForbidMove, ResistancePoison, ResistanceDeadlyPoison, ResistanceStan, ResistanceAnger,
           ResistanceDark, ResistanceKnockback, Escape, PierceUp)

// The sign of one buff or ailment. Its picture is battle/status/ and the name of its kind.
class StatusIcon : public engine::Component {
public:
    using Icon = StatusKind;
    // PierceUp is 54, so there are 55 kinds. A kind added after it must take its place here, or
    // the loops and arrays would leave it out.
    static constexpr int Count = static_cast<int>(Icon::PierceUp) + 1;

    // What a status adds to the unit itself. The last six have the number of their template.
    enum class Effect { None, Up, Down, Poison = 16, Dark, Anger, Stun, Heal, Seal };

    // Asks the manager anew at each call; callers remember the last answer themselves.
    static bool IsPresent(Icon icon, const StatusManager& status);
    // Fixed for each kind, whether or not a unit has the status.
    static Effect EffectOf(Icon icon);

    void ChangeIcon(Icon icon);
    MEMBERS(StatusIcon, Component)
};

}  // namespace Battle
