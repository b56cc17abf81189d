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
    if (!engine::ReadText(start, release.start_at.value_or("")) ||
        !engine::ReadText(end, release.end_at.value_or("")))
        return true;
    return UnixTime::FromDateTime(start) <= UnixTime::Now() && UnixTime::Now() <= UnixTime::FromDateTime(end);
}

// Those that name the episode as their condition: first by their chapters, then by themselves.
Rows<AbstractMasterEpisodeData> EpisodesOpenedBy(int64_t episodeId, bool isEvent) {
    Rows<AbstractMasterEpisodeData> opened;
    for (const auto& release : MasterDataStore::GetAllChapterReleaseCondition(isEvent))
        if (release->finish_episode_id == episodeId)
            opened.push_back(
                MasterDataStore::GetEpisodeDataByChapter(release->chapter_id.value_or(0), isEvent));
    for (const auto& release : MasterDataStore::GetAllEpisodeReleaseCondition(isEvent))
        if (release->finish_episode_id == episodeId && IsInPeriod(*release))
            opened.push_back(MasterDataStore::GetEpisodeData(release->episode_id.value_or(0), isEvent));
    std::erase_if(opened, [&](const auto& episode) {
        return !episode || !episode->Header() ||
               !MasterDataStore::GetChapterData(episode->chapter_id.value_or(0), isEvent);
    });
    return opened;
}

class Check {
public:
    Check(EpisodeNode& episode, const StageData& after) : episode(episode), after(after) {}

    void EndOfLine();
    void AllStars();

    ResultNews news;

private:
    void TellRewardsOfLastBattle();
    void TellOpened(const StageRow& opened, ClearType type);
    bool HasAllStars() const;

    EpisodeNode& episode;
    const StageData after;
    const StageRow stage = after.MasterData();
};

void Check::TellOpened(const StageRow& opened, ClearType type) {
    news.announcements.push_back({type, after, opened});
}

void Check::TellRewardsOfLastBattle() {
    StageRow battle = stage;
    while (battle && PossibleStars(*battle) == 0)
        battle = battle->PrevQuest();
    if (const auto played = battle ? DataStore::StoryData().FindStage(battle->id) : nullptr)
        news.announcements.push_back({ClearType::StageClear, played->Data, {}});
}

void Check::EndOfLine() {
    if (FindNextQuestInLinkFirstOrDefault(*stage, {stage->episode_id, stage->difficulty}))
        return;
    TellRewardsOfLastBattle();
    const StageRow next = FindNextQuestInLinkFirstOrDefault(*stage, {.difficulty = 0});
    if (next) {
        TellOpened(next, ClearType::StageClear);
        news.refreshChapter = true;
    }
    if (stage->episode_id <= 0 || stage->difficulty != 0)
        return;
    for (const auto& opened : EpisodesOpenedBy(stage->episode_id, after.clientEventFlag)) {
        const StageRow header = opened->Header();
        if (next && next->id == header->id)
            continue;
        news.refreshChapter |= header->chapter_id == stage->chapter_id;
        TellOpened(header, ClearType::StageClear);
    }
}

bool Check::HasAllStars() const {
    int stars = 0, possible = 0;
    for (const StageRow& row : LineOf(*episode.Data.MasterData(), stage->difficulty)) {
        if (!episode.Stages.contains(row->id))
            continue;
        const StageData& played = episode.Stages.at(row->id)->Data;
        if (!played.finish)
            return false;
        stars += played.StarCount();
        possible += PossibleStars(*row);
    }
    return stars >= possible;
}

void Check::AllStars() {
    if (!HasAllStars())
        return;
    news.announcements.push_back({ClearType::MaxStarClear, after, {}});
    const auto harder = LineOf(*episode.Data.MasterData(), stage->difficulty + 1);
    if (harder.empty())
        return;
    if (episode.Stages.contains(harder.front()->id))
        episode.Stages.at(harder.front()->id)->Data.locked = false;
    TellOpened(harder.front(), ClearType::MaxStarClear);
    news.refreshChapter = true;
}

}  // namespace

ResultNews CheckResult(ChapterNode& chapter, const StageData& before, StoryResultData result) {
    if (!result.stage || !chapter.Episodes.contains(result.episode.master_id))
        return {};
    StageData& after = *result.stage;
    result.chapter.id = result.chapter.master_id;
    result.episode.id = result.episode.master_id;
    after.id = after.master_id;

    EpisodeNode& episode = *chapter.Episodes.at(result.episode.master_id);
    chapter.Data = result.chapter;
    episode.Data = result.episode;
    episode.Stages[after.master_id] = engine::MakeShared<StageNode>(StageNode{after});

    Check check(episode, after);
    const bool isFirstClear = after.finish && !before.finish;
    if (isFirstClear)
        check.EndOfLine();
    if ((isFirstClear && PossibleStars(*after.MasterData()) == 0) || before.StarCount() != after.StarCount())
        check.AllStars();
    return check.news;
}

}  // namespace N7::Story
