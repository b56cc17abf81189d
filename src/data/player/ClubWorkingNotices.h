#pragma once

#include "app/device/LocalNotification.h"
#include "data/player/ClubWorkingData.h"

namespace N7::ClubWorking {

// What the device tells the player while the game is closed: one notice for each errand that is on its way.
struct ClubWorkingNotices {
    static constexpr const char* CHANNEL_ID_LOCAL_NOTIFICATION = "LOCAL_NOTIFICATION";
    static constexpr const char* CHANNEL_NAME_CLUB_WORKING = "部活動";
    static constexpr int CLUB_WORKING_LOCAL_NOTIFICATION_SLOT_ID_TOP = 0;

    // Before the first notice of a run.
    static void PrepareDevice();
    // Announces the errands that are on their way, and no others. A notice goes by the slot's place in the
    // list.
    static void Follow(const std::vector<engine::Shared<Data::ClubWorkingSlotData>>& slots);
    // The same with the slots that the server has, behind the player's back.
    static void Renew();

    // Nothing while the player doesn't want to be told.
    static void RegisterLocalPush(const N7Native::UserInfo& map, int delay, int id);
    static void CancelLocalPush(int id);
    // Those of the first places too when this run hasn't scheduled any: an earlier one may have.
    static void CancelAllLocalPush();
};

}  // namespace N7::ClubWorking
