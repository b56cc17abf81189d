#pragma once

#include <vector>

#include "battle/status/StatusTypes.h"
#include "engine/scene/Ref.h"

namespace Battle {

// One set of the fifteen stats of a fighter, or of what a buff does to them.
struct BattleObjectStatus {
    using Stat = float BattleObjectStatus::*;

    float maxHp = 0, attack = 0, attackPace = 0, attackRadius = 0, mass = 0, defense = 0, moveSpeed = 0,
          avoidRate = 0, hitRate = 0, criticalRate = 0, criticalPlusRate = 0, footing = 0,
          kikiDamageStopRate = 0, radius = 0, knockbackCapacity = 0;

    void init() { *this = {}; }
    void initForMul() { *this = {1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1, 1}; }

    // The stat that a buff names; null when it names none.
    static Stat StatOf(BuffStatus status);
};

struct BattleObjectStatusEndTime {
    float endTime = 0;  // battle time
    engine::Shared<BattleObjectStatus> status;
};

// Sets of stats that add up for as long as each lasts.
struct BattleObjectStatuses {
    std::vector<BattleObjectStatusEndTime> list;

    void Add(float endTime, engine::Shared<BattleObjectStatus> status);
    // Every entry that holds this very set.
    void Remove(engine::Shared<BattleObjectStatus> status);
    void EndCheck();
    // Entries count until EndCheck takes them out: Sum(&BattleObjectStatus::attack).
    float Sum(BattleObjectStatus::Stat stat) const;
};

struct StatusAilment {
    AilmentType type = AilmentType::NONE;
};

struct StatusAilmentEndTime {
    float endTime = 0;  // battle time
    engine::Shared<StatusAilment> ailment;
};

struct StatusAilments {
    std::vector<StatusAilmentEndTime> list;

    void Add(float endTime, engine::Shared<StatusAilment> ailment);
    // Every entry that holds this very ailment.
    void Remove(engine::Shared<StatusAilment> ailment);
    void EndCheck();
    bool Contains(AilmentType type) const;
};

// A fighter's own stats, before the buffs in its StatusManager. Characters and enemies build on it.
struct UnitStatus {
    UnitStatus();

    // base × multipliers + additions: Get(&BattleObjectStatus::attack).
    float Get(BattleObjectStatus::Stat stat) const;

    // To change one, write `baseStatus`.
    int maxHp() const;
    int attack() const;
    float attackPace() const;  // seconds between two normal attacks
    float attackRadius() const;
    int defense() const;
    float moveSpeed() const;
    float avoidRate() const;
    float hitRate() const;
    float criticalRate() const;
    float footing() const;
    float radius() const;

    // Drops what has run out from all three lists.
    void EndCheck();

    BattleObjectStatus baseStatus;
    BattleObjectStatuses addStatus, mulStatus;
    StatusAilments ailments;
};

}  // namespace Battle
