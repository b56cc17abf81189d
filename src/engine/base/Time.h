#pragma once

#include <cstdint>

namespace engine {

// The clocks of the current frame. Game time runs `scale` times as fast as real time and stands still at 0.
struct Time {
    static inline float scale = 1;
    static inline float delta = 0;      // seconds since the last frame, scaled
    static inline float realDelta = 0;  // the same, unscaled
    static inline double now = 0;       // scaled seconds since the start
    static inline double real = 0;      // unscaled seconds since the start
    static inline int64_t frame = 0;
    static constexpr float fixedStep = 1.0f / 50;

    // Milliseconds since 1970 (UTC). Under a virtual clock it moves with `real`.
    static int64_t WallMilliseconds();
    static int64_t WallSeconds() { return WallMilliseconds() / 1000; }

    // Tests set the wall clock and let it run with the frames; 0 gives the machine's clock back.
    static void SetVirtualWall(int64_t milliseconds);
};

// The game's one source of chance; a seed makes a run repeatable.
struct Random {
    static void Seed(uint64_t seed);
    static uint64_t Bits();
    static float Range(float from, float to);  // both ends included
    static int Range(int from, int to);        // `to` excluded; `from` when the range is empty
};

}  // namespace engine
