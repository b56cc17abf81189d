/*
 * Applies the ailments that heal, hurt or change skill points at intervals. Each update asks the
 * StatusManager beside it for the ailment and then acts on the pair or the enemy. TakeTurn serves
 * ailments of fixed strength with a single timer, while TakeDue merges parts into one dose per id
 * and keeps a clock for each. OnStart has to run first, since it looks up the components that the
 * updates use.
 */
#include "battle/status/SkillStates.h"

#include <algorithm>
#include <cmath>

#include "battle/enemies/Enemy.h"
#include "battle/kernel/GameTime.h"
#include "battle/pairs/PlayerPair.h"
#include "battle/status/StatusManager.h"
#include "data/rules/Rounding.h"
#include "engine/scene/Node.h"

using N7::Data::ToInt;

namespace Battle {

COMPONENT(SkillStateHeal)
COMPONENT(SkillStatePoison)
COMPONENT(SkillStateSPChageUp)
COMPONENT(SkillStateSPChageDown)

namespace {

constexpr float UsualPeriod = 3;
constexpr float UsualHealShare = 0.03f;
constexpr float UsualSkillPoints = 3;
constexpr float PoisonTicksToDrain = 30, PoisonTicksToDrainBoss = 100;

// All parts of one id.
struct Dose {
    int64_t id;
    float amount, period;
};

std::vector<Dose> DosesOf(const SkillParts& parts, float emptyValue) {
    std::vector<Dose> doses;
    for (const auto& part : parts) {
        // The replacement happens per part, before the sum: two parts of value 0 with an
        // `emptyValue` of 3 make a dose of 6.
        const float amount = part->attack != 0 ? part->attack : emptyValue;
        // Further parts of an id only raise the amount. The period stays that of the first part,
        // which is its `hitMin` in seconds, or 3 when that is 0.
        if (const auto dose = std::ranges::find(doses, part->id, &Dose::id); dose != doses.end())
            dose->amount += amount;
        else
            doses.push_back(
                {part->id, amount, part->hitMin != 0 ? static_cast<float>(part->hitMin) : UsualPeriod});
    }
    return doses;
}

}  // namespace

void SkillState::OnStart() {
    pair = node->Get<PlayerPair>();
    enemy = node->Get<Enemy>();
    statusMgr = node->Get<StatusManager>();
}

float SkillState::MaxHp() const {
    return static_cast<float>(pair ? pair->MaxHp() : enemy->CalHpMax());
}

std::vector<float> SkillState::TakeDue(AilmentType type, float emptyValue) {
    const auto doses = DosesOf(statusMgr->GetAilmentStatusSkillPartInfo(type), emptyValue);
    if (doses.empty())
        return {};
    const float now = GameTime::BattleTime();
    std::vector<float> amounts;
    std::vector<Timer> timers;
    for (const Dose& dose : doses) {
        const auto timer = std::ranges::find(timerList, dose.id, &Timer::id);
        // An id without a clock waits one full period before it first acts. With a period of 3,
        // one first seen at 10 is due at 13; if the next update comes at 13.2 it acts then and is
        // due again at 16.2, so delays are not caught up.
        float due = timer != timerList.end() ? timer->due : now + dose.period;
        if (due <= now) {
            amounts.push_back(dose.amount);
            due = now + dose.period;
        }
        timers.push_back({dose.id, due});
    }
    // The new list has clocks only for the ids that have a dose this time.
    timerList = std::move(timers);
    return amounts;
}

bool SkillState::TakeTurn(AilmentType type, float& timer) const {
    // The timer starts at 0, so the first turn comes as soon as the ailment is there. It keeps
    // running when the ailment ends, so one that returns within 3 seconds waits out the rest. How
    // many parts carry the ailment makes no difference.
    if (!statusMgr->IsAilStatusExist(type) || timer > GameTime::BattleTime())
        return false;
    timer = GameTime::BattleTime() + UsualPeriod;
    return true;
}

void SkillStateHeal::OnUpdate() {
    if (TakeTurn(AilmentType::HEAL_AT_CONSTAN_PACE, ptimer))
        Heal(UsualHealShare);
    for (float share : TakeDue(AilmentType::HEAL_AT_CONSTAN_PACE_2))
        Heal(share);
}

void SkillStateHeal::Heal(float share) {
    // Rounding up makes even a tiny share heal at least 1: 0.03 of 1010 is 30.3 and heals 31.
    const int amount = ToInt(std::ceil(share * MaxHp()));
    if (pair)
        pair->PairHeal(amount);
    else
        enemy->Heal(amount);
}

void SkillStatePoison::OnUpdate() {
    if (TakeTurn(AilmentType::POISON, poizonTimer))
        Poison();
    // Here the part's value is the share of maximum HP, and the amount is not held below the
    // current HP as it is in Poison.
    for (float share : TakeDue(AilmentType::DEADLY_POISON))
        Damage(ToInt(std::ceil(share * MaxHp())), true);
}

void SkillStatePoison::Poison() {
    const float ticks = enemy && enemy->isBoss ? PoisonTicksToDrainBoss : PoisonTicksToDrain;
    const int hp = pair ? pair->CurrentHp() : enemy->currentHp;
    // The cap leaves at least 1 HP, and at 1 HP nothing happens. A unit that is no boss, with 1000
    // maximum and 20 current HP, would lose 34 but loses 19.
    if (hp > 1)
        Damage(std::min(ToInt(std::ceil(MaxHp() / ticks)), hp - 1), false);
}

void SkillStatePoison::Damage(int amount, bool isDeadly) {
    if (pair)
        pair->PairDamage(amount, true, true, true, isDeadly);
    else if (amount > 0)
        enemy->DirectDamage(amount, true, true, isDeadly);
}

void SkillStateSPChageUp::OnUpdate() {
    if (pair)
        for (float points : TakeDue(AilmentType::SPCHAGE_AT_CONSTANT_PACE_UP, UsualSkillPoints))
            pair->AddSkillPoint(points);
}

void SkillStateSPChageDown::OnUpdate() {
    if (pair)
        for (float points : TakeDue(AilmentType::SPCHAGE_AT_CONSTANT_PACE_DOWN, UsualSkillPoints))
            pair->AddSkillPoint(-points);
}

}  // namespace Battle
