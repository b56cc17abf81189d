#pragma once

#include <chrono>
#include <functional>
#include <source_location>
#include <stdexcept>
#include <string>

#include "engine/base/Time.h"
#include "engine/io/Http.h"
#include "engine/motion/UnderWay.h"
#include "engine/scene/World.h"

// How tests without a client let time pass, in frames of a fiftieth of a second.

// Only where the time itself matters.
inline void Wait(double seconds) {
    for (double passed = 0; passed < seconds; passed += 0.02)
        engine::World::Current().Frame(0.02);
}

// Gives its time to what must not happen.
inline void Linger(double seconds) {
    Wait(seconds);
}

struct WaitError : std::runtime_error {
    explicit WaitError(const std::source_location& where)
        : runtime_error(std::string(where.file_name()) + ":" + std::to_string(where.line()) +
                        ": what is waited for has not happened") {}
};

inline void WaitUntil(const std::function<bool()>& condition, double seconds = 5,
                      std::source_location where = std::source_location::current()) {
    for (double passed = 0; !condition(); passed += 0.02) {
        if (passed > seconds)
            throw WaitError(where);
        engine::World::Current().Frame(0.02);
    }
}

// For what servers and threads do, who take as long as the machine lets them: only real time gives up. While
// a request is under way the game's clock runs no faster than theirs; longer frames make it hurry.
inline void Until(const std::function<bool()>& condition, double frame = 0.02,
                  std::source_location where = std::source_location::current()) {
    using Clock = std::chrono::steady_clock;
    constexpr std::chrono::seconds patience(60);
    for (const auto end = Clock::now() + patience; !condition();) {
        if (Clock::now() > end)
            throw WaitError(where);
        engine::Http::WaitForTraffic(20);
        engine::World::Current().Frame(frame);
    }
}

// For a moment no tween or clip has been under way, and `isBusy` has not held.
inline void UntilCalm(const std::function<bool()>& isBusy = {}) {
    constexpr double moment = 0.1;
    double stirred = engine::Time::real;
    WaitUntil([&] {
        if ((isBusy && isBusy()) || !engine::NodesOfTweensUnderWay().empty() ||
            !engine::NodesOfClipsUnderWay().empty())
            stirred = engine::Time::real;
        return engine::Time::real - stirred >= moment;
    });
}
