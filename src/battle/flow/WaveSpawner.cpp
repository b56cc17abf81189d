/*
 * Sends in the entries of a wave once the counter reaches their pop_time, and starts again from
 * the loop's start when none is left. ExecuteEnemyWave is the step for each frame: wrap if needed,
 * spawn what is due, move the counter on, and note counter and pointer in the continue record.
 * Begin must have run before it.
 */
#include "battle/flow/WaveSpawner.h"

#include <algorithm>

#include "app/text/Format.h"
#include "battle/enemies/Enemy.h"
#include "battle/enemies/EnemyCreator.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/field/BattleGridManager.h"
#include "battle/flow/BattleMainSceneController.h"
#include "battle/pairs/EnemyCharaInfoAdapter.h"
#include "battle/session/BattlePrepareController.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"

namespace Battle {

void WaveSpawner::Begin(Wave wave, int pointer, float counter) {
    CurrentWave = std::move(wave);
    NextEventPointer = std::max(pointer, 0);
    enemyPopTimeCounter = counter;

    std::vector<int> lines;
    // Puts each line at a random place among those already there. The list holds as many items as
    // the line's number, so the place must lie between 0 and line.
    for (int line = 0; line < std::ssize(shuffleLines); ++line)
        lines.insert(lines.begin() + engine::Random::Range(0, line + 1), line);
    std::ranges::copy(lines, shuffleLines.begin());
}

void WaveSpawner::ExecuteEnemyWave(BattleMainSceneController& controller) {
    if (!HasPending())
        Wrap(controller.battleInfo.loop_start_time);
    if (SpawnDueEntries(controller))
        enemyPopTimeCounter += GameTime::BattleTime() - prevEnemyPopGameTime;
    // Noted even when the counter stood still, so waiting time is dropped and not caught up. If an
    // enemy is blocked from 10.0 to 10.5, that half second isn't added later.
    prevEnemyPopGameTime = GameTime::BattleTime();

    auto& record = *BattlePrepareController::continueData();
    record.enemy_pop_time_counter = enemyPopTimeCounter;
    record.next_event_pointer = NextEventPointer;
}

std::optional<int> WaveSpawner::PendingLine() const {
    if (!HasPending())
        return {};
    // line_num is held within 0 to 2 before the shuffle is applied: 5 counts as 2.
    return shuffleLines[std::clamp(CurrentWave[NextEventPointer].line_num, 0, 2)];
}

// When no entry lies after the loop's start, the last one repeats.
void WaveSpawner::Wrap(float loopStart) {
    // With a loop start of 30 and pop times 10, 20, 40, the pointer goes to 2. An entry at exactly
    // 30 is passed over.
    enemyPopTimeCounter = loopStart;
    for (int i = 0; i < std::ssize(CurrentWave); ++i) {
        NextEventPointer = i;
        if (CurrentWave[i].pop_time > loopStart)
            return;
    }
}

// False when one of them has to wait for room.
bool WaveSpawner::SpawnDueEntries(BattleMainSceneController& controller) {
    // Stops at the first entry that isn't due, so the wave has to be sorted by pop_time. A refused
    // entry keeps the pointer and is tried again next frame.
    for (; HasPending() && CurrentWave[NextEventPointer].pop_time <= enemyPopTimeCounter; ++NextEventPointer)
        if (!Spawn(CurrentWave[NextEventPointer], controller))
            return false;
    return true;
}

// True when the entry is done with.
bool WaveSpawner::Spawn(const N7::Data::WaveTimelinesData& entry, BattleMainSceneController& controller) {
    if (std::ssize(controller.enemyManager->Enemys) >= controller.EnemyLimit())
        return false;
    const auto record = EnemyCharaInfoAdapter::Find(entry.enemy_id);
    if (!record) {
        engine::LogError(Format("ExecuteEnemyWave EnemyCharaInfoAdapter enemy_id={0}", entry.enemy_id));
        // An unknown enemy counts as done, or it would hold up the wave for good.
        return true;
    }
    const int line = controller.gridManager->CheckGetEnemyStartPos(*PendingLine());
    if (line == -1)
        return false;

    // An entry destroyed before comes back in the loop without its drop box.
    const bool hasDropped = controller.GlobalState->WasDestroyed(entry.id);
    Enemy& enemy = EnemyCreator::Create({.info = *record,
                                         .pos = controller.gridManager->GetEnemyStartPos(line),
                                         .gameY = line,
                                         .scaling = entry,
                                         .timelineDataId = entry.id,
                                         .dropBoxType = hasDropped ? 0 : entry.drop_box_type.value_or(0)});
    enemy.hpGuageStop = false;
    enemy.Think();
    return true;
}

}  // namespace Battle
