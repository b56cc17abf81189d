/*
 * Follows the links from stage to stage to find successors that fit a filter, and strings them
 * together into the line of an episode at one difficulty.
 */
#include "features/quests/map/StageLinks.h"

namespace N7::Story {
namespace {

constexpr size_t LongestLine = 99;

bool Fits(const Data::AbstractMasterStageData& stage, const StageFilter& filter) {
    // A field left empty is compared with the stage's own value and so fits any stage.
    return filter.episodeId.value_or(stage.episode_id) == stage.episode_id &&
           filter.chapterId.value_or(stage.chapter_id) == stage.chapter_id &&
           filter.difficulty.value_or(stage.difficulty) == stage.difficulty;
}

}  // namespace

std::vector<StageRow> FindNextQuestInLink(const Data::AbstractMasterStageData& questLink,
                                          const StageFilter& filter) {
    std::vector<StageRow> found;
    for (const StageRow& next : questLink.NextQuest()) {
        if (next && Fits(*next, filter))
            found.push_back(next);
        else if (next && filter.crawl)
            std::ranges::copy(FindNextQuestInLink(*next, filter), std::back_inserter(found));
    }
    return found;
}

StageRow FindNextQuestInLinkFirstOrDefault(const Data::AbstractMasterStageData& questLink,
                                           const StageFilter& filter) {
    const auto found = FindNextQuestInLink(questLink, filter);
    return found.empty() ? nullptr : found.front();
}

std::vector<StageRow> LineOf(const Data::AbstractMasterEpisodeData& episode, int difficulty) {
    StageRow stage = episode.Header();
    // With a header of difficulty 0 and 1 wanted, crawling passes over the stages between.
    if (stage && stage->difficulty != difficulty)
        stage = FindNextQuestInLinkFirstOrDefault(*stage, {episode.id, difficulty, {}, true});
    std::vector<StageRow> line;
    // The limit ends the line even if the links run in a circle.
    while (stage && line.size() < LongestLine) {
        line.push_back(stage);
        stage = FindNextQuestInLinkFirstOrDefault(*stage, {episode.id, difficulty});
    }
    return line;
}

int PossibleStars(const Data::AbstractMasterStageData& stage) {
    // OnPressStage takes 0 as the sign for a stage without battle.
    return stage.QuestType() == StoryConstants::StoryType::Daily ? 0 : 3;
}

}  // namespace N7::Story
