/*
 * Fills the cached tree of chapters, episodes and stages from the server, for the story and for
 * events alike. Each refresh gathers its calls in a Refresh, merges every reply into the tree as
 * it comes, and goes on once all calls have ended. Episodes can only be asked for under chapters
 * already in the tree, and stages only under episodes. A change of day, or the server's word that
 * the story has moved on, empties the whole tree.
 */
#include "data/api/StoryDataAPI.h"

#include "app/text/TextIds.h"
#include "app/time/DateTime.h"
#include "data/api/APICallBack.h"
#include "data/api/Story.h"
#include "data/master/QuestTables.h"
#include "data/player/DataStore.h"
#include "engine/base/Log.h"
#include "engine/scene/World.h"

namespace N7::Data {
namespace {

using namespace Entities;
using ErrorInfo = APIClient::ErrorInfo;
using Utils::TextData;

constexpr const char* StoryHasMovedOn = "A1321";
constexpr const char* StoryScene = "Assets/App/Scenes/Story/StoryScene.scene";

// No day is -1, so the first check always finds a new day.
engine::Global<int> lastDay([] { return -1; });

// The calls of one refresh.
class Refresh {
public:
    // Told hands each kind of error to StoryDataErrorCallback; Silent drops them. Either way an
    // error keeps the success callback from running.
    enum class Failures { Told, Silent };
    explicit Refresh(Failures failures = Failures::Told) : failures(failures) {}

