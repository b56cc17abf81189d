/*
 * Keeps one shared reading of the prepared battle's set-up and hands out its parts. Each getter
 * goes through Read, which runs GetData first when asked to reload and then returns the shared
 * record. Without a reload nothing is refreshed, so GetData has to have run once for the current
 * battle before the getters are of use.
 */
#include "battle/enemies/WaveTimelineAdapter.h"

#include "battle/session/BattlePrepareController.h"
#include "data/api/Quests.h"
#include "engine/scene/World.h"

namespace Battle {

namespace {

struct Reading {
    std::vector<WaveTimelineAdapter::Wave> list;
    WaveTimelineAdapter::Bosses bossList;
    N7::Data::GameModeRule gameModeRule;
    float LoopTime = 0;
    int KikiMaxHp = 0;
};
engine::Global<Reading> last;

const Reading& Read(bool reload) {
    if (reload)
        WaveTimelineAdapter::GetData();
    return *last;
}

}  // namespace

void WaveTimelineAdapter::GetData() {
    const auto& quest = *BattlePrepareController::quest();
    // A rule with id 0 counts as no rule; id 0 with result type 1 then stands in for it.
    const bool hasRule = quest.game_mode_rule && quest.game_mode_rule->id > 0;
    *last = {
        .list = {quest.wave_timelines},
        .gameModeRule = hasRule ? *quest.game_mode_rule : N7::Data::GameModeRule{.id = 0, .result_type = 1},
        .LoopTime = 100,
        .KikiMaxHp = quest.tree_hp};

    // The single boss comes first, then the others, and null entries are dropped. The assignment
    // above left bossList empty, so bosses of an earlier reading do not pile up.
    Bosses sent{quest.boss};
    sent.insert(sent.end(), quest.multiple_bosses.begin(), quest.multiple_bosses.end());
    for (const auto& boss : sent)
        if (boss)
            last->bossList.push_back(engine::MakeShared<N7::Data::EnemyBossData>(*boss));
}

const std::vector<WaveTimelineAdapter::Wave>& WaveTimelineAdapter::GetWaveTimeline(bool reload) {
    return Read(reload).list;
}

const WaveTimelineAdapter::Bosses& WaveTimelineAdapter::GetBossDatas(bool reload) {
    return Read(reload).bossList;
}

float WaveTimelineAdapter::GetLoopTime(bool reload) {
    return Read(reload).LoopTime;
}

int WaveTimelineAdapter::GetKikiHp(bool reload) {
    return Read(reload).KikiMaxHp;
}

N7::Data::GameModeRule WaveTimelineAdapter::GetGameModeRule(bool reload) {
    return Read(reload).gameModeRule;
}

}  // namespace Battle
