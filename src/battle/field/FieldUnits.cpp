/*
 * Recognises the units behind touched nodes and decides whom a skill part on the field concerns
 * and how it is shown. The tests are plain functions without state, so areas can ask them in any
 * order.
 */
#include "battle/field/FieldUnits.h"

#include "battle/enemies/Enemy.h"
#include "battle/pairs/PlayerChara.h"
#include "battle/pairs/PlayerPair.h"
#include "battle/skills/SkillPartInfo.h"

namespace Battle {
namespace {

bool FitsAttribute(const SkillPartInfo& part, AttributeType attribute) {
    return part.attributeType == AttributeType::NONE || part.attributeType == attribute;
}

bool FitsRange(const SkillPartInfo& part, const PlayerPair& pair) {
    if (part.targetAttackType == AttackType::NONE)
        return true;
    // Values above LONG fit no pair; up to LONG, one matching character is enough for the whole
    // pair.
    if (part.targetAttackType > AttackType::LONG)
        return false;
    return std::ranges::any_of(pair.Charas(),
                               [&](const auto& chara) { return chara->attackType == part.targetAttackType; });
}

PartKind KindOf(AilmentType ailment) {
    using enum AilmentType;
    // Both ends count, and the comparison rests on the order of AilmentType: a value inserted
    // within a range takes on its kind.
    const auto within = [ailment](AilmentType first, AilmentType last) {
        return ailment >= first && ailment <= last;
    };
    if (within(FORBID_ATTACK, DARK) || ailment == DEADLY_POISON)
        return PartKind::Debuff;
    // Must come before the buff range below, so that an ailment named here stays Neither even if
    // it lies in that range.
    if (ailment == ACTIVE_SKILL_DAMAGE_CUT || within(ATTACK_HP_DRAIN, RESISTANCE_DEFENSE_DOWN) ||
        ailment == RESISTANCE_SPCHAGE_AT_CONSTANT_PACE_DOWN || ailment == RESISTANCE_STOP_ACTIVE_SKILL)
        return PartKind::Neither;
    return within(FORBID_ACTIVE_SKILL, RESISTANCE_DEADLY_POISON) ? PartKind::Buff : PartKind::Neither;
}

}  // namespace

Enemy* EnemyOf(const engine::Node& node) {
    // The name is tested before the component is looked up, so a unit whose node lacks this word
    // isn't found.
    return node.name.find("Enemy") != std::string::npos ? node.Get<Enemy>() : nullptr;
}

PlayerPair* PairOf(const engine::Node& node) {
    return node.name.find("PlayerPair") != std::string::npos ? node.Get<PlayerPair>() : nullptr;
}

bool IsMeantFor(const SkillPartInfo& part, bool ownerIsPlayer, const PlayerPair& pair) {
    // A player's part for its own side (true, true) and an enemy's part for the other side (false,
    // false) both reach pairs.
    return part.targetSameSide == ownerIsPlayer && FitsAttribute(part, pair.AttributeType) &&
           FitsRange(part, pair);
}

bool IsMeantFor(const SkillPartInfo& part, bool ownerIsPlayer, const Enemy& enemy) {
    // The opposite comparison, and no test of range: targetAttackType doesn't matter for enemies.
    return part.targetSameSide != ownerIsPlayer && FitsAttribute(part, enemy.attributeType);
}

PartKind KindOf(const SkillPartInfo& part) {
    if (part.buffType == BuffType::AilmentBuff)
        return KindOf(part.buffAilmentType);
    // An attack of 0 counts as a debuff.
    return part.attack > 0 ? PartKind::Buff : PartKind::Debuff;
}

}  // namespace Battle
