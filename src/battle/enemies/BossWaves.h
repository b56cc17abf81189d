#pragma once

#include <deque>
#include <optional>
#include <vector>

#include "data/player/BattleSetUp.h"
#include "engine/base/Math.h"
#include "engine/scene/Ref.h"

namespace N7::Data {
struct ContinueData;
}

namespace Battle {

class Enemy;
struct BattleObjectTelegram;

// The bosses of a wave, from their countdowns to their announcements, and those whom enemies call in. The
// wave state owns one. The bosses that have come stand in the global state's bossEnemys.
class BossWaves {
public:
    using Boss = engine::Shared<N7::Data::EnemyBossData>;
    static constexpr int BySeconds = 2;  // the pop_type of a boss who comes after a time; others count kills

    // Queues the bosses and starts the first countdown. `saved`: what a continued battle goes on from, else
    // null.
    void Enter(const std::vector<Boss>& bossWave, const N7::Data::ContinueData* saved);

    // In each frame of the wave, in this order.
    void Announce();  // music, cut-in and HP gauge of each boss who comes into view
    void ExecuteEnemyBossWave();
    void ShowCountdown();

    // Every boss has come and none has HP left: the tree's fall no longer loses the battle.
    bool AreAllDown() const;

    // The two telegrams. pendingLine: the shuffled line of the wave's next entry, if one is pending.
    void OnEnemySummon(const BattleObjectTelegram& telegram,
                       const std::vector<N7::Data::WaveTimelinesData>& wave, std::optional<int> pendingLine);
    void OnEnemyLastBossSummon(const BattleObjectTelegram& telegram);

private:
    struct BossWaveCheckData {
        int orderNo = 0;
        Boss bossData;
        bool isSpawnWait = false;  // its countdown runs
    };

    void Restore(const N7::Data::ContinueData& saved);
    void ResumeCountdown();
    void StartCountdown(BossWaveCheckData& head);
    bool Spawn(const BossWaveCheckData& head);
    Enemy* CreateBoss(const Boss& boss, engine::Vec2 pos, int orderNo);
    void AnnounceBoss(const Enemy& boss);
    void SetUpGauge(Enemy& boss);
    void EnemyBossSummon(const Boss& boss, engine::Vec2 pos, int statusLimit, float hpPer);

    std::vector<Boss> BossWave;  // all of the battle, by order number
    std::deque<BossWaveCheckData> BossWaveCheck;
    int bossSpawnType = 0;
    int oldBossDestroyCount = 0;       // before the battle was continued
    std::vector<int> bossHPGageCheck;  // who has been announced
    bool isWarning = false;            // of the one below, until he comes into view or falls
    engine::Ref<Enemy> approaching;
};

}  // namespace Battle
