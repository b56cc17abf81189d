#pragma once

#include "data/master/QuestTables.h"

// Stages are linked by what opens them: these find the way from one to the next.
namespace N7::Story {

using StageRow = Data::Row<Data::AbstractMasterStageData>;

// What is absent fits every stage.
struct StageFilter {
    std::optional<int64_t> episodeId;
    std::optional<int> difficulty;
    std::optional<int64_t> chapterId;
    bool crawl = false;  // goes on through the stages that don't fit
};

// The nearest stages after `questLink` that fit, in the order of the links.
std::vector<StageRow> FindNextQuestInLink(const Data::AbstractMasterStageData& questLink,
                                          const StageFilter& filter);
StageRow FindNextQuestInLinkFirstOrDefault(const Data::AbstractMasterStageData& questLink,
                                           const StageFilter& filter);

// The stages of an episode at one difficulty, from the first to the last.
std::vector<StageRow> LineOf(const Data::AbstractMasterEpisodeData& episode, int difficulty);

// 0 for a stage without a battle.
int PossibleStars(const Data::AbstractMasterStageData& stage);

}  // namespace N7::Story
