#include "data/player/ClubWorkingNotices.h"

#include <set>

#include "data/player/UserManager.h"
#include "engine/scene/World.h"

namespace N7::ClubWorking {

using N7Native::LocalNotification;

namespace {

struct Scheduled {
    std::set<int> localPushIds{0, 1, 2};
};
engine::Global<Scheduled> scheduled;

}  // namespace

void ClubWorkingNotices::RegisterLocalPush(const N7Native::UserInfo& map, int delay, int id) {
    if (!UserManager::Cache().GetClubWorkingNotice())
        return;
    scheduled->localPushIds.insert(id);
    LocalNotification::Register(map, delay, id);
}

void ClubWorkingNotices::CancelLocalPush(int id) {
    scheduled->localPushIds.erase(id);
    LocalNotification::Cancel(id);
}

void ClubWorkingNotices::CancelAllLocalPush() {
    for (const int id : std::exchange(scheduled->localPushIds, {}))
        LocalNotification::Cancel(id);
}

}  // namespace N7::ClubWorking
