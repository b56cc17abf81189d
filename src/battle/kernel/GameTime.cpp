/*
 * Stores the battle's times and tracks its stops by shared ownership: the clock counts as stopped
 * while some ClockStop keeps the common object alive. The setters do not look at stops, so whoever
 * advances the time must ask IsStopped.
 */
#include "battle/kernel/GameTime.h"

#include "engine/scene/World.h"

namespace Battle {
namespace {

struct Clock {
    float battleTime = 0;
    float waveTime = 0;
    std::weak_ptr<void> stopped;  // all stops share it
};
engine::Global<Clock> battleClock;

}  // namespace

float GameTime::BattleTime() {
    return battleClock->battleTime;
}

void GameTime::SetBattleTime(float seconds) {
    battleClock->battleTime = seconds;
}

float GameTime::BattleWaveTime() {
    return battleClock->waveTime;
}

void GameTime::SetBattleWaveTime(float seconds) {
    battleClock->waveTime = seconds;
}

bool GameTime::IsStopped() {
    return !battleClock->stopped.expired();
}

ClockStop GameTime::Stop() {
    ClockStop stop;
    // The holder must own the object before the weak pointer refers to it, or a new one would
    // expire at once.
    stop.hold = IsStopped() ? battleClock->stopped.lock() : std::make_shared<bool>();
    battleClock->stopped = stop.hold;
    return stop;
}

void GameTime::ReleaseAllStops() {
    // Old holders keep their object, but it no longer counts.
    battleClock->stopped.reset();
}

}  // namespace Battle
