/*
 * Decides when passive skills fire, and registers the areas and zones of a character's skills.
 * AbilityCheck is the way in: HP triggers go to a watch list that InitHpParSet must have filled,
 * and most others to FirePassives, which filters by trigger, id, condition and chance. Skills
 * bound to the clock wait in two lists that AbilityBattleTimeSet fills; FireDue empties them frame
 * by frame and comes back through AbilityCheck. What an HP skill has granted is taken back here
 * too, from pairs on the field and from those waiting to return.
 */
#include "battle/field/AbilityZoneController.h"
#include "battle/field/FieldAbilityZoneController.h"
#include "battle/field/SkillSearchAreaController.h"
#include "battle/flow/Surroundings.h"
#include "battle/pairs/PlayerChara.h"
#include "battle/pairs/PlayerPair.h"
#include "battle/skills/ActiveSkill.h"
#include "battle/status/StatusManager.h"
#include "engine/base/Log.h"

namespace Battle {

using namespace Surroundings;
using engine::Shared;
using SkillType = SkillSearchAreaController::SkillType;
using enum PassiveTrigerType;

namespace {

bool WatchesOwnHp(PassiveTrigerType trigger) {
    return trigger == HP_PAR || trigger == HP_PAR_UP || trigger == HP_PAR_ONECE || trigger == HP_PAR_UP_ONECE;
}

// The test for 0 prevents a division by zero. With n = 3 the counts 3, 6 and 9 pass, and so does
// 0.
bool IsEveryNth(int count, int n) {
    return n != 0 && count % n == 0;
}

// Only a skill's first part shows its area.
void AddAreas(PlayerChara& user, SkillType type, const SkillParts& parts, bool isAreaRender) {
    engine::Color color = isAreaRender ? engine::Color() : SkillSearchAreaController::Clear;
    for (const auto& part : parts) {
        user.skillSearchAreaCtr->Add(type, *part, user.Pair->PairId, color, false);
        color = SkillSearchAreaController::Clear;
    }
}

// Keeps a flag up for its own life, however that ends.
struct Raised {
    explicit Raised(bool& flag) : flag(flag) { flag = true; }
    ~Raised() { flag = false; }
    bool& flag;
};

}  // namespace

// --- Triggers

void PlayerChara::AbilityCheck(PassiveTrigerType triggerType, float checkValue, int id) {
    const Raised checking(AbilityChecking);
    if (WatchesOwnHp(triggerType)) {
        // Any of the four HP triggers runs through the whole watch list; checkValue and id play no
        // part.
        AbilityHpPerCheck();
    } else if (triggerType == ALL_HP_PAR_ONECE) {
        for (PassiveSkillHpParSet& checkSet : hpParActiveSkills)
            if (checkSet.perType == ALL_HP_PAR_ONECE)
                AllAbilityHpPerCheckDownOnece(checkSet);
    } else if (triggerType == WAS_ATTTACK_SKILL) {
        AnswerSkillHit();
        // The front character passes the hit on to its partner, by calling AnswerSkillHit
        // directly. A hit on the back character wakes only its own skills.
        if (isFront() && Pair->charaBack)
            Pair->charaBack->AnswerSkillHit();
    } else {
        FirePassives(triggerType, checkValue, id);
    }
}

// Returns a list of its own, so the callers' loops don't depend on PassiveSkills staying unchanged
// while skills activate.
std::vector<Shared<PassiveSkill>> PlayerChara::PassivesOf(PassiveTrigerType triggerType) const {
    std::vector<Shared<PassiveSkill>> skills;
    for (const auto& skill : PassiveSkills)
        if (skill->info->triggerType == triggerType)
            skills.push_back(skill);
    return skills;
}

void PlayerChara::AnswerSkillHit() {
    for (const auto& skill : PassivesOf(WAS_ATTTACK_SKILL))
        skill->Activate(this);
}

void PlayerChara::FirePassives(PassiveTrigerType triggerType, float checkValue, int id) {
    for (const auto& skill : PassivesOf(triggerType)) {
        const PassiveSkillInfo& info = *skill->info;
        // The chance is drawn last, so only a skill whose id and condition fit spends a draw.
        if ((id > 0 && id != info.passiveSkillId) || !ConditionHolds(info, checkValue) ||
            !info.ChancePasses())
            continue;
        engine::LogDebug("Ability: " + info.name);
        // A lasting skill is told which pairs were there at the previous ALWAYS check. If that was
        // 1 and 2 and pair 3 has joined since, it receives 1 and 2.
        skill->Activate(this, triggerType == ALWAYS ? passiveSkillAlwaysTargets : std::vector<int>());
    }
    if (triggerType != ALWAYS)
        return;
    // Rewritten only after the loop, so that all lasting skills of one check see the same earlier
    // list. This happens even if none of them fired.
    passiveSkillAlwaysTargets.clear();
    for (const auto& [pairId, pair] : Players().Pairs)
        passiveSkillAlwaysTargets.push_back(pairId);
}

bool PlayerChara::ConditionHolds(const PassiveSkillInfo& skill, float checkValue) const {
    const int value = ToInt(skill.triggerValue);
    switch (skill.triggerType) {
        case REACH_TARGET_LEVEL:
            // The level must match exactly here, while LEVEL_DIFFERENCE below accepts anything
            // from the value upwards.
            return ToInt(checkValue) == value;
        case ALL_LV_OVER:
            return Players().IsAllOverBattleLv(value);
        case LEVEL_DIFFERENCE:
            return ToInt(checkValue) >= value;
        case ACTIVE_SKILL_COUNT:
            return IsEveryNth(Controller().GetActiveSkillCount(Pair->PairId), value);
        case ALL_TOTAL_ACTIVE_SKILL_COUNT:
            return IsEveryNth(Controller().TotalActiveSkillCount(), value);
        default:
            // Other triggers carry no condition of their own; for the clock triggers, FireDue has
            // already compared the time.
            return true;
    }
}

// --- Skills that watch HP

void PlayerChara::InitHpParSet() {
    // Adds to the list without emptying it, so a second call would watch each skill twice.
    for (const auto& skill : PassiveSkills) {
        const PassiveTrigerType trigger = skill->info->triggerType;
        if (WatchesOwnHp(trigger) || trigger == ALL_HP_PAR_ONECE)
            hpParActiveSkills.push_back({.skill = skill, .perType = trigger});
    }
}

void PlayerChara::AbilityHpPerCheck() {
    // A pair without HP fires no HP skills and loses none here.
    if (Pair->CurrentHp() < 1)
        return;
    const float ratio = Pair->HpRatio();
    for (PassiveSkillHpParSet& checkSet : hpParActiveSkills) {
        if (checkSet.perType == ALL_HP_PAR_ONECE)
            AllAbilityHpPerCheckDownOnece(checkSet);
        else if (checkSet.Check(this, ratio))
            AbilityHpDisablePair(checkSet);
    }
}

void PlayerChara::AllAbilityHpPerCheckDownOnece(PassiveSkillHpParSet& checkSet) {
    const PassiveSkillInfo& info = *checkSet.skill->info;
    if (Players().IsAllHpParDown(info.triggerValue) && info.ChancePasses())
        checkSet.skill->Activate(this);
}

void PlayerChara::AbilityHpDisablePair(PassiveSkillHpParSet& checkSet) {
    for (const auto& part : checkSet.skill->info->parts) {
        for (const auto& pair : Players().AllPairs())
            pair->StatusMgr->RemoveBuffPart(part);
        // Pairs waiting to return keep their buffs in the global state. Without this step one
        // could come back with a buff that no longer holds.
        for (RebornPlayerPair& waiting : Tally().rebornPairs)
            std::erase_if(waiting.buffs, [&](const auto& buff) { return buff.part == part; });
    }
    checkSet.Enable = false;
}

void PlayerChara::AbilityHpPerDisable() {
    for (PassiveSkillHpParSet& checkSet : hpParActiveSkills)
        if (checkSet.Enable)
            AbilityHpDisablePair(checkSet);
}

// --- Skills that watch the clock

void PlayerChara::AbilityBattleTimeSet() {
    // While battle-time skills are still waiting, another call changes nothing.
    if (!battleTimeSkills.empty())
        return;
    // Zero point for the ENTRY_TIME skills, which count from the character's arrival; BATTLE_TIME
    // skills count on the battle clock itself.
    entryTime = GameTime::BattleTime();
    entryTimeSkills = PassivesOf(ENTRY_TIME);
    // A pair that comes back keeps what it has had of them.
    std::erase_if(entryTimeSkills, [&](const auto& skill) {
        return Players().GetPassiveActiveCount(Pair->PairId, skill->info->passiveSkillId) > 0;
    });
    battleTimeSkills = PassivesOf(BATTLE_TIME);
    // Moments already past are dropped, not made up for. For a character that enters at 40
    // seconds, skills set for 30 and 40 are gone and one for 60 stays.
    std::erase_if(battleTimeSkills,
                  [&](const auto& skill) { return skill->info->triggerValue <= entryTime; });
}

void PlayerChara::AbilityBattleTimeCheck() {
    FireDue(battleTimeSkills, GameTime::BattleTime());
    FireDue(entryTimeSkills, GameTime::BattleTime() - entryTime);
}

// Each gets one chance.
void PlayerChara::FireDue(std::vector<Shared<PassiveSkill>>& waiting, float seconds) {
    for (size_t index = 0; index < waiting.size();) {
        // Holds its own share of the info, because the entry it came from is erased before the
        // info is used again.
        const Shared<PassiveSkillInfo> info = waiting[index]->info;
        if (seconds < info->triggerValue) {
            ++index;
            continue;
        }
        // The check fires every copy that the character has of this skill.
        std::erase_if(waiting,
                      [&](const auto& skill) { return skill->info->passiveSkillId == info->passiveSkillId; });
        // The entries left the list first, so a failed chance is not retried in the next frame.
        // The index stays put, since the next entry has moved into its place.
        AbilityCheck(info->triggerType, 0, info->passiveSkillId);
    }
}

// --- Areas and zones

void PlayerChara::InitSkillSearcheArea() {
    if (activeSkill)
        AddAreas(*this, SkillType::ACTIVE, activeSkill->info->parts, activeSkill->info->isAreaRender);
    for (const auto& skill : PassiveSkills)
        AddAreas(*this, SkillType::PASSIVE, skill->info->parts, skill->info->isAreaRender);
}

SkillTargets PlayerChara::GetSkillPartTarget(int64_t partId) {
    return skillSearchAreaCtr->GetTarget(partId);
}

void PlayerChara::SetZoneSkill(const Shared<ZoneSkillInfo>& zone) {
    zoneCtr->Add(*this, zone);
}

void PlayerChara::SetAreaZoneSkill(const Shared<ZoneSkillInfo>& zone) {
    FieldZones().Add(*this, zone);
}

void PlayerChara::ShowAreaRender() {
    // Only passive areas are switched here, along with the zones that follow the character and
    // those on the field.
    skillSearchAreaCtr->ShowRender(SkillType::PASSIVE);
    zoneCtr->ShowRender();
    FieldZones().ShowRender(*this);
}

void PlayerChara::HideAreaRender() {
    skillSearchAreaCtr->HideRender(SkillType::PASSIVE);
    zoneCtr->HideRender();
    FieldZones().HideRender(*this);
}

}  // namespace Battle
