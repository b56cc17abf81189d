/*
 * Keeps stat sets and ailments in lists with end times and works out a unit's effective stats from
 * them. The getters hand a member pointer to UnitStatus::Get, which reads that one field from the
 * base, the multipliers and the additions. The lists do not watch the clock themselves: an entry
 * past its end goes on counting until EndCheck is called.
 */
#include "battle/status/BattleObjectStatus.h"

#include <algorithm>
#include <limits>

#include "battle/kernel/GameTime.h"
#include "data/rules/Rounding.h"

namespace Battle {
namespace {

using N7::Data::ToInt;

template <class Entry>
void DropEnded(std::vector<Entry>& list) {
    // The comparison is strict, so an entry that ends exactly at the present battle time survives
    // this check.
    std::erase_if(list, [](const Entry& entry) { return entry.endTime < GameTime::BattleTime(); });
}

}  // namespace

BattleObjectStatus::Stat BattleObjectStatus::StatOf(BuffStatus status) {
    switch (status) {
        case BuffStatus::Attack:
            return &BattleObjectStatus::attack;
        case BuffStatus::Defense:
            return &BattleObjectStatus::defense;
        case BuffStatus::MoveSpeed:
            return &BattleObjectStatus::moveSpeed;
        case BuffStatus::Critical:
            return &BattleObjectStatus::criticalRate;
        case BuffStatus::Footing:
            return &BattleObjectStatus::footing;
        case BuffStatus::AttackPace:
            return &BattleObjectStatus::attackPace;
        case BuffStatus::MaxHp:
            return &BattleObjectStatus::maxHp;
        default:
            // Callers have to test for null before they apply the pointer to a set. StatusManager
            // also uses the null to tell buffs on a stat from the rest.
            return nullptr;
    }
}

void BattleObjectStatuses::Add(float endTime, engine::Shared<BattleObjectStatus> status) {
    list.push_back({endTime, std::move(status)});
}

// The pointer comes by value, so an entry's own `status` may be passed in. A reference to it could
// change under the comparison while erase_if moves entries.
void BattleObjectStatuses::Remove(engine::Shared<BattleObjectStatus> status) {
    std::erase_if(list, [&](const auto& entry) { return entry.status == status; });
}

void BattleObjectStatuses::EndCheck() {
    DropEnded(list);
}

float BattleObjectStatuses::Sum(BattleObjectStatus::Stat stat) const {
    float sum = 0;
    for (const auto& entry : list)
        sum += (*entry.status).*stat;
    return sum;
}

void StatusAilments::Add(float endTime, engine::Shared<StatusAilment> ailment) {
    list.push_back({endTime, std::move(ailment)});
}

void StatusAilments::Remove(engine::Shared<StatusAilment> ailment) {
    std::erase_if(list, [&](const auto& entry) { return entry.ailment == ailment; });
}

void StatusAilments::EndCheck() {
    DropEnded(list);
}

bool StatusAilments::Contains(AilmentType type) const {
    return std::ranges::any_of(list, [&](const auto& entry) { return entry.ailment->type == type; });
}

UnitStatus::UnitStatus() {
    // Multipliers are summed, not multiplied, so the list needs one entry of ones to start from.
    // Its end time is the largest float, which keeps EndCheck from dropping it; without it every
    // stat would shrink to its additions alone.
    auto neutral = engine::MakeShared<BattleObjectStatus>();
    neutral->initForMul();
    mulStatus.Add(std::numeric_limits<float>::max(), neutral);
}

float UnitStatus::Get(BattleObjectStatus::Stat stat) const {
    // A further multiplier entry holds only the difference from 1. Base 100 with the neutral 1, an
    // entry of 0.2 and an addition of 5 gives 100 * 1.2 + 5 = 125.
    return baseStatus.*stat * mulStatus.Sum(stat) + addStatus.Sum(stat);
}

int UnitStatus::maxHp() const {
    return ToInt(Get(&BattleObjectStatus::maxHp));
}

int UnitStatus::attack() const {
    return ToInt(Get(&BattleObjectStatus::attack));
}

float UnitStatus::attackPace() const {
    return Get(&BattleObjectStatus::attackPace);
}

float UnitStatus::attackRadius() const {
    return Get(&BattleObjectStatus::attackRadius);
}

int UnitStatus::defense() const {
    return ToInt(Get(&BattleObjectStatus::defense));
}

float UnitStatus::moveSpeed() const {
    // Speed alone has a floor of 0; the other getters pass on a negative result when reductions
    // outweigh the base.
    return std::max(0.0f, Get(&BattleObjectStatus::moveSpeed));
}

float UnitStatus::avoidRate() const {
    return Get(&BattleObjectStatus::avoidRate);
}

float UnitStatus::hitRate() const {
    return Get(&BattleObjectStatus::hitRate);
}

float UnitStatus::criticalRate() const {
    return Get(&BattleObjectStatus::criticalRate);
}

float UnitStatus::footing() const {
    return Get(&BattleObjectStatus::footing);
}

float UnitStatus::radius() const {
    return Get(&BattleObjectStatus::radius);
}

void UnitStatus::EndCheck() {
    addStatus.EndCheck();
    mulStatus.EndCheck();
    ailments.EndCheck();
}

}  // namespace Battle
