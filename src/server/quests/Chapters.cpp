#include "data/api/Story.h"
#include "data/master/MasterDataStore.h"
#include "server/battle/Sortie.h"
#include "server/quests/Advance.h"
#include "server/quests/Progress.h"

// The player is told of the chapters and episodes that are open to him, and of all their stages.

using namespace N7::Data;
using namespace N7::Entities;

namespace server {
namespace {

Refusal NotOpen() {
    return {400, "A1321", "このストーリーは現在公開されていません。"};
}

Row<MasterChapterData> OpenChapter(const Call& call) {
    const auto chapter = MasterDataStore::GetChapterData(call.Id(), true);
    if (!chapter || !IsOpen(call, *chapter))
        throw NotOpen();
    return chapter;
}

template <bool isEvent>
Reply GetChapters(Call& call) {
    ChapterEntity reply;
    for (const auto& chapter : MasterDataStore::GetAllChapterData(isEvent))
        if (IsRunning(call, *chapter))
            reply.chapters[std::to_string(chapter->id)] = DescribeChapter(call, chapter->id);
    return reply;
}

Reply GetEpisodes(Call& call) {
    EpisodeEntity reply;
    const auto chapter = OpenChapter(call);
    // Whoever comes to an event that has just ended hears of it when he asks for its stages.
    const bool hasEnded = !IsRunning(call, *chapter);
    for (const auto& episode : EpisodesOf(*chapter))
        if (hasEnded || IsOpen(call, *episode))
            reply.episodes[std::to_string(episode->id)] = DescribeEpisode(call, episode->id);
    return reply;
}

Reply GetStages(Call& call) {
    const auto episode = MasterDataStore::GetEpisodeData(call.Id(1), true);
    if (!episode || episode->chapter_id != OpenChapter(call)->id || !IsOpen(call, *episode))
        throw NotOpen();
    StageEntity reply;
    for (const auto& stage : StagesOf(episode->id))
        reply.stages[std::to_string(stage->id)] = DescribeStage(call, stage->id);
    return reply;
}

void TellProgress(Call& call, Sortie& sortie) {
    const auto now = ResultOn(call, sortie.choice.stage_id.value(), {});
    SetUp& setUp = sortie.encounter.setUp;
    setUp.chapter = now.chapter;
    setUp.episode = now.episode;
    setUp.stage = now.stage;
}
const OnSortie telling{TellProgress};

// --- Developers open a stage, and win it without fighting. Neither brings rewards.

Row<AbstractMasterStageData> SkippedStage(const Call& call) {
    const auto stage = MasterDataStore::GetStageData(call.Id(), true);
    if (!stage)
        throw Refusal(400, "A0120", "このステージには出撃できません。");
    return stage;
}

Reply StartSkipping(Call& call) {
    call.player->Part<Progress>().Reach(SkippedStage(call)->id);
    return BattlePrepareEntity{};
}

Reply FinishSkipping(Call& call) {
    const auto stage = SkippedStage(call);
    Progress& progress = call.player->Part<Progress>();
    progress.Reach(stage->id);
    progress.stars[stage->id] = Stages::HasBattle(stage->id) ? Progress::MostStars : 0;
    return BattleResultEntity{};
}

const Calls chapters{{"GET /my/chapters", GetChapters<false>},
                     {"GET /my/chapters/{id}/episodes", GetEpisodes},
                     {"GET /my/chapters/{id}/episodes/{id}/stages", GetStages},
                     {"GET /special/chapters", GetChapters<true>},
                     {"GET /special/chapters/{id}/episodes", GetEpisodes},
                     {"GET /special/chapters/{id}/episodes/{id}/stages", GetStages},
                     {"POST /level_design/quests/{id}/start", StartSkipping},
                     {"POST /level_design/quests/{id}/finish", FinishSkipping}};

}  // namespace
}  // namespace server
