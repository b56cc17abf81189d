/*
 * Merges a stage's result into its chapter's progress and works out what the map should announce.
 * CheckResult stores the new data first, then lets a Check compare it with what the sortie
 * remembers from before. FirstClear handles a stage finished for the first time: rewards, then the
 * episodes that this opened. AllStars follows, and may open the next difficulty. Both append to
 * the same news, so the order of the calls is the order of the announcements.
 */
#include "features/quests/map/ResultCheck.h"

#include "app/time/UnixTime.h"
#include "data/master/DateTimeText.h"
#include "data/master/MasterDataStore.h"
#include "data/player/DataStore.h"

using namespace N7::Data;
using N7::Utils::UnixTime;

namespace N7::Story {
namespace {

bool IsInPeriod(const AbstractEpisodeReleaseMasterData& release) {
    DateTime start, end;
    // A missing or unreadable date at either end means no limit at all, even if the other one can
    // be read.
    if (!engine::ReadText(start, release.start_at.value_or("")) ||
        !engine::ReadText(end, release.end_at.value_or("")))
        return true;
    // Both ends belong to the period.
    return UnixTime::FromDateTime(start) <= UnixTime::Now() && UnixTime::Now() <= UnixTime::FromDateTime(end);
}

// Those that name the episode as their condition: first by their chapters, then by themselves.
Rows<AbstractMasterEpisodeData> EpisodesOpenedBy(int64_t episodeId, bool isEvent) {
    Rows<AbstractMasterEpisodeData> opened;
    for (const auto& release : MasterDataStore::GetAllChapterReleaseCondition(isEvent))
        if (release->finish_episode_id == episodeId)
            opened.push_back(
                MasterDataStore::GetEpisodeDataByChapter(release->chapter_id.value_or(0), isEvent));
    // The period is checked for episode conditions only; chapter conditions count whenever they
    // name the episode.
    for (const auto& release : MasterDataStore::GetAllEpisodeReleaseCondition(isEvent))
        if (release->finish_episode_id == episodeId && IsInPeriod(*release))
            opened.push_back(MasterDataStore::GetEpisodeData(release->episode_id.value_or(0), isEvent));
    // Lookups may have found nothing, and an episode without a first stage or without its chapter
    // can't be announced. Callers rely on the entries left being usable.
    std::erase_if(opened, [&](const auto& episode) {
        return !episode || !episode->Header() ||
               !MasterDataStore::GetChapterData(episode->chapter_id.value_or(0), isEvent);
    });
    return opened;
}

class Check {
public:
    Check(EpisodeNode& episode, const StageData& after, const std::set<int64_t>& openBefore)
        : episode(episode), after(after), openBefore(openBefore) {}

    void FirstClear();
    void AllStars();

    ResultNews news;

private:
    std::vector<StageRow> RoadsAfter(const StageRow& last) const;
    bool WasOpen(const StageRow& first) const;
    void TellRewardsOfLastBattle(StageRow battle);
    void TellOpened(const StageRow& first, ClearType type);
    bool HasAllStars() const;

