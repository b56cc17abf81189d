#pragma once

#include <string>
#include <vector>

#include "battle/kernel/BattleEnums.h"
#include "battle/kernel/BattleObjectState.h"
#include "battle/pairs/RebornPlayerPair.h"
#include "data/player/BattleSetUp.h"
#include "engine/base/OrderedMap.h"

namespace Battle {

class BattleMainSceneController;
class Enemy;

// Runs beside every state of a battle's course: moves the clock, delivers telegrams, and keeps the tallies.
class GameControllerGlobalState : public BattleObjectState<BattleMainSceneController> {
public:
    using CardCounts = engine::OrderedMap<int64_t, int>;  // by the id of each deck card, in the deck's order

    // Sets the clock to 0. A continued battle takes up its timeline where it was.
    GameControllerGlobalState();

    void Execute(BattleMainSceneController& controller) override;
    bool OnMessage(BattleMainSceneController& controller, const BattleObjectTelegram& telegram) override;

    bool WasDestroyed(const std::string& timelineId) const;

    // --- The stage
    int KikiHp = 0;  // of the tree
    N7::Data::GameModeRule GameModeRule;
    std::vector<std::vector<N7::Data::WaveTimelinesData>> Timeline;
    int CurrentWave = 0;  // how many have begun
    int nextEventPointer = 0;
    float enemyPopTimeCounter = 0;

    // --- Bosses
    std::vector<engine::Shared<N7::Data::EnemyBossData>> BossWave;
    std::vector<engine::Ref<Enemy>> bossEnemys;            // all that have come, dead ones too
    engine::Shared<N7::Data::EnemyBossData> LostBossData;  // the one that fell last
    float BossSpawnTime = 0;                               // seconds until the next one
    int BossSpawnCount = 0;                                // kills until the next one
    int PopBossCount = 0, DestroyedBossCount = 0, ClearBossCount = 0;

    // --- Pairs
    std::vector<RebornPlayerPair> rebornPairs;
    RebornStopType rebournStop = RebornStopType::NONE;
    bool NoInjury = true;  // nobody has fallen

    // --- Tallies
    std::vector<std::string> DestroyedEnemyIds;  // of their timeline entries
    CardCounts DestroyedEnemyCounts, GetExpCounts, DeadPlayerCharaCounts;
};

}  // namespace Battle
