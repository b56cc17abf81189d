#pragma once

#include <optional>
#include <span>
#include <string>

#include "battle/skills/SkillTypes.h"
#include "battle/status/BattleObjectStatus.h"

namespace N7::Data {
struct MasterSkillPartData;
struct SkillPartSet;
}  // namespace N7::Data

namespace Battle {

// One step of a skill at its level: a blow, a heal, a buff, a wait. While a buff lasts, this is also the
// buff.
struct SkillPartInfo {
    SkillPartInfo() = default;
    // `value` is the skill's number for the level; it multiplies the row's own.
    SkillPartInfo(engine::Shared<const N7::Data::MasterSkillPartData> data, float value, int skillLevel);

    // Empty, and reported, when the table has no such row.
    static engine::Shared<SkillPartInfo> CreateSkillPartInfo(int64_t id, float value, int skillLevel);
    // The part of a skill's slot: its value goes from `min` at level 1 to `max` at level 20, and on from
    // there.
    static engine::Shared<SkillPartInfo> Create(const N7::Data::SkillPartSet& slot, int skillLevel);
    // Without the slots whose row is missing.
    static SkillParts CreateAll(std::span<const N7::Data::SkillPartSet> slots, int skillLevel);
    // A stun of four seconds and `addSec`.
    static engine::Shared<SkillPartInfo> CreateStanSkillPartInfo(float addSec);

    // As it was made: without owner, uses and bonus.
    engine::Shared<SkillPartInfo> Clone() const;
    // Change the part's value and tell the new one; the second drops what is behind the point.
    float addValue(float v);
    float addValueFloor(int v);
    // Whether a buff that works so many times is used up.
    bool CheckOverCounterFloor() const;
    // Whether an ailment that may be bound to an element holds against this one.
    bool MatchesAttribute(AttributeType other) const {
        return addSpAttribute == AttributeType::NONE || addSpAttribute == other;
    }
    // Whether `targetCharacterType` names this character or its town.
    bool IsForCharacter(PlayerCharaType chara) const;
    bool ChangesStat() const { return addStatus || coefStatus || mulStatus; }
    bool Carries(AilmentType kind) const { return ailment && ailment->type == kind; }

    engine::Shared<const N7::Data::MasterSkillPartData> master;
    int64_t id = 0;  // also the key of its search area
    std::string name;
    SkillPartType type = SkillPartType::NONE;

    SkillAreaType targetAreaType = SkillAreaType::NONE;
    bool targetSameSide = false;
    float width = 0, height = 0, angle = 0;
    float moveX = 0;  // columns toward the user's front

    SkillAttackType attackType = SkillAttackType::NONE;
    float attack = 0;           // the part's value; below 0 in a buff that lowers
    float skillPlusAttack = 0;  // more cells or seconds, for one run
    float parentValue = 0;

    // A buff has the one of these that `buffType` names.
    std::optional<BattleObjectStatus> addStatus, coefStatus, mulStatus;
    std::optional<StatusAilment> ailment;
    BuffType buffType = BuffType::None;
    BuffStatus buffStatus = BuffStatus::None;
    AilmentType buffAilmentType = AilmentType::NONE;

    AttributeType attributeType = AttributeType::NONE;
    AttributeType addSpAttribute = AttributeType::NONE;  // the element against which `addSpValue` counts
    float addSpValue = 0;
    AttackType targetAttackType = AttackType::NONE;
    int targetCharacterType = 0;  // a character or a town; 0 for any
    int targetRarityType = 0;

    int hitMin = 1, hitMax = 1;  // each kind of part reads them its own way
    int bgEffectId = 0;
    float effectTime = 0;
    int areaSkillId = 0, zoneSkillId = 0;
    OverlapType overlapType = OverlapType::OverlapTime;
    int overlapLimit = 0;  // how many of this id count at once; 0 for all

    int OwnerId = 0;  // the character who cast it last
    int counter = 0;  // uses so far
    int skillLevel = 0;

private:
    void ReadBuff(const N7::Data::MasterSkillPartData& data);
    std::optional<BattleObjectStatus> CreateObjectStatus(BuffStatus status) const;
};

}  // namespace Battle
