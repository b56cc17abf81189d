#pragma once

#include <array>
#include <optional>
#include <vector>

#include "data/player/BattleSetUp.h"

namespace Battle {

class BattleMainSceneController;

// Sends the ordinary enemies in: the entries of a wave in their order, again and again from the loop's start.
// Its counter follows the battle's clock, but stands still while the next enemy finds no room.
class WaveSpawner {
public:
    using Wave = std::vector<N7::Data::WaveTimelinesData>;

    // Shuffles the lines. A continued battle begins where its counter and pointer stood.
    void Begin(Wave wave, int pointer, float counter);
    void ExecuteEnemyWave(BattleMainSceneController& controller);
    void End() { NextEventPointer = std::ssize(CurrentWave); }

    const Wave& Entries() const { return CurrentWave; }
    std::optional<int> PendingLine() const;  // of the next entry, shuffled

private:
    bool HasPending() const { return NextEventPointer < std::ssize(CurrentWave); }
    void Wrap(float loopStart);
    bool SpawnDueEntries(BattleMainSceneController& controller);
    bool Spawn(const N7::Data::WaveTimelinesData& entry, BattleMainSceneController& controller);

    Wave CurrentWave;
    int NextEventPointer = 0;
    float enemyPopTimeCounter = 0;
    float prevEnemyPopGameTime = 0;
    std::array<int, 3> shuffleLines{};
};

}  // namespace Battle
