#include "server/quests/Progress.h"

#include <algorithm>

#include "app/time/UnixTime.h"
#include "data/master/DateTimeText.h"
#include "data/master/MasterDataStore.h"
#include "server/Hooks.h"
#include "server/Items.h"

using namespace N7::Data;

namespace server {
namespace {

const Progress& ProgressOf(const Call& call) {
    return call.player->Part<Progress>();
}

bool HasBattle(const AbstractMasterStageData& stage) {
    return stage.QuestType() != StoryConstants::StoryType::Daily;
}

constexpr int64_t Never = std::numeric_limits<int64_t>::max();

int64_t MomentOr(const std::optional<std::string>& text, int64_t absent) {
    DateTime moment;
    return text && engine::ReadText(moment, *text) ? N7::Utils::UnixTime::FromDateTime(moment) : absent;
}

struct Window {
    int64_t start = 0, end = Never;
};

Window WindowOf(const AbstractMasterEpisodeData& episode) {
    const auto row = MasterDataStore::GetEpisodeReleaseCondition(episode.id, episode.InEventTree());
    return row ? Window{MomentOr(row->start_at, 0), MomentOr(row->end_at, Never)} : Window();
}

// That of all its episodes.
Window WindowOf(const MasterChapterData& event) {
    Window whole{Never, 0};
    for (const auto& episode : EpisodesOf(event)) {
        const auto [start, end] = WindowOf(*episode);
        whole = {std::min(whole.start, start), std::max(whole.end, end)};
    }
    return whole;
}

bool IsWithin(const Window& window, int64_t moment) {
    return window.start <= moment && moment <= window.end;
}

// The episodes that must be finished before this one opens; 0 stands for none.
std::array<int64_t, 2> EpisodesBefore(const AbstractMasterEpisodeData& episode) {
    const bool isEvent = episode.InEventTree();
    const auto own = MasterDataStore::GetEpisodeReleaseCondition(episode.id, isEvent);
    const auto chapter = MasterDataStore::GetChapterData(episode.chapter_id.value_or(0), isEvent);
    return {own ? own->finish_episode_id.value_or(0) : 0, chapter->finish_episode_id().value_or(0)};
}

bool HasEntered(const Progress& progress, const AbstractMasterEpisodeData& episode) {
    return std::ranges::any_of(StagesOf(episode.id),
                               [&](const auto& stage) { return progress.HasReached(stage->id); });
}

// Whoever is in an episode is not asked again for what comes before it, nor in a chapter for other chapters.
bool MayEnter(const Progress& progress, const AbstractMasterEpisodeData& episode) {
    if (HasEntered(progress, episode))
        return true;
    const auto chapter = MasterDataStore::GetChapterData(episode.chapter_id.value_or(0), true);
    const bool isInChapter = std::ranges::any_of(
        EpisodesOf(*chapter), [&](const auto& other) { return HasEntered(progress, *other); });
    return std::ranges::all_of(EpisodesBefore(episode), [&](int64_t before) {
        return progress.HasFinished(before) ||
               (isInChapter && MasterDataStore::GetEpisodeData(before, true)->chapter_id != chapter->id);
    });
}

// Each stage opens the next one. The first of a difficulty also asks for the stars of the one before.
bool HasEarned(const Progress& progress, const AbstractMasterStageData& stage) {
    if (progress.HasReached(stage.id))
        return true;
    if (stage.FinishStageId() != 0 && !progress.HasCleared(stage.FinishStageId()))
        return false;
    const auto before = stage.PrevQuest();
    const bool isFirst =
        !before || before->episode_id != stage.episode_id || before->difficulty != stage.difficulty;
    return !isFirst || (progress.HasMastered(stage.episode_id, stage.difficulty - 1) &&
                        MayEnter(progress, *MasterDataStore::GetEpisodeData(stage.episode_id, true)));
}

bool HasEarned(const Progress& progress, const AbstractMasterEpisodeData& episode) {
    return std::ranges::any_of(StagesOf(episode.id),
                               [&](const auto& stage) { return HasEarned(progress, *stage); });
}

Rows<AbstractMasterStageData> AllStages() {
    Rows<AbstractMasterStageData> all;
    for (const bool isEvent : {false, true})
        for (const auto& chapter : MasterDataStore::GetAllChapterData(isEvent))
            for (const auto& episode : EpisodesOf(*chapter))
                std::ranges::copy(StagesOf(episode->id), std::back_inserter(all));
    return all;
}

// The first version noted nothing of it.
std::vector<int64_t> OpenInFirstVersion(const Progress& progress) {
    std::vector<int64_t> open{10101, 9010101, 9020101, 9030101, 9040101, 9050101, 9060101};
    for (const auto& [id, stars] : progress.stars)
        open.push_back(id + 1);  // the stages of a road had numbers in a row
    for (const auto& [last, next] : {std::pair{10104, 20101}, {20103, 20201}})
        if (progress.HasCleared(last))
            open.push_back(next);
    // All stars of a road, which were those of three battles, opened the harder one.
    const auto hasStars = [&](int64_t battle) { return progress.StarsOf(battle) == Progress::MostStars; };
    for (const int64_t last : {10104, 10113, 20103, 20113, 20203, 20213, 9010103, 9010113}) {
        const int64_t road = last / 10 * 10;
        if (progress.HasCleared(last) && hasStars(road + 1) && hasStars(road + 2) && hasStars(road + 3))
            open.push_back(road + 11);
    }
    return open;
}

// Events without an end never close: a new season, or a new day, begins when one ends.
int64_t EndOfSeason(const MasterChapterData& event, int64_t now) {
    if (const int64_t end = WindowOf(event).end; end != Never)
        return end;
    return EndOfPeriod(event.EventType() == StoryEventType::DailyDungeon ? 1 : DaysOfASeason, now);
}

}  // namespace

int32_t Progress::AllStars() const {
    int32_t all = 0;
    for (const auto& [stage, earned] : stars)
        all += earned;
    return all;
}

bool Progress::HasFinished(int64_t episodeId) const {
    return std::ranges::all_of(StagesOf(episodeId), [&](const auto& stage) {
        return stage->difficulty != 0 || HasCleared(stage->id);
    });
}

bool Progress::HasMastered(int64_t episodeId, int difficulty) const {
    return std::ranges::all_of(StagesOf(episodeId), [&](const auto& stage) {
        return stage->difficulty != difficulty ||
               (HasBattle(*stage) ? StarsOf(stage->id) == MostStars : HasCleared(stage->id));
    });
}

void Progress::Reach(int64_t stageId) {
    const auto win = [this](const AbstractMasterStageData& stage) {
        stars[stage.id] = HasBattle(stage) ? MostStars : 0;
    };
    const auto master = [&](const AbstractMasterStageData& stage) {
        Reach(stage.id);
        win(stage);
    };
    const auto stage = MasterDataStore::GetStageData(stageId, true);
    for (const auto& easier : StagesOf(stage->episode_id))
        if (easier->difficulty < stage->difficulty)
            win(*easier);
    if (const auto before = stage->PrevQuest())
        return master(*before);
    for (const int64_t episode : EpisodesBefore(*MasterDataStore::GetEpisodeData(stage->episode_id, true)))
        for (const auto& earlier : StagesOf(episode))
            if (earlier->difficulty == 0)
                master(*earlier);
}

bool IsOpen(const Call& call, const MasterChapterData& chapter) {
    return std::ranges::any_of(EpisodesOf(chapter),
                               [&](const auto& episode) { return HasEarned(ProgressOf(call), *episode); });
}

bool IsOpen(const Call& call, const AbstractMasterEpisodeData& episode) {
    return IsWithin(WindowOf(episode), call.now) && HasEarned(ProgressOf(call), episode);
}

bool IsOpen(const Call& call, const AbstractMasterStageData& stage) {
    const auto episode = MasterDataStore::GetEpisodeData(stage.episode_id, true);
    return IsWithin(WindowOf(*episode), call.now) && HasEarned(ProgressOf(call), stage);
}

bool IsRunning(const Call& call, const MasterChapterData& chapter) {
    return std::ranges::any_of(EpisodesOf(chapter),
                               [&](const auto& episode) { return IsOpen(call, *episode); });
}

void NoteWhatIsOpen(Call& call) {
    Progress& progress = call.player->Part<Progress>();
    std::vector<int64_t> open;
    for (const auto& stage : AllStages())
        if (!progress.HasCleared(stage->id) && HasEarned(progress, *stage))
            open.push_back(stage->id);
    progress.waiting = std::move(open);
}
const OnRegister firstNote{NoteWhatIsOpen};

void CatchUpWhatIsOpen(Call& call) {
    Progress& progress = call.player->Part<Progress>();
    if (progress.waiting.empty())
        progress.waiting = OpenInFirstVersion(progress);
    NoteWhatIsOpen(call);
}

Rows<AbstractMasterEpisodeData> EpisodesOf(const MasterChapterData& chapter) {
    Rows<AbstractMasterEpisodeData> episodes;
    const auto first = MasterDataStore::GetEpisodeDataByChapter(chapter.id, chapter.InEventTree());
    if (first)
        episodes.push_back(first);
    for (const auto& release : MasterDataStore::GetAllEpisodeReleaseCondition(chapter.InEventTree())) {
        const auto episode = MasterDataStore::GetEpisodeData(release->episode_id.value_or(0), true);
        if (episode && episode->chapter_id == chapter.id && episode->id != first->id)
            episodes.push_back(episode);
    }
    std::ranges::stable_sort(episodes, {}, [](const auto& episode) { return episode->number; });
    return episodes;
}

Rows<AbstractMasterStageData> StagesOf(int64_t episodeId) {
    Rows<AbstractMasterStageData> stages;
    const auto episode = episodeId == 0 ? nullptr : MasterDataStore::GetEpisodeData(episodeId, true);
    if (const auto first = episode ? episode->Header() : nullptr)
        stages.push_back(first);
    for (size_t i = 0; i < stages.size(); ++i)
        for (const auto& next : stages[i]->NextQuest())
            if (next->episode_id == episodeId)
                stages.push_back(next);
    return stages;
}

bool UsesWeekdayStamina(int64_t stageId) {
    const auto stage = MasterDataStore::GetStageData(stageId, true);
    return MasterDataStore::GetChapterData(stage->chapter_id, true)->EventType() ==
           StoryEventType::DailyDungeon;
}

int64_t EventPointsOf(const Call& call, int64_t chapterId) {
    const auto& ends = ProgressOf(call).pointsEnd;
    const auto end = ends.find(chapterId);
    if (end != ends.end() && end->second <= call.now && !IsOfOnlySeason(chapterId, end->second))
        return 0;
    return Held(*call.player, {ItemCategory::StackEventPoint, chapterId});
}

bool IsOfOnlySeason(int64_t chapterId, int64_t end) {
    const Window season = WindowOf(*MasterDataStore::GetChapterData(chapterId, true));
    return season.end != Never && end > season.start;
}

ChapterData DescribeChapter(const Call& call, int64_t id) {
    const Progress& progress = ProgressOf(call);
    const auto row = MasterDataStore::GetChapterData(id, true);
    ChapterData chapter{.id = id, .master_id = id, .new_released = true, .completed = true};
    for (const auto& episode : EpisodesOf(*row)) {
        chapter.new_released &= std::ranges::none_of(
            StagesOf(episode->id), [&](const auto& stage) { return progress.HasCleared(stage->id); });
        chapter.completed &= progress.HasFinished(episode->id);
    }
    if (row->InEventTree())
        chapter.end_at = EndOfSeason(*row, call.now);
    chapter.stack_point = EventPointsOf(call, id);
    return chapter;
}

EpisodeData DescribeEpisode(const Call& call, int64_t id) {
    const auto row = MasterDataStore::GetEpisodeData(id, true);
    const auto page = MasterDataStore::GetChapterData(row->chapter_id.value_or(0), true)->event_url;
    return {.id = id,
            .master_id = id,
            .finish = ProgressOf(call).HasFinished(id),
            .detail_url = page ? call.server + *page : ""};
}

StageData DescribeStage(const Call& call, int64_t id) {
    const Progress& progress = ProgressOf(call);
    const auto row = MasterDataStore::GetStageData(id, true);
    const auto chapter = MasterDataStore::GetChapterData(row->chapter_id, true);
    const Goals reached = progress.goals.contains(id) ? progress.goals.at(id) : Goals();
    return {.id = id,
            .master_id = id,
            .finish = progress.HasCleared(id),
            .locked = !IsOpen(call, *row),
            .score_finished_count = progress.StarsOf(id),
            .play_auto_clear = row->AutoClear() && progress.StarsOf(id) == Progress::MostStars,
            .no_friend = chapter->EventType() == StoryEventType::DailyDungeon,
            .finished_score_speed = reached.inTime,
            .finished_score_no_injury = reached.unhurt,
            .clientEventFlag = row->InEventTree()};
}

}  // namespace server
