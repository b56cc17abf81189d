/*
 * Turns the StoryDataAPI's refreshes, which answer through callbacks, into routines that can be
 * awaited. Refreshed does the wrapping, and the reading functions choose which refresh it starts.
 * Loads of chapters and episodes check for a new day before they read.
 */
#include "features/quests/StoryProgress.h"

#include "app/time/DateTime.h"
#include "data/api/Ask.h"
#include "data/api/Shop.h"
#include "data/api/StoryDataAPI.h"
#include "data/player/DataStore.h"
#include "features/quests/QuestSession.h"

using namespace N7::Data;

namespace N7::Story {
namespace {

constexpr int TIME_TO_REFRESH = 3;  // minutes

// `begin` hands what it gets to one of the StoryDataAPI's refreshes.
engine::Routine Refreshed(std::function<void(StoryDataAPI::Callback, StoryDataAPI::Callback)> begin) {
    const Busy busy;
    // A failure abandons the wait, so code after a co_await of this routine does not run then.
    co_await engine::Callback([&](engine::Resumer resume) { begin(resume, [resume] { resume.Abandon(); }); });
}

engine::Routine ReadChapters() {
    return Refreshed(StoryDataAPI::RefreshChapters);
}

engine::Routine ReadEpisodes(int64_t chapterId, bool ofAllChapters) {
    return Refreshed([=](auto done, auto failed) {
        StoryDataAPI::RefreshEpisodes(done, chapterId, ofAllChapters, false, failed);
    });
}

}  // namespace

engine::Routine StoryProgress::LoadStages() {
    // The start value -60 is at least 60 away from any minute, so the first load clears. Later,
    // going from minute 10 to 12 keeps the data and 10 to 13 drops it.
    if (std::abs(DateTime::Now().Minute() - QuestSession::Get().lastCheckMinute) >= TIME_TO_REFRESH)
        DataStore::StoryData().ClearAll();
    StoryDataAPI::CheckIfNextDay();
    co_await ReadChapters();
    // Set after the read, so a failed one leaves the old minute standing.
    QuestSession::Get().lastCheckMinute = DateTime::Now().Minute();
}

engine::Routine StoryProgress::LoadChapters(int64_t Id) {
    StoryDataAPI::CheckIfNextDay();
    co_await ReadEpisodes(Id, false);
    co_await LoadWeekdayPrice();
}

engine::Routine StoryProgress::LoadWeekdayPrice() {
    // A stored price of zero or more counts as read; only a negative one leads to a request.
    if (DataStore::WeekdayStaminaRecoveryPoint() >= 0)
        co_return;
    const auto shop = co_await Ask<Entities::BillingPointShopEntity>();
    DataStore::SetWeekdayStaminaRecoveryPoint(shop.billing_point_shop.weekday_stamina_recovery.point_amount);
}

engine::Routine StoryProgress::LoadStagesOf(engine::Shared<ChapterNode> chapter) {
    // The chapter is captured by value because this function returns before the refresh ends.
    return Refreshed(
        [chapter](auto done, auto failed) { StoryDataAPI::RefreshStage(done, chapter, {}, true, failed); });
}

engine::Routine StoryProgress::RefreshStagesAndChapters(std::optional<int64_t> currentEpisodeID,
                                                        bool refreshChapter) {
    StoryDataAPI::CheckIfNextDay();
    if (refreshChapter)
        co_await ReadChapters();
    if (currentEpisodeID)
        co_await ReadEpisodes(*currentEpisodeID, true);
}

}  // namespace N7::Story
