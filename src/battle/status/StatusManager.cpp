/*
 * Keeps the buffs that lie on a fighter and tells what they do to its stats and ailments together.
 * Timed buffs stand in `buffSet` with an end time; area, zone and passive buffs stand in lists of
 * their own until they are removed. The methods that alter these lists finish with Changed, which
 * rebuilds `held`, with all parts, and `counted`, with those inside their overlap limit. Questions
 * of presence read `held` and sums read `counted`, so a change without that call would leave the
 * answers out of date. Cures and the like pick from `buffSet` alone.
 */
#include "battle/status/StatusManager.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <map>

#include "battle/kernel/GameTime.h"
#include "battle/pairs/PlayerChara.h"
#include "battle/pairs/PlayerManager.h"
#include "engine/base/Log.h"

using namespace engine;

namespace Battle {

COMPONENT(StatusManager)

namespace {

using CheckType = StatusManager::CheckType;

// For whom a stat is asked; the filters compare a part with these. An `ownerId` of 0 switches the
// filter by place off.
struct Asker {
    AttackType attackType;
    int ownerId;
    PlayerCharaType charaType;
    int rarity;
};

// What all buffs together do to one stat.
struct Modifiers {
    // These starting values change nothing: without a matching buff a stat comes out as (0 + base
    // + 0) * 1.
    float add = 0, coef = 0, mul = 1;
};

bool IsFront(int charaId) {
    const PlayerManager* players = PlayerManager::Instance();
    if (!players)
        return false;
    const auto found = players->Charas.find(charaId);
    // An id that is not found counts as not in front, and so passes as CHARA_BACK.
    return found != players->Charas.end() && found->second && found->second->isFront();
}

bool IsForPlace(const SkillPartInfo& part, int ownerId) {
    if (ownerId == 0)
        return true;
    switch (part.targetAreaType) {
        case SkillAreaType::CHARA_FRONT:
            return IsFront(ownerId);
        case SkillAreaType::CHARA_BACK:
            return !IsFront(ownerId);
        case SkillAreaType::CHARA_ME:
            return part.OwnerId == ownerId;
        default:
            return true;
    }
}

// The filters are alternatives: the range is one way in, the character (or else the rarity) another.
bool IsForKind(const SkillPartInfo& part, const Asker& asker) {
    // A part for SHORT that also names a character lets in each SHORT fighter, and that character
    // at other ranges too. As this test comes first, the character and the rarity matter only when
    // the ranges differ.
    if (part.targetAttackType == asker.attackType)
        return true;
    if (part.targetCharacterType != 0)
        return part.IsForCharacter(asker.charaType);
    if (part.targetRarityType != 0)
        return part.targetRarityType == asker.rarity;
    // With neither a character nor a rarity named, a part bound to another range fails here and
    // one without a range passes.
    return part.targetAttackType == AttackType::NONE;
}

// 0 when the part has no such record.
float ValueOf(const SkillPartInfo& part, BuffStatus status, CheckType checkType) {
    const auto& record = checkType == CheckType::Add   ? part.addStatus
                         : checkType == CheckType::Mul ? part.mulStatus
                                                       : part.coefStatus;
    const auto stat = BattleObjectStatus::StatOf(status);
    return record && stat ? (*record).*stat : 0;
}

void Multiply(float& product, float factor) {
    // A 0 means that the part has no factor for this stat; multiplying by it would wipe out the
    // factors of the other parts.
    if (factor != 0)
        product *= factor;
}

Modifiers Collect(const SkillParts& parts, BuffStatus status, const Asker& asker) {
    Modifiers all;
    for (const auto& part : parts) {
        if (part->buffStatus != status || !IsForPlace(*part, asker.ownerId) || !IsForKind(*part, asker))
            continue;
        all.add += ValueOf(*part, status, CheckType::Add);
        all.coef += ValueOf(*part, status, CheckType::Coef);
        Multiply(all.mul, ValueOf(*part, status, CheckType::Mul));
    }
    // The sign is dropped, so a negative factor cannot turn a stat around: factors 2 and -0.5 end
    // as 1.
    all.mul = all.mul == 0 ? 1 : std::abs(all.mul);
    return all;
}

// An ailment that is no ailment buff does nothing, which nobody would notice otherwise.
void ReportWrongType(const SkillPartInfo& part) {
    if (part.buffAilmentType != AilmentType::NONE && !part.ailment)
        LogWarning("Select Buff Type Error:" + std::to_string(static_cast<int>(part.buffType)) +
                   " ailmentType=" + std::to_string(static_cast<int>(part.buffAilmentType)));
}

// Goes by the ailment a part carries. Buffs that merely lower a stat are not among these;
// IsDownStatus finds them.
bool IsCurable(const SkillPartInfo& part) {
    using enum AilmentType;
    static constexpr AilmentType curable[] = {
        FORBID_ACTIVE_SKILL, FORBID_ATTACK,    FORBID_MOVE, POISON, STAN, ANGER, DARK,
        DEADLY_POISON,       STOP_ACTIVE_SKILL};
    return std::ranges::any_of(curable, [&](AilmentType type) { return part.Carries(type); });
}

// For a buff on a stat the sign of the part's value decides, except that maximum HP is left out.
// Among ailments, COOL_TIME_UP counts only with a negative value and the three below it count with
// any value.
bool IsDownStatus(const SkillPartInfo& part) {
    if (BattleObjectStatus::StatOf(part.buffStatus))
        return part.buffStatus != BuffStatus::MaxHp && part.attack < 0;
    switch (part.buffAilmentType) {
        case AilmentType::COOL_TIME_UP:
            return part.attack < 0;
        case AilmentType::LEVEL_UP_EXP_DOWN:
        case AilmentType::ACTIVE_SKILL_EXP_DOWN:
        case AilmentType::SPCHAGE_AT_CONSTANT_PACE_DOWN:
            return true;
        default:
            return false;
    }
}

template <class Test>
SkillParts PartsWhere(const std::vector<StatusManager::BuffSet>& buffs, Test test) {
    SkillParts parts;
    for (const auto& buff : buffs)
        if (test(*buff.part))
            parts.push_back(buff.part);
    return parts;
}

// New buffs go to the end of the list, so the first match is the one added earliest.
auto FindId(const std::vector<StatusManager::BuffSet>& buffs, int64_t id) {
    return std::ranges::find_if(buffs, [&](const auto& buff) { return buff.part->id == id; });
}

}  // namespace

bool StatusManager::AddBuffPart(const Shared<SkillPartInfo>& part) {
    if (CheckOver(*part))
        return false;
    ReportWrongType(*part);
    const auto oldest = FindId(buffSet, part->id);
    const bool endsWithOldest = part->overlapType == OverlapType::OverlapNoTime && oldest != buffSet.end();
    // With OverlapNoTime a repeat gets no time of its own: if the first came at 10 for 8 seconds,
    // one added at 15 ends at 18 too, not at 23. The end time is read before push_back can move
    // the entries; after it `oldest` must not be used.
    buffSet.push_back({part, endsWithOldest ? oldest->EndTime : GameTime::BattleTime() + part->effectTime});
    Changed();
    return true;
}

// Takes out every entry of this very part, so a part applied several times goes at once. It comes
// by value because a reference to an entry's own `part` could change while erase_if moves entries.
void StatusManager::RemoveBuffPart(Shared<SkillPartInfo> part) {
    std::erase_if(buffSet, [&](const BuffSet& buff) { return buff.part == part; });
    Changed();
}

bool StatusManager::CheckOver(const SkillPartInfo& part) const {
    // Only the timed buffs are searched, also for a part that is meant for one of the lasting
    // lists.
    return part.overlapType == OverlapType::NotOverLimit && FindId(buffSet, part.id) != buffSet.end();
}

void StatusManager::Inherit(const std::vector<BuffSet>& buffs) {
    // End times are copied as they are, so an inherited buff gains no time, and overlap is not
    // checked again. `buffs` must not be this manager's own list, which grows during the walk.
    std::ranges::copy_if(buffs, std::back_inserter(buffSet),
                         [](const BuffSet& buff) { return buff.EndTime >= GameTime::BattleTime(); });
    Changed();
}

void StatusManager::AddZoneBuffPart(const Shared<SkillPartInfo>& part) {
    AddLasting(zoneBuffPart, part);
}

void StatusManager::RemoveZoneBuffPart(const Shared<SkillPartInfo>& part) {
    RemoveLasting(zoneBuffPart, part);
}

void StatusManager::AddAreaBuffPart(const Shared<SkillPartInfo>& part) {
    AddLasting(areaBuffPart, part);
}

void StatusManager::RemoveAreaBuffPart(const Shared<SkillPartInfo>& part) {
    RemoveLasting(areaBuffPart, part);
}

void StatusManager::AddPassiveBuffPart(const Shared<SkillPartInfo>& part) {
    AddLasting(passiveBuff, part);
}

void StatusManager::RemovePassiveBuff(const Shared<SkillPartInfo>& part) {
    RemoveLasting(passiveBuff, part);
}

// The common way into the area, zone and passive lists. Entries get no end time, so whoever adds a
// part has to remove it; a part that CheckOver refuses is dropped without notice.
void StatusManager::AddLasting(SkillParts& list, const Shared<SkillPartInfo>& part) {
    if (CheckOver(*part))
        return;
    ReportWrongType(*part);
    list.push_back(part);
    Changed();
}

void StatusManager::RemoveLasting(SkillParts& list, const Shared<SkillPartInfo>& part) {
    // Only one entry goes, unlike in RemoveBuffPart. A part that two sources added stays until
    // both have removed it.
    if (const auto entry = std::ranges::find(list, part); entry != list.end())
        list.erase(entry);
    Changed();
}

void StatusManager::OnUpdate() {
    const auto hasEnded = [](const BuffSet& buff) {
        // ESCAPE is the one ailment that can also end by its number of uses, before its time is
        // over.
        const bool isSpent =
            buff.part->buffAilmentType == AilmentType::ESCAPE && buff.part->CheckOverCounterFloor();
        return isSpent || buff.EndTime < GameTime::BattleTime();
    };
    // The lists are rebuilt only when something has ended, which spares the work and the icon
    // update on other frames.
    if (std::erase_if(buffSet, hasEnded) > 0)
        Changed();
}

void StatusManager::Changed() {
    held.clear();
    // The order decides who counts under an overlap limit: timed buffs come first, oldest ahead,
    // then area, zone and passive ones.
    for (const BuffSet& buff : buffSet)
        held.push_back(buff.part);
    for (const SkillParts* lasting : {&areaBuffPart, &zoneBuffPart, &passiveBuff})
        held.insert(held.end(), lasting->begin(), lasting->end());

    counted.clear();
    std::map<int64_t, int> overlapCheck;
    for (const auto& part : held)
        if (part->overlapLimit < 1 || ++overlapCheck[part->id] <= part->overlapLimit)
            counted.push_back(part);
    ++nowUpdateIcon;
    nowUpdateEffect = true;
}

float StatusManager::GetAddStatus(BuffStatus status, AttackType attackType, int ownerId,
                                  PlayerCharaType charaType, int rarity) const {
    return Collect(counted, status, {attackType, ownerId, charaType, rarity}).add;
}

float StatusManager::GetCoefAddStatus(BuffStatus status, AttackType attackType, int ownerId,
                                      PlayerCharaType charaType, int rarity) const {
    return Collect(counted, status, {attackType, ownerId, charaType, rarity}).coef;
}

float StatusManager::GetMulStatus(BuffStatus status, AttackType attackType, int ownerId,
                                  PlayerCharaType charaType, int rarity) const {
    return Collect(counted, status, {attackType, ownerId, charaType, rarity}).mul;
}

float StatusManager::Apply(float base, BuffStatus status, AttackType attackType, int ownerId,
                           PlayerCharaType charaType, int rarity) const {
    const auto [add, coef, mul] = Collect(counted, status, {attackType, ownerId, charaType, rarity});
    // The coefficient works on the base alone, while the multiplier scales the additions as well.
    // Base 100 with add 10, coef 0.2 and mul 1.5 gives (10 + 100 + 20) * 1.5 = 195.
    return (add + base + coef * base) * mul;
}

bool StatusManager::IsBuffStatusExist(BuffStatus status, bool isCheckUp) const {
    // One match in any of the three kinds of record is enough. Reading `held` means that a buff
    // beyond its overlap limit still shows as present, though it adds nothing to the sums.
    return std::ranges::any_of(std::array{CheckType::Add, CheckType::Mul, CheckType::Coef}, [&](auto record) {
        return IsBuffStatusExist(status, isCheckUp, held, record);
    });
}

bool StatusManager::IsAilStatusExist(AilmentType type) const {
    return IsAilStatusExist(type, held);
}

float StatusManager::GetAilmentStatus(AilmentType type) const {
    return GetAilment(type, counted);
}

int StatusManager::GetAilmentStatusCount(AilmentType type) const {
    return GetAilmentCount(type, counted);
}

SkillParts StatusManager::GetAilmentStatusSkillPartInfo(AilmentType type) const {
    SkillParts parts;
    // SkillState builds its doses from this list, so parts beyond their overlap limit add nothing
    // to a dose.
    for (const auto& part : counted)
        if (part->Carries(type))
            parts.push_back(part);
    return parts;
}

SkillParts StatusManager::GetCheckAreaTypeList(int ownerId) const {
    // Works on a copy, so `counted` stays whole. An `ownerId` of 0 removes nothing.
    SkillParts parts = counted;
    std::erase_if(parts, [&](const auto& part) { return !IsForPlace(*part, ownerId); });
    return parts;
}

SkillParts StatusManager::GetCheckTargetTypeList(SkillParts parts, AttackType attackType,
                                                 PlayerCharaType charaType, int rarity) {
    // The list came by value and is handed back narrowed, so the result of GetCheckAreaTypeList
    // can go in and the outcome on to GetStatus or GetStatusMul. The owner in the asker is a mere
    // filler, as IsForKind does not read it.
    std::erase_if(parts, [&](const auto& part) {
        return !IsForKind(*part, {attackType, 0, charaType, rarity});
    });
    return parts;
}

// Applies no filter of its own, unlike Collect, so the list has to be narrowed beforehand.
float StatusManager::GetStatus(BuffStatus status, const SkillParts& parts, CheckType checkType) {
    float sum = 0;
    for (const auto& part : parts)
        sum += ValueOf(*part, status, checkType);
    return sum;
}

float StatusManager::GetStatusMul(BuffStatus status, const SkillParts& parts, CheckType checkType) {
    // An empty list gives 1, and so does one without a factor for this stat. Unlike in Collect,
    // the product keeps its sign.
    float product = 1;
    for (const auto& part : parts)
        Multiply(product, ValueOf(*part, status, checkType));
    return product;
}

bool StatusManager::IsBuffStatusExist(BuffStatus status, bool isCheckUp, const SkillParts& parts,
                                      CheckType checkType) {
    return std::ranges::any_of(parts, [&](const auto& part) {
        const float value = ValueOf(*part, status, checkType);
        return isCheckUp ? value > 0 : value < 0;
    });
}

bool StatusManager::IsAilStatusExist(AilmentType type, const SkillParts& parts) {
    return std::ranges::any_of(parts, [&](const auto& part) { return part->Carries(type); });
}

float StatusManager::GetAilment(AilmentType type, const SkillParts& parts) {
    // A result of 0 does not prove that the ailment is absent, as its parts may have the value 0
    // or cancel out; IsAilStatusExist tells that.
    float sum = 0;
    for (const auto& part : parts)
        if (part->Carries(type))
            sum += part->attack;
    return sum;
}

int StatusManager::GetAilmentCount(AilmentType type, const SkillParts& parts) {
    return static_cast<int>(
        std::ranges::count_if(parts, [&](const auto& part) { return part->Carries(type); }));
}

SkillParts StatusManager::GetDeBuffStatusList() const {
    // Area, zone and passive buffs are not searched, so an ailment that comes from them is not
    // listed. The result is a separate list, so its parts can be passed to RemoveBuffPart while
    // walking it.
    return PartsWhere(buffSet, IsCurable);
}

SkillParts StatusManager::GetDeBuffStatusList(AilmentType type) const {
    return PartsWhere(buffSet, [&](const SkillPartInfo& part) { return part.Carries(type); });
}

SkillParts StatusManager::GetDownStatusList() const {
    // Like the lists above, this covers timed buffs only, including those beyond their overlap
    // limit.
    return PartsWhere(buffSet, IsDownStatus);
}

}  // namespace Battle
