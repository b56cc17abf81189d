/*
 * Holds the table that ties each kind of status to what the status manager is asked for and to the
 * effect it has on the unit's body. Presence and effect are both read from the same row, found by
 * a search for the kind, so the signs and the body effects can't disagree about what a kind means.
 * The picture of a sign doesn't come from the table but from the name of the kind.
 */
#include "battle/hud/status/StatusIcon.h"

#include <algorithm>
#include <variant>

#include "app/text/Format.h"
#include "battle/hud/ByAttribute.h"
#include "battle/status/StatusManager.h"
#include "engine/scene/Node.h"

namespace Battle {

COMPONENT(StatusIcon)

namespace {

// Marks a kind that no buff or ailment stands for; IsPresent gives false for it.
struct Never {};
// One stat serves two kinds, told apart by `raises`: Attack with true is AttackUp, with false
// AttackDown.
struct Buff {
    BuffStatus stat;
    bool raises;
};
// `icon` is the key of the search, so the order of the rows has no meaning.
struct Meaning {
    StatusKind icon;
    std::variant<Never, Buff, AilmentType> status;
    StatusIcon::Effect effect;
};

using Effect = StatusIcon::Effect;
using enum StatusKind;

// Needs exactly one row for each StatusKind. A missing row would still compile: the array would be
// filled up with an empty one whose icon is 0, AttackUp, and the search for the missing kind would
// find nothing. Effects keep their `Effect::` prefix because names such as Heal, Poison and Dark
// are also kinds.
constexpr Meaning Meanings[StatusIcon::Count] = {
    {AttackUp, Buff{BuffStatus::Attack, true}, Effect::Up},
    {AttackDown, Buff{BuffStatus::Attack, false}, Effect::Down},
    {DefenceUp, Buff{BuffStatus::Defense, true}, Effect::Up},
    {DefenceDown, Buff{BuffStatus::Defense, false}, Effect::Down},
    {MoveSpeedUp, Buff{BuffStatus::MoveSpeed, true}, Effect::Up},
    {MoveSpeedDown, Buff{BuffStatus::MoveSpeed, false}, Effect::Down},
    {CriticalUp, Buff{BuffStatus::Critical, true}, Effect::Up},
    {CriticalDown, Buff{BuffStatus::Critical, false}, Effect::Down},
    {FootingUp, Buff{BuffStatus::Footing, true}, Effect::Up},
    {FootingDown, Buff{BuffStatus::Footing, false}, Effect::Down},
    {ActiveSkillBan, AilmentType::FORBID_ACTIVE_SKILL, Effect::Seal},
    {Heal, AilmentType::HEAL_AT_CONSTAN_PACE, Effect::Heal},
    {AttackBan, AilmentType::FORBID_ATTACK, Effect::None},
    {MoveBan, AilmentType::FORBID_MOVE, Effect::None},
    {AttackPaceUp, Buff{BuffStatus::AttackPace, true}, Effect::Up},
    {AttackPaceDown, Buff{BuffStatus::AttackPace, false}, Effect::Down},
    {ActiveCoolTimeUp, AilmentType::COOL_TIME_UP, Effect::None},
    {LevelUpExpDown, AilmentType::LEVEL_UP_EXP_DOWN, Effect::None},
    {ActiveSkillExpDown, AilmentType::ACTIVE_SKILL_EXP_DOWN, Effect::None},
    {Poison, AilmentType::POISON, Effect::Poison},
    {Anger, AilmentType::ANGER, Effect::Anger},
    {Stan, AilmentType::STAN, Effect::Stun},
    {Dark, AilmentType::DARK, Effect::Dark},
    {DamageCutUp, AilmentType::SPECIFC_DEFENSE_DAMAGE_CUT, Effect::Up},
    {DamageCutDown, Never{}, Effect::Down},
    {Heal2, AilmentType::HEAL_AT_CONSTAN_PACE_2, Effect::Heal},
    {DeadlyPoison, AilmentType::DEADLY_POISON, Effect::Poison},
    {MaxHpUp, Buff{BuffStatus::MaxHp, true}, Effect::Up},
    {MaxHpDown, Buff{BuffStatus::MaxHp, false}, Effect::Down},
    {ResistanceAllDownStatus, AilmentType::RESISTANCE_ALL_DOWN_STATUS, Effect::Up},
    {ResistanceAttackDown, AilmentType::RESISTANCE_ATTACK_DOWN, Effect::Up},
    {ResistanceMoveSpeedDown, AilmentType::RESISTANCE_MOVE_SPEED_DOWN, Effect::Up},
    {ResistanceCriticalDown, AilmentType::RESISTANCE_CRITICAL_DOWN, Effect::Up},
    {ResistanceFootingDown, AilmentType::RESISTANCE_FOOTING_DOWN, Effect::Up},
    {ResistanceAttackPaceDown, AilmentType::RESISTANCE_ATTACK_PACE_DOWN, Effect::Up},
    {ResistanceCoolTimeUp, AilmentType::RESISTANCE_COOL_TIME_UP, Effect::Up},
    {ResistanceLevelUpExpDown, AilmentType::RESISTANCE_LEVEL_UP_EXP_DOWN, Effect::Up},
    {ResistanceActiveSkillExpDown, AilmentType::RESISTANCE_ACTIVE_SKILL_EXP_DOWN, Effect::Up},
    {ResistanceDefenseDown, AilmentType::RESISTANCE_DEFENSE_DOWN, Effect::Up},
    {SPChageAtConstantPaceUp, AilmentType::SPCHAGE_AT_CONSTANT_PACE_UP, Effect::None},
    {SPChageAtConstantPaceDown, AilmentType::SPCHAGE_AT_CONSTANT_PACE_DOWN, Effect::None},
    {ResistanceSPChageAtConstantPaceDown, AilmentType::RESISTANCE_SPCHAGE_AT_CONSTANT_PACE_DOWN,
     Effect::None},
    {StopActiveSkill, AilmentType::STOP_ACTIVE_SKILL, Effect::None},
    {ResistanceForbidActiveSkill, AilmentType::RESISTANCE_FORBID_ACTIVE_SKILL, Effect::None},
    {ResistanceStopActiveSkill, AilmentType::RESISTANCE_STOP_ACTIVE_SKILL, Effect::None},
    {ResistanceForbidAttack, AilmentType::RESISTANCE_FORBID_ATTACK, Effect::None},
    {ResistanceForbidMove, AilmentType::RESISTANCE_FORBID_MOVE, Effect::None},
    {ResistancePoison, AilmentType::RESISTANCE_POISON, Effect::None},
    {ResistanceDeadlyPoison, AilmentType::RESISTANCE_DEADLY_POISON, Effect::None},
    {ResistanceStan, AilmentType::RESISTANCE_STAN, Effect::None},
    {ResistanceAnger, AilmentType::RESISTANCE_ANGER, Effect::None},
    {ResistanceDark, AilmentType::RESISTANCE_DARK, Effect::None},
    {ResistanceKnockback, AilmentType::RESISTANCE_KNOCKBACK, Effect::None},
    {Escape, AilmentType::ESCAPE, Effect::None},
    {PierceUp, AilmentType::PIERCE_UP, Effect::None},
};

// The result of the search is dereferenced unchecked, which holds only while every kind has its
// row and no number outside 0 to Count - 1 is cast to a kind.
const Meaning& MeaningOf(StatusKind icon) {
    return *std::ranges::find(Meanings, icon, &Meaning::icon);
}

}  // namespace

// A buff is asked for with its direction, an ailment by its type alone. AttackDown asks for the
// Attack buff with false; DamageCutDown holds Never, matches neither alternative and ends as
// false.
bool StatusIcon::IsPresent(Icon icon, const StatusManager& status) {
    const auto& meant = MeaningOf(icon).status;
    if (const auto* buff = std::get_if<Buff>(&meant))
        return status.IsBuffStatusExist(buff->stat, buff->raises);
    const auto* ailment = std::get_if<AilmentType>(&meant);
    return ailment && status.IsAilStatusExist(*ailment);
}

// Several kinds may share an effect: Poison and DeadlyPoison both give Effect::Poison.
// StatusEffectController keeps its nodes by kind, so a unit with both gets two of them.
StatusIcon::Effect StatusIcon::EffectOf(Icon icon) {
    return MeaningOf(icon).effect;
}

// Formatting the kind yields its name, so Poison looks for battle/status/Poison. The node must
// carry an Image, as it is dereferenced unchecked.
void StatusIcon::ChangeIcon(Icon icon) {
    ShowOrHide(*node->Get<engine::Image>(), engine::Sprite::Find(Format("battle/status/{0}", icon)));
}

}  // namespace Battle
