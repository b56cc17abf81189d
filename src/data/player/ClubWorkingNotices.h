#pragma once

#include "app/device/LocalNotification.h"

namespace N7::ClubWorking {

// What the device tells the player while the game is closed: one notice for each errand that is on its way.
struct ClubWorkingNotices {
    // Nothing while the player doesn't want to be told.
    static void RegisterLocalPush(const N7Native::UserInfo& map, int delay, int id);
    static void CancelLocalPush(int id);
    // Those of the first places too when this run hasn't scheduled any: an earlier one may have.
    static void CancelAllLocalPush();
};

}  // namespace N7::ClubWorking
