/*
 * Builds the running form of a skill part from its master row. CreateAll goes through Create,
 * which turns the level into a value, and CreateSkillPartInfo, which looks up the row; the
 * constructor then copies the columns and lets ReadBuff fill in the buff. The stun part takes a
 * row made by hand through the same constructor. Afterwards a part's value and counter can change,
 * while the row stays as the source from which Clone starts anew.
 */
#include "battle/skills/SkillPartInfo.h"

#include <cmath>

#include "data/master/MasterDataStore.h"
#include "data/master/SkillTables.h"
#include "data/rules/CharacterUtil.h"
#include "engine/base/Log.h"

using namespace engine;
using namespace N7::Data;

namespace Battle {
namespace {

// The column `buff_status` names a stat below this number, and an ailment from it on.
constexpr int FirstAilment = 100;
constexpr float StunSeconds = 4;

}  // namespace

SkillPartInfo::SkillPartInfo(Row<MasterSkillPartData> data, float value, int skillLevel)
    : master(data), parentValue(value), skillLevel(skillLevel) {
    id = data->id;
    name = OrEmpty(data->name);
    type = SkillPartType{data->part_type};
    targetAreaType = SkillAreaType{data->area_type};
    targetSameSide = TargetSide{data->target_side} == TargetSide::SELF;
    width = data->width;
    height = data->height;
    angle = data->angle;
    moveX = data->move_x;
    attackType = SkillAttackType{data->value_type};
    // The row's value is a factor on the one from the skill slot: 0.5 in the row and 3 from the
    // slot make 1.5.
    attack = data->value * value;
    attributeType = AttributeType{data->attribute};
    addSpAttribute = AttributeType{data->add_sp_attribute};
    addSpValue = data->add_sp_value;
    targetAttackType = AttackType{data->attack_type};
    targetCharacterType = data->character_type;
    targetRarityType = data->rarity_type;
    hitMin = data->hit_min;
    hitMax = data->hit_max;
    bgEffectId = data->bg_effect;
    effectTime = data->effect_time;
    areaSkillId = data->area_id;
    zoneSkillId = data->zoon_id;
    // Has to come after `attack` is set, since the status records copy it.
    ReadBuff(*data);
}

void SkillPartInfo::ReadBuff(const MasterSkillPartData& data) {
    overlapType = OverlapType{data.overlap_type};
    overlapLimit = data.overlap_limit;
    // 99 is still read as a stat, 100 already as an ailment. Only one of the two fields is
    // written.
    if (data.buff_status < FirstAilment)
        buffStatus = BuffStatus{data.buff_status};
    else
        buffAilmentType = AilmentType{data.buff_status};

    buffType = BuffType{data.buff_type};
    // At most one of the four records is filled, so the others stay empty and tell which kind of
    // buff this is.
    switch (buffType) {
        case BuffType::AddBuff:
            addStatus = CreateObjectStatus(buffStatus);
            break;
        case BuffType::MulBuff:
            mulStatus = CreateObjectStatus(buffStatus);
            break;
        case BuffType::CoefBuff:
            coefStatus = CreateObjectStatus(buffStatus);
            break;
        case BuffType::AilmentBuff:
            ailment = StatusAilment{buffAilmentType};
            break;
        default:
            break;
    }
}

// Empty when the status matches no stat. Otherwise one stat gets a copy of `attack`, so a later
// addValue does not reach the record.
std::optional<BattleObjectStatus> SkillPartInfo::CreateObjectStatus(BuffStatus status) const {
    const auto stat = BattleObjectStatus::StatOf(status);
    if (!stat)
        return {};
    BattleObjectStatus record;
    record.*stat = attack;
    return record;
}

// Returns null, with an error in the log, when the id has no row.
Shared<SkillPartInfo> SkillPartInfo::CreateSkillPartInfo(int64_t id, float value, int skillLevel) {
    LogDebug("<color=cyan>CreateSkillPartInfo</color>: id:" + std::to_string(id) +
             " value:" + std::to_string(value));
    const auto row = MasterDataStore::GetSkillPartData(id);
    if (!row) {
        LogError("Error Get Skill Part Master:" + std::to_string(id));
        return {};
    }
    return MakeShared<SkillPartInfo>(row, value, skillLevel);
}

Shared<SkillPartInfo> SkillPartInfo::Create(const SkillPartSet& slot, int skillLevel) {
    // Level 1 gives 0 and thus the slot's minimum, the highest level gives 1 and its maximum;
    // halfway between 1 and 2 lies 1.5. A level beyond the highest is not held back and goes past
    // the maximum.
    const float growth = (static_cast<float>(skillLevel) - 1) / (SKILL_MAX_LEVEL - 1);
    return CreateSkillPartInfo(slot.part, std::lerp(slot.min, slot.max, growth), skillLevel);
}

// Slots whose part cannot be created are left out. The order stays, but an index into the result
// need not match the slot's.
SkillParts SkillPartInfo::CreateAll(std::span<const SkillPartSet> slots, int skillLevel) {
    SkillParts parts;
    for (const SkillPartSet& slot : slots)
        if (auto part = Create(slot, skillLevel))
            parts.push_back(std::move(part));
    return parts;
}

Shared<SkillPartInfo> SkillPartInfo::CreateStanSkillPartInfo(float addSec) {
    // STAN has to be numbered from FirstAilment on, or ReadBuff would take it for a stat. With
    // `addSec` at 2 the stun lasts 6 seconds.
    auto row = std::make_shared<MasterSkillPartData>();
    row->name = "Stan";
    row->part_type = static_cast<int>(SkillPartType::BUFF);
    row->area_type = static_cast<int>(SkillAreaType::SELF_PAIR);
    row->target_side = static_cast<int>(TargetSide::SELF);
    row->buff_type = static_cast<int>(BuffType::AilmentBuff);
    row->buff_status = static_cast<int>(AilmentType::STAN);
    row->effect_time = addSec + StunSeconds;
    return MakeShared<SkillPartInfo>(Row<MasterSkillPartData>(row), 1, 1);
}

// Starts again from the row, so additions to `attack` and the counter are not carried over.
Shared<SkillPartInfo> SkillPartInfo::Clone() const {
    return MakeShared<SkillPartInfo>(master, parentValue, skillLevel);
}

float SkillPartInfo::addValue(float v) {
    return attack += v;
}

float SkillPartInfo::addValueFloor(int v) {
    // Rounds the sum, not just the addition: 1.7 plus 1 becomes 2, and the old fraction is lost.
    return attack = std::floor(attack + static_cast<float>(v));
}

bool SkillPartInfo::CheckOverCounterFloor() const {
    // A value of 2.9 allows two uses: a counter of 1 is still below the limit, 2 has reached it. A
    // value below 1 is used up from the start.
    return static_cast<float>(counter) >= std::floor(attack);
}

bool SkillPartInfo::IsForCharacter(PlayerCharaType chara) const {
    // One column holds two kinds of number: from VORLA on it names a group, below that a single
    // character.
    const BattleMain::GroupType town{targetCharacterType};
    if (town >= BattleMain::GroupType::VORLA)
        return N7::Utils::CharacterUtil::CheckBattleGroupType(chara, town);
    return chara == PlayerCharaType{targetCharacterType};
}

}  // namespace Battle
