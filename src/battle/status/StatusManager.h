#pragma once

#include "battle/skills/SkillPartInfo.h"
#include "engine/scene/Component.h"

namespace Battle {

// The buffs and ailments that lie on a pair or an enemy; it sits on the same node. It only answers questions:
// what an ailment does is up to whoever asks for it. Lists come as copies, safe to walk while parts change.
class StatusManager : public engine::Component {
public:
    struct BuffSet {
        engine::Shared<SkillPartInfo> part;
        float EndTime = 0;  // battle time
    };
    // Which record of a part a sum reads.
    enum class CheckType : int32_t { Add, Mul, Coef };

    // --- For the part's `effectTime`. False when the part's overlap rule refuses it.
    bool AddBuffPart(const engine::Shared<SkillPartInfo>& part);
    // Every entry of this very part.
    void RemoveBuffPart(engine::Shared<SkillPartInfo> part);
    bool CheckOver(const SkillPartInfo& part) const;
    // Takes over what lay on another, as far as it still lasts.
    void Inherit(const std::vector<BuffSet>& buffs);

    // --- For as long as the unit stands there. Each removal takes one entry.
    void AddZoneBuffPart(const engine::Shared<SkillPartInfo>& part);
    void RemoveZoneBuffPart(const engine::Shared<SkillPartInfo>& part);
    void AddAreaBuffPart(const engine::Shared<SkillPartInfo>& part);
    void RemoveAreaBuffPart(const engine::Shared<SkillPartInfo>& part);

    // --- Until it is taken off again.
    void AddPassiveBuffPart(const engine::Shared<SkillPartInfo>& part);
    void RemovePassiveBuff(const engine::Shared<SkillPartInfo>& part);

    // --- Stats. A character says who it is, with `ownerId` 0 for what the whole pair shares; an enemy says
    // nothing.
    float GetAddStatus(BuffStatus status, AttackType attackType = {}, int ownerId = 0,
                       PlayerCharaType charaType = {}, int rarity = 0) const;
    float GetCoefAddStatus(BuffStatus status, AttackType attackType = {}, int ownerId = 0,
                           PlayerCharaType charaType = {}, int rarity = 0) const;
    // Factors count without their sign; 1 when there is none.
    float GetMulStatus(BuffStatus status, AttackType attackType = {}, int ownerId = 0,
                       PlayerCharaType charaType = {}, int rarity = 0) const;
    // (add + base + coef × base) × mul, without limits.
    float Apply(float base, BuffStatus status, AttackType attackType = {}, int ownerId = 0,
                PlayerCharaType charaType = {}, int rarity = 0) const;
    // Whether anything raises, or lowers, the stat, for whomever.
    bool IsBuffStatusExist(BuffStatus status, bool isCheckUp) const;

    // --- Ailments. Sum, count and list mind each part's `overlapLimit`.
    bool IsAilStatusExist(AilmentType type) const;
    float GetAilmentStatus(AilmentType type) const;
    int GetAilmentStatusCount(AilmentType type) const;
    SkillParts GetAilmentStatusSkillPartInfo(AilmentType type) const;

    // --- The same questions about any list of parts, such as what is left of those that count.
    SkillParts GetCheckAreaTypeList(int ownerId) const;  // for this place of the pair; 0 for all
    static SkillParts GetCheckTargetTypeList(SkillParts parts, AttackType attackType,
                                             PlayerCharaType charaType, int rarity);
    static float GetStatus(BuffStatus status, const SkillParts& parts, CheckType checkType);
    static float GetStatusMul(BuffStatus status, const SkillParts& parts, CheckType checkType);
    static bool IsBuffStatusExist(BuffStatus status, bool isCheckUp, const SkillParts& parts,
                                  CheckType checkType);
    static bool IsAilStatusExist(AilmentType type, const SkillParts& parts);
    static float GetAilment(AilmentType type, const SkillParts& parts);
    static int GetAilmentCount(AilmentType type, const SkillParts& parts);

    // --- What cures can take off; only timed parts.
    SkillParts GetDeBuffStatusList() const;
    SkillParts GetDeBuffStatusList(AilmentType type) const;
    SkillParts GetDownStatusList() const;

    // The parts that count: timed ones, then those of areas, of zones and passive ones, of each id the first
    // `overlapLimit`.
    SkillParts GetOverLimitCheckList() const { return counted; }
    const std::vector<BuffSet>& BuffSets() const { return buffSet; }
    const SkillParts& AreaBuffParts() const { return areaBuffPart; }
    const SkillParts& ZoneBuffParts() const { return zoneBuffPart; }
    const SkillParts& PassiveBuffs() const { return passiveBuff; }

    // --- Each change counts up for the icons, of which several rows may follow one unit, and raises the flag
    // of the effects, which lower it when they have redrawn.
    int NowUpdateIcon() const { return nowUpdateIcon; }
    bool NowUpdateEffect() const { return nowUpdateEffect; }
    void ClearNowUpdateEffectFlg() { nowUpdateEffect = false; }

    void OnUpdate() override;

    MEMBERS(StatusManager, Component)

private:
    void AddLasting(SkillParts& list, const engine::Shared<SkillPartInfo>& part);
    void RemoveLasting(SkillParts& list, const engine::Shared<SkillPartInfo>& part);
    void Changed();

    std::vector<BuffSet> buffSet;
    SkillParts passiveBuff, areaBuffPart, zoneBuffPart;
    // Stats are asked for many times a frame and change seldom, so these two are kept ready.
    SkillParts held, counted;
    int nowUpdateIcon = 0;
    bool nowUpdateEffect = false;
};

}  // namespace Battle
