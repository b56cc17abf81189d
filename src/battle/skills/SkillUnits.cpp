/*
 * Answers the same questions about an enemy, a pair or a single character, so that skill code need
 * not know which it holds. Each function tries casts in turn, and a unit that fits none of them
 * falls through to null, NONE, 0 or no action. Only HasFallen treats a unit that is gone as a
 * positive answer.
 */
#include "battle/skills/SkillUnits.h"

#include "battle/status/StatusManager.h"

using engine::Ref;

namespace Battle {

PlayerPair* PairOf(const Ref<BattleObject>& unit) {
    const auto* chara = As<PlayerChara>(unit);
    return chara ? chara->Pair.get() : As<PlayerPair>(unit);
}

StatusManager* StatusOf(const Ref<BattleObject>& unit) {
    if (const auto* enemy = As<Enemy>(unit))
        return enemy->StatusMgr.get();
    const PlayerPair* pair = PairOf(unit);
    return pair ? pair->StatusMgr.get() : nullptr;
}

AttributeType AttributeOf(const Ref<BattleObject>& unit) {
    if (const auto* enemy = As<Enemy>(unit))
        return enemy->attributeType;
    const auto* pair = As<PlayerPair>(unit);
    return pair ? pair->AttributeType : AttributeType::NONE;
}

int LevelOf(const Ref<BattleObject>& unit) {
    if (const auto* enemy = As<Enemy>(unit))
        return enemy->battleLevel;
    const PlayerPair* pair = PairOf(unit);
    return pair ? pair->BattleLevel : 0;
}

bool HasFallen(const Ref<BattleObject>& unit) {
    if (const auto* enemy = As<Enemy>(unit))
        return enemy->IsDead();
    const auto* chara = As<PlayerChara>(unit);
    // A pair that still exists gives false, whatever the state of its characters, because only
    // enemies and characters are asked.
    return chara ? chara->IsDead() : !unit;
}

void CheckAbilities(const Ref<BattleObject>& unit, PassiveTrigerType trigger) {
    if (auto* pair = As<PlayerPair>(unit))
        pair->PairAbilityCheck(trigger);
    else if (auto* enemy = As<Enemy>(unit))
        enemy->AbilityCheck(trigger);
}

bool HasRange(const PlayerChara* chara, AttackType range) {
    // The bounds matter when `range` equals the character's type but lies outside SHORT to LONG:
    // such a pair of equal values is still no match.
    return chara && chara->attackType == range && range >= AttackType::SHORT && range <= AttackType::LONG;
}

bool AllowsRange(const PlayerPair& pair, AttackType range) {
    return range == AttackType::NONE || HasRange(pair.charaFront.get(), range) ||
           HasRange(pair.charaBack.get(), range);
}

ExtraMessage SignedBy(BattleObject* user, float addValue) {
    // At most one of the two pointers is set; for a pair as user both stay null.
    return {.enemy = As<Enemy>(user), .playerChara = As<PlayerChara>(user), .AddValue = addValue};
}

}  // namespace Battle
