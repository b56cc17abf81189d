#include "screens/GameDay.h"

#include "data/player/UserManager.h"

namespace N7::Scene {

DateTime GameDay::Of(DateTime moment) {
    constexpr double dayBegins = 4 * 3600;
    return moment.AddSeconds(-dayBegins).Date();
}

bool GameDay::HasChanged() {
    const DateTime last = UserManager::IData().UpdateTimeStamp;
    return last.ticks != 0 && Of(DateTime::Now()).ticks > Of(last).ticks;
}

}  // namespace N7::Scene
