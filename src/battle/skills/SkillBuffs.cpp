/*
 * Puts buffs and ailments on units, takes them off and works out resistance to them. Buff moves a
 * character target over to its pair, filters by attribute, fit and resistance and leaves the rest
 * to PutOn, which treats a changed HP maximum apart. Recover asks the status manager for what a
 * cure can lift and removes those parts. MultistageAtttack goes past the status manager and sets
 * extra hits on enemies and characters directly. The lasting state lies in the units and their
 * managers, not here.
 */
#include "battle/skills/SkillBuffs.h"

#include <algorithm>

#include "battle/skills/SkillUnits.h"
#include "battle/status/StatusManager.h"
#include "data/rules/Rounding.h"
#include "engine/base/Time.h"

using namespace engine;
using N7::Data::ToInt;

namespace Battle::SkillBuffs {
namespace {

using enum AilmentType;

constexpr float UsualMultistageDelay = 0.1f;
constexpr AilmentType AilmentDebuffs[] = {FORBID_ACTIVE_SKILL,
                                          STOP_ACTIVE_SKILL,
                                          FORBID_ATTACK,
                                          FORBID_MOVE,
                                          POISON,
                                          DEADLY_POISON,
                                          ANGER,
                                          DARK,
                                          SPCHAGE_AT_CONSTANT_PACE_DOWN};
// Ailments that are cured together with lowered stats.
constexpr AilmentType DownAilments[] = {COOL_TIME_UP, LEVEL_UP_EXP_DOWN, SPCHAGE_AT_CONSTANT_PACE_DOWN,
                                        ACTIVE_SKILL_EXP_DOWN};

bool IsAmong(AilmentType type, std::span<const AilmentType> types) {
    return std::ranges::find(types, type) != types.end();
}

// --- Who may have it

bool Fits(const PlayerChara& chara, const SkillPartInfo& part) {
    // Only the first condition that is set counts, in the order attack type, character, rarity: a
    // part with an attack type ignores the other two. With none set it fits anyone.
    if (part.targetAttackType != AttackType::NONE)
        return HasRange(&chara, part.targetAttackType);
    if (part.targetCharacterType != 0)
        return part.IsForCharacter(chara.charaType);
    return part.targetRarityType == 0 || part.targetRarityType == static_cast<int>(chara.rarity);
}

// One of the two must fit. Speed and defence are the front character's, so for these it has to be that one.
bool Fits(const PlayerPair& pair, const SkillPartInfo& part) {
    if (pair.charaFront && Fits(*pair.charaFront, part))
        return true;
    const bool followsFront =
        part.buffStatus == BuffStatus::MoveSpeed || part.buffStatus == BuffStatus::Defense;
    return !followsFront && pair.charaBack && Fits(*pair.charaBack, part);
}

bool HasAttribute(const Ref<BattleObject>& target, const SkillPartInfo& part) {
    return part.attributeType == AttributeType::NONE || part.attributeType == AttributeOf(target);
}

// --- Resistances

AilmentType ResistanceToLowering(BuffStatus status) {
    switch (status) {
        case BuffStatus::Attack:
            return RESISTANCE_ATTACK_DOWN;
        case BuffStatus::Defense:
            return RESISTANCE_DEFENSE_DOWN;
        case BuffStatus::MoveSpeed:
            return RESISTANCE_MOVE_SPEED_DOWN;
        case BuffStatus::Critical:
            return RESISTANCE_CRITICAL_DOWN;
        case BuffStatus::Footing:
            return RESISTANCE_FOOTING_DOWN;
        case BuffStatus::AttackPace:
            return RESISTANCE_ATTACK_PACE_DOWN;
        // NONE means that no resistance is looked up, as for a lowered MaxHp.
        default:
            return NONE;
    }
}

AilmentType ResistanceTo(const SkillPartInfo& part) {
    // A raised stat meets no resistance; only a negative value looks one up.
    if (part.ChangesStat())
        return part.attack < 0 ? ResistanceToLowering(part.buffStatus) : NONE;
    switch (part.ailment ? part.ailment->type : NONE) {
        case FORBID_ACTIVE_SKILL:
            return RESISTANCE_FORBID_ACTIVE_SKILL;
        case FORBID_ATTACK:
            return RESISTANCE_FORBID_ATTACK;
        case FORBID_MOVE:
            return RESISTANCE_FORBID_MOVE;
        case COOL_TIME_UP:
            return part.attack < 0 ? RESISTANCE_COOL_TIME_UP : NONE;
        case LEVEL_UP_EXP_DOWN:
            return RESISTANCE_LEVEL_UP_EXP_DOWN;
        case ACTIVE_SKILL_EXP_DOWN:
            return RESISTANCE_ACTIVE_SKILL_EXP_DOWN;
        case POISON:
            return RESISTANCE_POISON;
        case STAN:
            return RESISTANCE_STAN;
        case ANGER:
            return RESISTANCE_ANGER;
        case DARK:
            return RESISTANCE_DARK;
        case DEADLY_POISON:
            return RESISTANCE_DEADLY_POISON;
        case SPCHAGE_AT_CONSTANT_PACE_DOWN:
            return RESISTANCE_SPCHAGE_AT_CONSTANT_PACE_DOWN;
        case STOP_ACTIVE_SKILL:
            return RESISTANCE_STOP_ACTIVE_SKILL;
        default:
            return NONE;
    }
}

float CalResPar(const StatusManager& status, AilmentType resistance) {
    float sum = 0;
    for (const auto& part : status.GetAilmentStatusSkillPartInfo(resistance))
        sum = std::max(sum, 0.0f) + part->attack;
    return sum > 0 && sum < 1 ? 1 - sum : 1;
}

bool Resists(const StatusManager& status, const SkillPartInfo& part) {
    const float chance = CheckResistanceBuff(status, part);
    // Chances of 1 and above, or of 0 and below, are settled without a draw.
    return chance >= 1 || (chance > 0 && Random::Range(0.0f, 1.0f) < chance);
}

// --- Putting it on

// What the maximum gains, the unit gains too; a lower maximum only cuts off what is above it.
int HpAfter(int hp, int oldMax, int newMax) {
    // With 50 HP and a maximum going from 100 to 150, the result is min(50 + 50, 150) = 100. Back
    // from 150 to 100, 80 HP stay 80 and 120 become 100. The 64 bits keep the sum from
    // overflowing.
    const int64_t rise = std::max<int64_t>(int64_t{newMax} - oldMax, 0);
    return static_cast<int>(std::min<int64_t>(hp + rise, newMax));
}

// The target must be a pair or an enemy, as whatever is not a pair is taken for an enemy. The
// maximum has to be read on both sides of AddBuffPart, since the difference decides the new HP.
void ChangeMaxHp(const Ref<BattleObject>& target, const Shared<SkillPartInfo>& part) {
    auto* pair = As<PlayerPair>(target);
    auto* enemy = As<Enemy>(target);
    const auto maxHp = [&] { return pair ? pair->MaxHp() : enemy->CalHpMax(); };
    const int before = maxHp();
    StatusOf(target)->AddBuffPart(part);
    const int after = maxHp();
    if (pair)
        pair->SetCurrentHp(HpAfter(pair->CurrentHp(), before, after));
    else
        enemy->currentHp = HpAfter(enemy->currentHp, before, after);
}

void PutOn(const Ref<BattleObject>& target, const Shared<SkillPartInfo>& part) {
    if (part->buffStatus == BuffStatus::MaxHp && part->buffType != BuffType::AilmentBuff)
        return ChangeMaxHp(target, part);
    // Each holder counts its own escapes.
    const bool accepted =
        StatusOf(target)->AddBuffPart(part->buffAilmentType == ESCAPE ? part->Clone() : part);
    // Abilities that wait for a change of status hear only of accepted debuffs from parts not
    // meant for the user's own side.
    if (accepted && !part->targetSameSide && IsDebuffSkillPart(*part))
        CheckAbilities(target, PassiveTrigerType::STATUS_CHANGE);
}

// --- Taking it off

// A cure that names a stat or an ailment lifts only that.
SkillParts GetRemoveTagetParts(const SkillPartInfo& cure, SkillParts downs) {
    // A cure that names Attack leaves only lowered Attack in the list. The stat goes first: if one
    // is named, the ailment is not looked at. With neither, the whole list is lifted.
    if (cure.buffStatus != BuffStatus::None)
        std::erase_if(downs, [&](const auto& down) { return down->buffStatus != cure.buffStatus; });
    else if (IsAmong(cure.buffAilmentType, DownAilments))
        std::erase_if(downs, [&](const auto& down) { return down->buffAilmentType != cure.buffAilmentType; });
    return downs;
}

SkillParts CuredBy(const SkillPartInfo& cure, const StatusManager& status) {
    switch (cure.type) {
        case SkillPartType::STATUS_RECOVER:
            return status.GetDeBuffStatusList();
        case SkillPartType::SELECT_STATUS_RECOVER:
            return status.GetDeBuffStatusList(cure.buffAilmentType);
        default:
            return GetRemoveTagetParts(cure, status.GetDownStatusList());
    }
}

}  // namespace

void Buff(BattleObject& user, const Shared<SkillPartInfo>& part, const SkillTargets& targets) {
    for (const auto& aimedAt : targets) {
        // A buff aimed at a character lands on its pair, so the checks and the status manager are
        // the pair's.
        PlayerPair* pair = PairOf(aimedAt);
        const Ref<BattleObject> target = pair ? Ref<BattleObject>(pair) : aimedAt;
        const StatusManager* status = StatusOf(target);
        // Resistance comes last because it may draw: targets ruled out before it cost no draw.
        if (!status || !HasAttribute(target, *part) || (pair && !Fits(*pair, *part)) ||
            Resists(*status, *part))
            continue;
        // Has to be set before PutOn, which may hand over a clone of the part.
        if (As<PlayerChara>(&user))
            part->OwnerId = user.Id();
        PutOn(target, part);
    }
}

void MultistageAtttack(const SkillPartInfo& part, const SkillTargets& targets) {
    // Two fields have a special meaning here: `attack` is the number of extra hits and `angle` the
    // delay, which is 0.1 unless `angle` is positive.
    const int extraHits = ToInt(part.attack);
    const float delay = part.angle > 0 ? part.angle : UsualMultistageDelay;
    for (const auto& target : targets) {
        const auto* pair = As<PlayerPair>(target);
        if (!HasAttribute(target, part) || (pair && !AllowsRange(*pair, part.targetAttackType)))
            continue;
        // Drawn once per target, so the characters of a pair share the same number.
        const int attacks = Random::Range(part.hitMin, part.hitMax);
        if (auto* enemy = As<Enemy>(target))
            enemy->SetMultiStageAttackSkill(extraHits, attacks, part.effectTime, delay);
        if (pair)
            for (const auto& chara : pair->Charas())
                chara->SetMultiStageAttackSkill(extraHits, attacks, part.effectTime, delay);
    }
}

void Recover(const SkillPartInfo& part, const SkillTargets& targets) {
    // CuredBy returns a list of its own, so removing parts does not disturb the loop over it.
    for (const auto& target : targets)
        if (StatusManager* status = StatusOf(target))
            for (const auto& cured : CuredBy(part, *status))
                status->RemoveBuffPart(cured);
}

float CheckResistanceBuff(const StatusManager& status, const SkillPartInfo& part) {
    const AilmentType specific = ResistanceTo(part);
    if (specific == NONE)
        return 0;
    // A resistance to this very effect goes first, and the general one is then not asked, whatever
    // its value.
    if (status.IsAilStatusExist(specific))
        return CalResPar(status, specific);
    // The general resistance covers lowered stats and DownAilments; POISON, for example, gets past
    // it.
    const bool isDown = part.ChangesStat() || IsAmong(part.buffAilmentType, DownAilments);
    if (isDown && status.IsAilStatusExist(RESISTANCE_ALL_DOWN_STATUS))
        return CalResPar(status, RESISTANCE_ALL_DOWN_STATUS);
    return 0;
}

bool IsDebuffSkillPart(const SkillPartInfo& part) {
    // An ailment is judged by its type alone, whatever its value; STAN, for example, is not in the
    // list.
    if (part.ailment)
        return IsAmong(part.ailment->type, AilmentDebuffs);
    return part.ChangesStat() && part.attack < 0;
}

}  // namespace Battle::SkillBuffs
