#include "battle/status/BattleObjectStatus.h"

#include <algorithm>
#include <limits>

#include "battle/kernel/GameTime.h"

namespace Battle {
namespace {

template <class Entry>
void DropEnded(std::vector<Entry>& list) {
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
            return nullptr;
    }
}

void BattleObjectStatuses::Add(float endTime, engine::Shared<BattleObjectStatus> status) {
    list.push_back({endTime, std::move(status)});
}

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
    auto neutral = engine::MakeShared<BattleObjectStatus>();
    neutral->initForMul();
    mulStatuses.Add(std::numeric_limits<float>::max(), neutral);
}

float UnitStatus::Get(BattleObjectStatus::Stat stat) const {
    return baseStatus.*stat * mulStatuses.Sum(stat) + addStatuses.Sum(stat);
}

void UnitStatus::EndCheck() {
    addStatuses.EndCheck();
    mulStatuses.EndCheck();
    ailments.EndCheck();
}

}  // namespace Battle
