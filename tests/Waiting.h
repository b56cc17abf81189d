#pragma once

#include <functional>
#include <source_location>
#include <stdexcept>
#include <string>

#include "engine/base/Time.h"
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

inline void WaitUntil(const std::function<bool()>& condition, double seconds = 5,
                      std::source_location where = std::source_location::current()) {
    for (double passed = 0; !condition(); passed += 0.02) {
        if (passed > seconds)
            throw std::runtime_error("what line " + std::to_string(where.line()) +
                                     " waits for has not happened");
        engine::World::Current().Frame(0.02);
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