    EpisodeNode& episode;
    // Has to be declared before the stage below, which is initialised from it.
    const StageData after;
    // Only a reference, so the sortie must outlive the check.
    const std::set<int64_t>& openBefore;
    const StageRow stage = after.MasterData();
};

// Their first stages, each once.
std::vector<StageRow> Check::RoadsAfter(const StageRow& last) const {
    std::vector<StageRow> roads;
    const auto add = [&](const StageRow& first) {
        // One episode can be named by its chapter's condition and by its own, and would else be
        // told twice.
        if (first && std::ranges::count(roads, first) == 0)
            roads.push_back(first);
    };
    add(FindNextQuestInLinkFirstOrDefault(*last, {.difficulty = 0}));
    // Only the lowest difficulty opens other episodes; on harder ones the link of the last stage
    // is the only road.
    if (last->difficulty == 0)
        for (const auto& next : EpisodesOpenedBy(last->episode_id, after.clientEventFlag))
            add(next->Header());
    return roads;
}

// An update may since have put another stage before the one that was.
bool Check::WasOpen(const StageRow& first) const {
    const auto row = MasterDataStore::GetEpisodeData(first->episode_id, after.clientEventFlag);
    // It is enough that any stage of that line was open before, not just the first.
    return std::ranges::any_of(LineOf(*row, first->difficulty),
                               [this](const StageRow& next) { return openBefore.contains(next->id); });
}

void Check::TellOpened(const StageRow& first, ClearType type) {
    if (!WasOpen(first))
        news.announcements.push_back({type, after, first});
    // Set even if the road was open already and nothing is announced.
    news.refreshChapter = true;
}

void Check::TellRewardsOfLastBattle(StageRow battle) {
    // Steps back over stages that give no stars until one that does. If there is none, or it has
    // no progress, nothing is told.
    while (battle && PossibleStars(*battle) == 0)
        battle = battle->PrevQuest();
    if (const auto played = battle ? DataStore::StoryData().FindStage(battle->id) : nullptr)
        news.announcements.push_back({ClearType::StageClear, played->Data, {}});
}

// Usually the last stage finishes an episode. But an update may put one before that, or bring one to somebody
// who has heard of the last battle's rewards and of what it opened.
void Check::FirstClear() {
    const auto line = LineOf(*episode.Data.MasterData(), stage->difficulty);
    const StageRow last = line.empty() ? stage : line.back();
    // On the lowest difficulty the episode's own finish flag decides; on harder ones the stage
    // must be the last of its line.
    if (stage->difficulty == 0 ? !episode.Data.finish : stage->id != last->id)
        return;
    const auto roads = RoadsAfter(last);
    // One road that was open before shows that the player has already been told of this ending.
    const bool hasHeard = std::ranges::any_of(roads, [this](const auto& road) { return WasOpen(road); });
    // If the ending is new and opens roads, the search for a battle starts at the line's last
    // stage. If it was told before, only a stage with stars of its own is announced, and a story
    // stage adds nothing.
    if (!hasHeard || PossibleStars(*stage) > 0)
        TellRewardsOfLastBattle(hasHeard || roads.empty() ? stage : last);
    for (const StageRow& road : roads)
        TellOpened(road, ClearType::StageClear);
}

bool Check::HasAllStars() const {
    int stars = 0, possible = 0;
    for (const StageRow& row : LineOf(*episode.Data.MasterData(), stage->difficulty)) {
        // Stages without progress don't count, while one that is there but unfinished fails the
        // whole check.
        if (!episode.Stages.contains(row->id))
            continue;
        const StageData& played = episode.Stages.at(row->id)->Data;
        if (!played.finish)
            return false;
        stars += played.StarCount();
        possible += PossibleStars(*row);
    }
    // Stages without stars add 0 to both sums, so a line made only of them passes once all are
    // finished.
    return stars >= possible;
}

void Check::AllStars() {
    if (!HasAllStars())
        return;
    news.announcements.push_back({ClearType::MaxStarClear, after, {}});
    const auto harder = LineOf(*episode.Data.MasterData(), stage->difficulty + 1);
    if (harder.empty())
        return;
    // Unlocks the stage in the local progress at once, so that the map can offer it without new
    // data.
    if (episode.Stages.contains(harder.front()->id))
        episode.Stages.at(harder.front()->id)->Data.locked = false;
    TellOpened(harder.front(), ClearType::MaxStarClear);
}

}  // namespace

ResultNews CheckResult(ChapterNode& chapter, const SortieRecord& sortie, StoryResultData result) {
    // Without a stage, or with an episode the chapter doesn't know, the progress stays untouched
    // and there is no news.
    if (!result.stage || !chapter.Episodes.contains(result.episode.master_id))
        return {};
    StageData& after = *result.stage;
    result.chapter.id = result.chapter.master_id;
    result.episode.id = result.episode.master_id;
    after.id = after.master_id;

    EpisodeNode& episode = *chapter.Episodes.at(result.episode.master_id);
    chapter.Data = result.chapter;
    episode.Data = result.episode;
    // Must be stored before the checks, which read the stars of all stages from here, this one
    // included.
    episode.Stages[after.master_id] = engine::MakeShared<StageNode>(StageNode{after});

    const StageData& before = sortie.battle.quest;
    Check check(episode, after, sortie.open);
    const bool isFirstClear = after.finish && !before.finish;
    if (isFirstClear)
        check.FirstClear();
    // Going from 2 stars to 3 leads to a check, staying at 3 does not. A stage without stars never
    // changes its count, so its first clear has to do instead.
    if ((isFirstClear && PossibleStars(*after.MasterData()) == 0) || before.StarCount() != after.StarCount())
        check.AllStars();
    return check.news;
}

}  // namespace N7::Story
