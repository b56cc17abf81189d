#pragma once

#include <map>

#include "data/master/QuestTables.h"
#include "data/player/StoryData.h"
#include "server/Calls.h"

// How far a player has come in the story and in events, and what is open to him. Ids are those of the master
// rows, which no two trees share.

namespace server {

// What else than the victory earns a star. Each may be reached in another battle.
struct Goals {
    bool inTime = false, unhurt = false;
    RECORD(Goals, inTime, unhurt)
};

struct Progress {
    static constexpr auto key = "progress";
    static constexpr int32_t MostStars = 3;

    std::map<int64_t, int32_t> stars;  // of each cleared stage; 0 for one without a battle
    std::map<int64_t, Goals> goals;    // by stage; players of earlier versions may have stars without them
    std::map<int64_t, int64_t> pointsEnd;  // by event, when the points that the player has for it run out
    std::vector<int64_t> waiting;          // stages that were open, and not cleared yet
    RECORD(Progress, stars, goals, pointsEnd, waiting)

    bool HasCleared(int64_t stageId) const { return stars.contains(stageId); }
    int32_t StarsOf(int64_t stageId) const { return HasCleared(stageId) ? stars.at(stageId) : 0; }
    int32_t AllStars() const;
    // The stage was open to him once.
    bool HasReached(int64_t stageId) const {
        return HasCleared(stageId) || std::ranges::count(waiting, stageId) > 0;
    }
    // All its stages of the first difficulty are cleared.
    bool HasFinished(int64_t episodeId) const;
    // All its stages of that difficulty are cleared, with every star.
    bool HasMastered(int64_t episodeId, int difficulty) const;

    // For tests and developers: all that comes before the stage counts as mastered, without its rewards.
    void Reach(int64_t stageId);
};

// What has been open stays so, whatever an update puts before it.
bool IsOpen(const Call& call, const N7::Data::MasterChapterData& chapter);
bool IsOpen(const Call& call, const N7::Data::AbstractMasterEpisodeData& episode);
bool IsOpen(const Call& call, const N7::Data::AbstractMasterStageData& stage);
void NoteWhatIsOpen(Call& call);
// The same at a login: he may have noted nothing yet, and come from an earlier version.
void CatchUpWhatIsOpen(Call& call);
// One of its episodes is open at this moment.
bool IsRunning(const Call& call, const N7::Data::MasterChapterData& chapter);

// In the order of their numbers.
N7::Data::Rows<N7::Data::AbstractMasterEpisodeData> EpisodesOf(const N7::Data::MasterChapterData& chapter);
// Of all difficulties.
N7::Data::Rows<N7::Data::AbstractMasterStageData> StagesOf(int64_t episodeId);
bool UsesWeekdayStamina(int64_t stageId);

// Those of a season that is over are gone.
int64_t EventPointsOf(const Call& call, int64_t chapterId);
// An event with an end has one season, however an update moves that end. Whether what was to last until then
// is of it.
bool IsOfOnlySeason(int64_t chapterId, int64_t end);

// As the game reads them.
N7::Data::ChapterData DescribeChapter(const Call& call, int64_t id);
N7::Data::EpisodeData DescribeEpisode(const Call& call, int64_t id);
N7::Data::StageData DescribeStage(const Call& call, int64_t id);

}  // namespace server
