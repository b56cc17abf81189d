#pragma once

#include "battle/enemies/Enemy.h"
#include "battle/kernel/ExtraMessage.h"
#include "battle/pairs/PlayerChara.h"
#include "battle/pairs/PlayerPair.h"
#include "battle/skills/SkillTypes.h"

// What skills ask of their users and targets, whichever kind of unit these are.
namespace Battle {

// Null when the unit is gone or of another kind.
template <class Unit>
Unit* As(const engine::Ref<BattleObject>& unit) {
    return dynamic_cast<Unit*>(unit.get());
}

// A pair itself, or the pair of a character.
PlayerPair* PairOf(const engine::Ref<BattleObject>& unit);
// A character shares its pair's.
StatusManager* StatusOf(const engine::Ref<BattleObject>& unit);
// NONE for a single character.
AttributeType AttributeOf(const engine::Ref<BattleObject>& unit);
int LevelOf(const engine::Ref<BattleObject>& unit);
// Of a character or an enemy; also true once it is gone.
bool HasFallen(const engine::Ref<BattleObject>& unit);

// Of a pair or an enemy.
void CheckAbilities(const engine::Ref<BattleObject>& unit, PassiveTrigerType trigger);

// Whether the character fights at this range; one who only assists fights at none.
bool HasRange(const PlayerChara* chara, AttackType range);
// Whether one of the two does, or `range` is NONE.
bool AllowsRange(const PlayerPair& pair, AttackType range);

// A telegram's payload that names who caused it.
ExtraMessage SignedBy(BattleObject* user, float addValue);

}  // namespace Battle
