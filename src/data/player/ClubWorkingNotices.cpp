/*
 * Keeps the device's local notifications in step with the club slots. Follow walks the slot list,
 * cancels the notice of each place and registers a new one if its errand is still running; Renew
 * does the same with slots asked from the server. One shared set holds the ids that may be pending
 * on the device, and CancelAllLocalPush works through it and leaves it empty.
 */
#include "data/player/ClubWorkingNotices.h"

#include <set>

#include "app/text/TextIds.h"
#include "app/time/TimeUtil.h"
#include "data/api/Ask.h"
#include "data/api/ClubWorking.h"
#include "data/master/ClubTables.h"
#include "data/master/IfKnown.h"
#include "data/player/UserManager.h"
#include "engine/scene/World.h"

namespace N7::ClubWorking {

using N7Native::LocalNotification;
using Utils::TextData;

namespace {

struct Scheduled {
    // These are the ids of the first three places, counted from
    // CLUB_WORKING_LOCAL_NOTIFICATION_SLOT_ID_TOP, which is 0; a change there needs one here.
    std::set<int> localPushIds{0, 1, 2};
};
engine::Global<Scheduled> scheduled;

N7Native::UserInfo NoticeOf(const Data::ClubWorkingSlotData& slot) {
    const std::string headline = TextData::Get(TextData::IDs::Cl_Finish_Notice).text;
    return {{LocalNotification::CHANNEL_ID, ClubWorkingNotices::CHANNEL_ID_LOCAL_NOTIFICATION},
            {LocalNotification::TICKER, headline},
            {LocalNotification::TITLE, headline},
            {LocalNotification::MESSAGE, Data::OrEmpty(slot.GetOrderMasterData()->title) +
                                             TextData::Get(TextData::IDs::Cl_Finish_Notice_2).text}};
}

engine::Routine FollowTheServer() {
    // Without a reply, the notices already on the device stay as they are.
    if (const auto reply = co_await Ask<ClubWorkingSlotEntity>().Quietly().Try())
        ClubWorkingNotices::Follow(reply->club_working_slots);
}

}  // namespace

void ClubWorkingNotices::PrepareDevice() {
    N7Native::Application::CreateNotificationChannel(CHANNEL_ID_LOCAL_NOTIFICATION,
                                                     CHANNEL_NAME_CLUB_WORKING);
    LocalNotification::Initialize();
}

void ClubWorkingNotices::Follow(const std::vector<engine::Shared<Data::ClubWorkingSlotData>>& slots) {
    for (int place = 0; place < std::ssize(slots); ++place) {
        const auto& slot = *slots[place];
        const int id = CLUB_WORKING_LOCAL_NOTIFICATION_SLOT_ID_TOP + place;
        // Comes before the checks below, so that a place whose errand is over loses its old notice
        // too.
        CancelLocalPush(id);
        if (slot.available || !slot.finishment_time || slot.IsCompleted())
            continue;
        // Seconds from now: a finish at 5000 with the clock at 4400 gives 600. IsCompleted above
        // has dropped the times that are past.
        const auto delay = static_cast<int>(*slot.finishment_time - Utils::TimeUtil::UtcNow());
        Data::IfKnown([&] { RegisterLocalPush(NoticeOf(slot), delay, id); });
    }
}

void ClubWorkingNotices::Renew() {
    PrepareDevice();
    RunOn(FollowTheServer());
}

void ClubWorkingNotices::RegisterLocalPush(const N7Native::UserInfo& map, int delay, int id) {
    // Follow has cancelled the old notice by now, so with notices turned off it only clears them.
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