    // `merge` takes the reply before the refresh ends.
    template <class Entity, class Merge>
    void Ask(const EntityRequest& request, Merge merge) {
        APIClient::Timeout late;  // without one, the player may try again
        if (failures == Failures::Silent)
            late = [](const APIClient::Retry&) {};
        const auto results = Entity::ProcessAPIRx(
            request, APIType::GET,
            [errors = errors](const ErrorInfo& error) {
                // One error for each code: if three calls fail alike, the player is told once. The
                // map is shared with the handlers because the Refresh itself is gone before the
                // replies come.
                if (!errors->contains(error.errorCode))
                    (*errors)[error.errorCode] = error;
            },
            std::move(late));
        // Must stay ahead of the subscription in Then, so that the merge is done when the callback
        // looks at the tree.
        results.Subscribe(nullptr, [merge](const auto& reply) { merge(*reply.result); });
        // Replies of different types become the same empty value, so that one list can hold all
        // calls.
        calls.push_back(results.Map([] { return engine::Unit(); }));
    }
    // Call it once, after the last Ask: calls added later are not waited for. If one of several
    // fails, `failed` runs, but what the others brought stays in the tree.
    void Then(const StoryDataAPI::Callback& callback, const StoryDataAPI::Callback& failed) {
        engine::WhenAll(calls).Subscribe(nullptr, [errors = errors, failures = failures, callback, failed] {
            if (failures == Failures::Told)
                for (const auto& [code, error] : *errors)
                    StoryDataAPI::StoryDataErrorCallback(error);
            // Comes after the errors were told, so the tree may be empty by the time `failed`
            // runs. Either callback may be missing.
            if (const auto& next = errors->empty() ? callback : failed)
                next();
        });
    }

private:
    Failures failures;
    std::shared_ptr<engine::OrderedMap<std::string, ErrorInfo>> errors =
        std::make_shared<engine::OrderedMap<std::string, ErrorInfo>>();
    std::vector<engine::Stream<>> calls;
};

// Nodes that are there keep what hangs below them.
template <class Node, class Record>
void MergeInto(engine::OrderedMap<int64_t, engine::Shared<Node>>& nodes,
               const engine::OrderedMap<std::string, Record>& reply, bool isEvent) {
    for (const auto& [key, record] : reply) {
        // The key is the record's master_id, not the reply's own key nor the id that requests use.
        // A record with id 70 and master_id 3 lands at 3.
        auto& node = nodes[record.master_id];
        if (!node)
            node = engine::MakeShared<Node>();
        // Replaces the whole record, the flag included, so the flag has to be set afterwards.
        // Nodes that the reply doesn't mention stay.
        node->Data = record;
        node->Data.clientEventFlag = isEvent;
    }
}

// The server may know chapters that the tables lack.
bool IsEvent(const ChapterData& chapter) {
    // The table decides if it has the chapter; otherwise the flag tells which call brought it.
    const auto master = chapter.MasterData();
    return master ? master->is_event : chapter.clientEventFlag;
}

// --- The calls of each level

void AskForChapters(Refresh& refresh) {
    // Both replies go into the same map, and the last argument keeps the two kinds apart.
    refresh.Ask<ChapterEntity>({}, [](const ChapterEntity& reply) {
        MergeInto(DataStore::StoryData().Chapters, reply.chapters, false);
    });
    refresh.Ask<EventChapterEntity>({}, [](const EventChapterEntity& reply) {
        MergeInto(DataStore::StoryData().Chapters, reply.chapters, true);
    });
}

void AskForEpisodes(Refresh& refresh, const engine::Shared<ChapterNode>& node) {
    // Requests take this id, not the key in the tree. The handlers hold the node itself, so a
    // reply that comes after ClearAll still has somewhere to go, though no longer in the tree.
    const int64_t id = node->Data.id;
    if (IsEvent(node->Data))
        refresh.Ask<EventEpisodeEntity>(
            EventEpisodeEntity::Request{id},
            [node](const EventEpisodeEntity& reply) { MergeInto(node->Episodes, reply.episodes, true); });
    else
        refresh.Ask<EpisodeEntity>(EpisodeEntity::Request{id}, [node](const EpisodeEntity& reply) {
            MergeInto(node->Episodes, reply.episodes, false);
        });
}

void AskForStages(Refresh& refresh, const ChapterData& chapter, const engine::Shared<EpisodeNode>& node) {
    const int64_t id = node->Data.id;
    // Asks the chapter, not the episode, since only chapters have a table row to decide by.
    if (IsEvent(chapter))
        refresh.Ask<EventStageEntity>(
            EventStageEntity::Request{chapter.id, id},
            [node](const EventStageEntity& reply) { MergeInto(node->Stages, reply.stages, true); });
    else
        refresh.Ask<StageEntity>(StageEntity::Request{chapter.id, id}, [node](const StageEntity& reply) {
            MergeInto(node->Stages, reply.stages, false);
        });
}

}  // namespace

bool StoryDataAPI::CheckIfNextDay() {
    // The day is only compared here and set once chapters have been read. Until then each call
    // returns true and empties the tree again.
    if (DateTime::Now().Day() == *lastDay)
        return false;
    engine::LogDebug("<color=red>newday</color>");
    DataStore::StoryData().ClearAll();
    return true;
}

// The day is noted only on success, so after a failure the next check still finds a new one.
void StoryDataAPI::RefreshChapters(Callback callback, Callback failed) {
    Refresh refresh;
    AskForChapters(refresh);
    refresh.Then(
        [callback = std::move(callback)] {
            *lastDay = DateTime::Now().Day();
            if (callback)
                callback();
        },
        failed);
}

void StoryDataAPI::RefreshEpisodes(Callback callback, std::optional<int64_t> chapterIdToRefresh,
                                   bool forceRefreshAll, bool refresh, Callback failed) {
    Refresh calls;
    for (const auto& [masterId, node] : DataStore::StoryData().Chapters) {
        // Without force, only the named chapter is asked for, and only if it has no episodes yet
        // or `refresh` is set. No chapter named means no call.
        if (forceRefreshAll || (chapterIdToRefresh == node->Data.id && (refresh || node->Episodes.empty())))
            AskForEpisodes(calls, node);
    }
    calls.Then(callback, failed);
}

void StoryDataAPI::RefreshStage(Callback callback, const engine::Shared<ChapterNode>& chapterNode,
                                std::optional<int64_t> questChapterIdToRefresh, bool forceRefreshAll,
                                Callback failed) {
    Refresh calls;
    for (const auto& [masterId, node] : chapterNode->Episodes)
        if (node->Stages.empty() || forceRefreshAll || questChapterIdToRefresh == node->Data.id)
            AskForStages(calls, chapterNode->Data, node);
    calls.Then(callback, failed);
}

// Reads the three levels one after the other, each step starting the next only if it had no error.
// So `callback` never runs after a failure. The chapter is named by its master id, the key of the
// tree.
void StoryDataAPI::RefreshQuietly(int64_t chapterId, Callback callback) {
    // Looks the chapter up anew at each step, because the tree may have been emptied while a call
    // was under way.
    const auto find = [chapterId] {
        const auto& chapters = DataStore::StoryData().Chapters;
        const auto found = chapters.find(chapterId);
        return found == chapters.end() ? engine::Shared<ChapterNode>() : found->second;
    };
    // The steps copy what they need, as they run long after this method has returned.
    const auto readStages = [=] {
        Refresh calls(Refresh::Failures::Silent);
        if (const auto chapter = find())
            for (const auto& [masterId, node] : chapter->Episodes)
                AskForStages(calls, chapter->Data, node);
        calls.Then(callback, {});
    };
    const auto readEpisodes = [=] {
        *lastDay = DateTime::Now().Day();
        Refresh calls(Refresh::Failures::Silent);
        if (const auto chapter = find())
            AskForEpisodes(calls, chapter);
        calls.Then(readStages, {});
    };
    Refresh calls(Refresh::Failures::Silent);
    AskForChapters(calls);
    calls.Then(readEpisodes, {});
}

void StoryDataAPI::StoryDataErrorCallback(const ErrorInfo& error) {
    // Everything else goes the usual way of errors and leaves the tree alone.
    if (error.errorCode != StoryHasMovedOn) {
        Utils::APICallBack::Error(error);
        return;
    }
    if (DataStore::StoryData().Empty())
        return;  // it starts again already
    // Has to come before the dialog and the scene: a second such error then finds the tree empty
    // and stops above, instead of restarting the scene twice.
    DataStore::StoryData().ClearAll();
    const auto& screens = Utils::ScreenServices::Current();
    screens.showDialog({.layout = "Layouts/Prefabs/Modal/GenericMsgBoxOk",
                        .title = TextData::Get(TextData::IDs::Confirm).text,
                        .label = Utils::APICallBack::GetErrorMessage(error),
                        .ok = TextData::IDs::Ok,
                        .urgent = false});
    screens.replaceScene(StoryScene);
}

}  // namespace N7::Data
