#pragma once

#include <vector>

#include "data/player/BattleSetUp.h"

namespace Battle {

// The waves, bosses and rules of the prepared battle. With `reload` all of them are read anew from its
// set-up; without, they are those of the last reading.
struct WaveTimelineAdapter {
    using Wave = std::vector<N7::Data::WaveTimelinesData>;
    // Copies: the battle cuts phases off them, the set-up stays as it came.
    using Bosses = std::vector<engine::Shared<N7::Data::EnemyBossData>>;

    static const std::vector<Wave>& GetWaveTimeline(bool reload);  // always one wave
    static const Bosses& GetBossDatas(bool reload);
    static float GetLoopTime(bool reload);
    static int GetKikiHp(bool reload);
    static N7::Data::GameModeRule GetGameModeRule(bool reload);
    static void GetData();
};

}  // namespace Battle
