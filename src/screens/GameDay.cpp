/*
 * Reckons in game days by moving the clock back and dropping the time.
 */
#include "screens/GameDay.h"

#include <algorithm>
#include <array>

#include "app/time/TimeUtil.h"
#include "data/player/UserManager.h"

namespace N7::Scene {

DateTime GameDay::Of(DateTime moment) {
    // 03:59 on the 2nd becomes 23:59 on the 1st and still counts as the 1st; 04:00 is the 2nd.
    constexpr double dayBegins = 4 * 3600;
    return moment.AddSeconds(-dayBegins).Date();
}

bool GameDay::MayHaveBegun(DateTime from, DateTime to) {
    constexpr double tolerance = Utils::TimeUtil::ClockTolerance;
    return std::ranges::any_of(std::array{-tolerance, 0.0, tolerance}, [&](double gap) {
        return Of(to.AddSeconds(gap)).ticks > Of(from.AddSeconds(gap)).ticks;
    });
}

bool GameDay::HasChanged() {
    const DateTime last = UserManager::IData().UpdateTimeStamp;
    // Zero ticks mean that there is no earlier time to compare with, which is no change.
    return last.ticks != 0 && Of(DateTime::Now()).ticks > Of(last).ticks;
}

}  // namespace N7::Scene
