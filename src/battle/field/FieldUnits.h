#pragma once

#include "battle/field/Columns.h"
#include "engine/scene/Node.h"

// What all areas of the field ask about those who touch them.
namespace Battle {

class Enemy;
class PlayerPair;
struct SkillPartInfo;

// Null when the node is no unit of that kind.
Enemy* EnemyOf(const engine::Node& node);
PlayerPair* PairOf(const engine::Node& node);

// Whether a part that lies on the field is meant for this unit: by its side, its attribute and, for a pair,
// the range of either character.
bool IsMeantFor(const SkillPartInfo& part, bool ownerIsPlayer, const PlayerPair& pair);
bool IsMeantFor(const SkillPartInfo& part, bool ownerIsPlayer, const Enemy& enemy);

// As what such a part is shown.
enum class PartKind { Buff, Debuff, Neither };
PartKind KindOf(const SkillPartInfo& part);

}  // namespace Battle
