/*
 * Runs an enemy's charged skills, its triggered abilities and the areas that show both. A charge
 * is kept in lastActiveSkillTime and activeSkillInterval: ActiveSkillStep picks a skill, starts
 * that clock, warns and fires, while HoldActiveSkill watches a skill that is past its time.
 * ActiveSkillEnd and ActiveSkillCancell both go through PutSkillAway, so that clock, warning
 * flags, view and area colour are reset together. Abilities bound to HP or time need InitHpParSet
 * and AbilityBattleTimeSet to fill their lists before the checks find them.
 */
#include "battle/enemies/Enemy.h"
#include "battle/field/AbilityZoneController.h"
#include "battle/field/FieldAbilityZoneController.h"
#include "battle/field/SkillSearchAreaController.h"
#include "battle/flow/Surroundings.h"
#include "battle/pairs/PlayerChara.h"
#include "battle/pairs/PlayerPair.h"
#include "battle/skills/ActiveSkill.h"
#include "battle/skills/SkillPartInfo.h"
#include "battle/status/StatusManager.h"
#include "battle/views/IEnemyUnitView.h"
#include "engine/base/Time.h"

namespace Battle {

using namespace Surroundings;
using engine::Shared;
using SkillType = SkillSearchAreaController::SkillType;

namespace {

constexpr engine::Color White{}, Magenta{1, 0, 1}, Clear = SkillSearchAreaController::Clear;
constexpr int CutInWithPicture = 3;
constexpr float LateWarnTime = 1;
constexpr float Patience = 1.7f, PatienceInFight = 4;

bool WatchesHp(PassiveTrigerType trigger) {
    using enum PassiveTrigerType;
    return trigger == HP_PAR || trigger == HP_PAR_UP || trigger == HP_PAR_ONECE || trigger == HP_PAR_UP_ONECE;
}

// A stop count of 0 sets no limit. With 2, the skill drops out of the choice once ActiveSkillEnd
// has counted two uses.
bool IsUsedUp(const Shared<ActiveSkill>& skill) {
    return skill->info->enemyStopCount != 0 && skill->ActiveCount >= skill->info->enemyStopCount;
}

bool Strikes(PlayerChara& chara, const Enemy& enemy) {
    if (chara.isMiddleAttack())
        return std::ranges::count(chara.AttackTargetEnemys, enemy.EnemyID()) > 0;
    return chara.SearchAttackTargetEnemy() == &enemy;
}

// Whether its next blow is near: one from a pair within its own reach, which brings its skill.
bool IsFought(const Enemy& enemy) {
    const auto fights = [&](const auto& pair) {
        return enemy.isInSameLine(*pair) && (enemy.IsSearchArea(*pair) || enemy.IsSearchAttackArea(*pair)) &&
               !pair->Has(AilmentType::FORBID_ATTACK) &&
               std::ranges::any_of(pair->Charas(), [&](const auto& chara) { return Strikes(*chara, enemy); });
    };
    return std::ranges::any_of(Players().AllPairs(), fights);
}

// Takes the skills whose time has come off the list.
std::vector<Shared<PassiveSkill>> TakeDue(std::vector<Shared<PassiveSkill>>& waiting, float time) {
    std::vector<Shared<PassiveSkill>> due;
    std::erase_if(waiting, [&](const Shared<PassiveSkill>& skill) {
        // A value equal to the time is due: at 30, skills set for 10 and 30 leave the list and one
        // set for 45 stays.
        if (skill->info->triggerValue > time)
            return false;
        due.push_back(skill);
        return true;
    });
    return due;
}

}  // namespace

// --- Areas

void Enemy::InitSkillSearcheArea() {
    if (activeSkill && !activeSkill->info->parts.empty())
        skillSearchAreaCtr->Add(SkillType::ACTIVE, *activeSkill->info->parts[0], enemyId, White, true);
    if (activeSkill)
        AddSkillAreas(*activeSkill);
    for (const auto& skill : activeSkills)
        AddSkillAreas(*skill);
    if (interceptSkill)
        AddSkillAreas(*interceptSkill);
    for (const auto& skill : PassiveSkills)
        for (const auto& part : skill->info->parts)
            skillSearchAreaCtr->Add(SkillType::PASSIVE, *part, enemyId, Magenta, true);
}

void Enemy::AddSkillAreas(const ActiveSkill& skill) {
    for (const auto& part : skill.info->parts)
        skillSearchAreaCtr->Add(SkillType::ACTIVE, *part, enemyId, Clear, true);
}

// Colours the first part's area alone: Choose turns it White, and PutSkillAway turns it back to
// Clear.
void Enemy::TintSkillArea(const ActiveSkill& skill, engine::Color color) {
    if (!skill.info->parts.empty())
        skillSearchAreaCtr->AreaColorChange(skill.info->parts[0]->id, color);
}

void Enemy::ResetSkillSearcheArea() {
    skillSearchAreaCtr->RemoveAll();
}

void Enemy::ActiveSkillSearcheAreaClear() {
    for (const auto& skill : activeSkills)
        for (const auto& part : skill->info->parts)
            skillSearchAreaCtr->AreaColorChange(part->id, Clear);
}

std::vector<engine::Ref<BattleObject>> Enemy::GetSkillPartTarget(int64_t partId) {
    return skillSearchAreaCtr->GetTarget(partId);
}

void Enemy::ShowAreaRender() {
    skillSearchAreaCtr->ShowRender(SkillType::PASSIVE);
    zoneCtr->ShowRender();
    FieldZones().ShowRender(*this);
}

void Enemy::HideAreaRender() {
    skillSearchAreaCtr->HideRender(SkillType::PASSIVE);
    zoneCtr->HideRender();
    FieldZones().HideRender(*this);
}

void Enemy::HideActiveSkillNotice() {
    skillSearchAreaCtr->HideRender(SkillType::ACTIVE);
}

void Enemy::SetZoneSkill(const Shared<ZoneSkillInfo>& zone) {
    zoneCtr->Add(*this, zone);
}

void Enemy::SetAreaZoneSkill(const Shared<ZoneSkillInfo>& zone) {
    FieldZones().Add(*this, zone);
}

// --- Active skills

bool Enemy::EnableActiveSkill() const {
    return !StatusMgr->IsAilStatusExist(AilmentType::FORBID_ACTIVE_SKILL);
}

bool Enemy::StopActiveSkill() const {
    return StatusMgr->IsAilStatusExist(AilmentType::STOP_ACTIVE_SKILL);
}

bool Enemy::ActiveSkillStep() {
    // A forced skill skips the first wait, but it too needs the enemy to have reached FirstColumn.
    if (currentGameX < FirstColumn || (!interceptSkill && !IsFirstSkillDue()))
        return false;
    EnableActiveSkillCheck();
    if (!activeSkill && !activeSkills.empty() && !ChooseActiveSkill())
        return false;
    if (interceptSkill && interceptSkill != activeSkill) {
        // The old skill must go before the new one is chosen, since PutSkillAway clears whatever
        // activeSkill points to.
        ActiveSkillCancell(true);  // it charges anew
        ActiveSkillSearcheAreaClear();
        Choose(interceptSkill);
    }
    if (!activeSkill || !EnableActiveSkill() || StopActiveSkill())
        return false;

    const ActiveSkillInfo& info = *activeSkill->info;
    // After a skill has fired the interval is usually set already, so enemyFirstInterval counts
    // for a charge that starts from nothing, as after a cancel.
    if (activeSkillInterval <= 0) {
        activeSkillInterval = info.enemyFirstInterval > 0 ? info.enemyFirstInterval : activeSkill->Interval;
        lastActiveSkillTime = Now();
    }
    const float ownWarnTime = info.remineTime == 0 ? ENEMY_ACTIVE_SKILL_REMINE_TIME : info.remineTime;
    const float warnTime = isLate ? LateWarnTime : ownWarnTime;
    float left = lastActiveSkillTime + activeSkillInterval - Now();
    const bool warns = warnTime > 0 && left < warnTime;
    // Whoever stood still or was banned may be past its time, and still warns as long as others.
    if (warns && !std::exchange(hasWarned, true)) {
        // With an interval of 10, a warning of 3 and a skill 5 seconds overdue, left goes from -5
        // to 3 and the clock is set to 7 seconds ago, so later steps count down from 3.
        left = std::max(left, std::min(warnTime, activeSkillInterval));
        lastActiveSkillTime = Now() + left - activeSkillInterval;
    }
    if (warns) {
        skillSearchAreaCtr->ShowRender(SkillType::ACTIVE);
        view->ShowActiveSkillChargeEffect(warnTime);
    }
    if (left <= 0)
        FireActiveSkill();
    return warns;
}

// Only a forced skill charges on. Any other comes when the enemy walks on or is struck. Where nobody fights
// it, its area hides soon after its time, and shows again before the skill comes.
void Enemy::HoldActiveSkill() {
    if (interceptSkill || (isLate && hasWarned)) {
        ActiveSkillStep();
    } else if (const float late = Now() - lastActiveSkillTime - activeSkillInterval;
               hasWarned && late > (IsFought(*this) ? PatienceInFight : Patience)) {
        // With isLate on and hasWarned off, the next ActiveSkillStep warns anew for LateWarnTime,
        // and from then on this method carries the charge to its end.
        isLate = true;
        hasWarned = false;
        HideActiveSkillNotice();
        view->HideActiveSkillChargeEffect();
    }
}

// The wait runs from the first call that finds no start time, not from the enemy's creation. An
// interval of 0 or less means no wait.
bool Enemy::IsFirstSkillDue() {
    if (firstActiveSkillInterval <= 0)
        return true;
    if (firstActiveSkillTime <= 0)
        firstActiveSkillTime = Now();
    return Now() > firstActiveSkillTime + firstActiveSkillInterval;
}

// Picks by weight among the skills that are not used up, and returns false when none is left. With
// weights 2, 3 and 5, a drawn mark of 4 passes the first sum, 2, and stops at the second, 5. In
// order, activeSerial goes 0, 2, 5, 10 and then starts over.
bool Enemy::ChooseActiveSkill() {
    auto candidates = activeSkills;
    std::erase_if(candidates, IsUsedUp);
    if (candidates.empty())
        return false;
    float total = 0;
    for (const auto& skill : candidates)
        total += skill->Weight;
    if (activeSerial >= total)
        activeSerial = 0;

    // In order, the mark stands at the end of the last skill's share: the next one reaches beyond it.
    const float mark = isActiveSerial ? activeSerial : engine::Random::Range(0.0f, total);
    float sum = 0;
    for (const auto& skill : candidates) {
        sum += skill->Weight;
        if (isActiveSerial ? sum > mark : sum >= mark) {
            activeSerial = sum;
            Choose(skill);
            return true;
        }
    }
    // Reached in order when the weights are all 0, as no sum then exceeds the mark.
    Choose(candidates.front());
    return true;
}

void Enemy::Choose(const Shared<ActiveSkill>& skill) {
    activeSkill = skill;
    TintSkillArea(*skill, White);
}

// Keeps the charge right while skills are barred. A ban drops the warning but lets the clock run
// on. A stop holds it still by restarting it at each call with the same remainder: stopped 4
// seconds into 10, lastInterval becomes 6, and 6 seconds are left when the stop ends.
void Enemy::EnableActiveSkillCheck() {
    if (!StopActiveSkill())
        lastInterval = 0;  // each stop keeps what is left when it begins
    if (!activeSkill || (EnableActiveSkill() && !StopActiveSkill()))
        return;
    HideActiveSkillNotice();
    if (!StopActiveSkill()) {
        hasWarned = isLate = false;
        return;
    }
    if (lastInterval == 0) {
        if (activeSkillInterval <= 0 && activeSkill->info->enemyFirstInterval > 0)
            activeSkillInterval = activeSkill->info->enemyFirstInterval;
        lastInterval = lastActiveSkillTime + activeSkillInterval - Now();
    }
    activeSkillInterval = lastInterval;
    lastActiveSkillTime = Now();
}

void Enemy::FireActiveSkill() {
    if (activeSkill->info->cutinType != CutInWithPicture)
        return ActiveSkillEnd();
    // The charge stays due, so a later step tries again.
    if (GameTime::IsStopped())
        return;
    cutIn = GameTime::Stop();
    view->ActiveSkill(engine::WhenAlive(this, [this] {
        // Moved out of the member, the stop is held until this callback returns, after the skill
        // has fired.
        const ClockStop untilItHasFired = std::move(cutIn);
        ActiveSkillEnd();
    }));
}

void Enemy::ActiveSkillEnd() {
    const Shared<ActiveSkill> skill = activeSkill;  // its own cost may end the boss's phase, and the choice
    if (!skill)
        return;
    // Cleared before Activate, so that a forced skill set during it is kept.
    if (skill == interceptSkill)
        interceptSkill = nullptr;
    skill->Activate(this);
    PutSkillAway();
    // This is the wait for whichever skill is chosen next. It has to follow the activation, which
    // may itself change the interval.
    activeSkillInterval = skill->Interval;
    ++skill->ActiveCount;
}

// Unforced, it acts just when the enemy is stunned or banned from skills. The next step then
// chooses again and begins a full charge; interceptSkill stays set, so a forced skill comes back.
void Enemy::ActiveSkillCancell(bool isForced) {
    if (!isForced && !IsStunned() && EnableActiveSkill())
        return;
    PutSkillAway();
    activeSkillInterval = 0;
}

void Enemy::PutSkillAway() {
    if (!activeSkill)
        return;
    lastActiveSkillTime = Now();
    lastInterval = 0;
    hasWarned = isLate = false;
    HideActiveSkillNotice();
    view->HideActiveSkillChargeEffect();
    TintSkillArea(*activeSkill, Clear);
    activeSkill = nullptr;
}

// Skills are kept by id and level, so a repeated call reuses the object with its use count and
// first interval. Without a record the entry stays null, and the next call looks it up again.
void Enemy::ActiveSkillIntercept(int skillId, int level, float interval) {
    Shared<ActiveSkill>& skill = interceptSkills[{skillId, level}];
    if (!skill) {
        const auto record = ActiveSkillInfo::Create(skillId, level);
        if (!record)
            return;
        skill = engine::MakeShared<ActiveSkill>(record);
        skill->Interval = interval;
    }
    AddSkillAreas(*skill);  // a boss loses all its areas with each phase
    interceptSkill = skill;
}

// --- Abilities

void Enemy::AbilityCheck(PassiveTrigerType triggerType, int id, float checkValue) {
    if (WatchesHp(triggerType))
        return AbilityHpPerCheck();
    // Walks a copy, so that a change to PassiveSkills during Activate can't upset the loop.
    for (const auto& skill : std::vector(PassiveSkills)) {
        const PassiveSkillInfo& info = *skill->info;
        if (info.triggerType != triggerType || (id >= 1 && id != info.passiveSkillId))
            continue;
        // The fraction is cut off, not rounded: 2.9 matches a trigger value of 2.
        if (triggerType == PassiveTrigerType::TARGET_AREA_LINE && std::trunc(checkValue) != info.triggerValue)
            continue;
        if (info.ChancePasses())
            skill->Activate(this);
    }
}

void Enemy::AbilityBattleTimeSet() {
    if (!battleTimeSkills.empty())
        return;
    entryTime = Now();
    entryTimeSkills.clear();
    for (const auto& skill : PassiveSkills) {
        // A battle time that has already passed is left out, not made up for. Entry times count
        // from this call instead.
        if (skill->info->triggerType == PassiveTrigerType::BATTLE_TIME && skill->info->triggerValue > Now())
            battleTimeSkills.push_back(skill);
        else if (skill->info->triggerType == PassiveTrigerType::ENTRY_TIME)
            entryTimeSkills.push_back(skill);
    }
}

void Enemy::AbilityBattleTimeCheck() {
    for (const auto& skill : TakeDue(battleTimeSkills, Now()))
        AbilityCheck(PassiveTrigerType::BATTLE_TIME, skill->info->passiveSkillId);
    for (const auto& skill : TakeDue(entryTimeSkills, Now() - entryTime))
        AbilityCheck(PassiveTrigerType::ENTRY_TIME, skill->info->passiveSkillId);
}

void Enemy::InitHpParSet() {
    for (const auto& skill : PassiveSkills)
        if (WatchesHp(skill->info->triggerType))
            hpParActiveSkills.push_back({skill, skill->info->triggerType});
}

void Enemy::AbilityHpPerCheck() {
    const float fraction = HpFraction();
    // Goes by index with the count taken beforehand, so entries added during Check don't break the
    // loop and wait for the next check.
    for (size_t i = 0, count = hpParActiveSkills.size(); i < count; ++i)
        if (hpParActiveSkills[i].Check(this, fraction))
            for (const auto& part : hpParActiveSkills[i].skill->info->parts)
                StatusMgr->RemoveBuffPart(part);
}

}  // namespace Battle
