#pragma once

#include <memory>

namespace Battle {

// One cause for which the battle stands still. It ends with Release() or with its holder:
//
//     cutIn = GameTime::Stop();   // a member
//     cutIn.Release();            // the clock runs on, unless another cause is left
class ClockStop {
public:
    ClockStop() = default;
    ClockStop(ClockStop&&) = default;
    ClockStop& operator=(ClockStop&&) = default;

    void Release() { hold.reset(); }
    explicit operator bool() const { return hold != nullptr; }

private:
    friend struct GameTime;
    std::shared_ptr<void> hold;
};

// The battle's own clock, in seconds. All rules measure by it; the game's speed reaches it through the
// engine's time scale.
struct GameTime {
    static float BattleTime();
    static void SetBattleTime(float seconds);
    // The place on the timeline that sends enemies in.
    static float BattleWaveTime();
    static void SetBattleWaveTime(float seconds);

    static bool IsStopped();
    [[nodiscard]] static ClockStop Stop();
    // Lets the clock run whatever stops are still held: for the start and the end of a battle.
    static void ReleaseAllStops();
};

}  // namespace Battle
