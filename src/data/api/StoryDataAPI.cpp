#include "data/api/StoryDataAPI.h"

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

engine::Global<int> lastDay([] { return -1; });

// The calls of one refresh.
class Refresh {
public:
    // `merge` takes the reply before the refresh ends.
    template <class Entity, class Merge>
    void Ask(const EntityRequest& request, Merge merge) {
        const auto results =
            Entity::ProcessAPIRx(request, APIType::GET, [errors = errors](const ErrorInfo& error) {
                if (!errors->contains(error.errorCode))
                    (*errors)[error.errorCode] = error;
            });
        results.Subscribe(nullptr, [merge](const auto& reply) { merge(*reply.result); });
        calls.push_back(results.Map([] { return engine::Unit(); }));
    }
    void Then(const StoryDataAPI::Callback& callback, const StoryDataAPI::Callback& failed) {
        engine::WhenAll(calls).Subscribe(nullptr, [errors = errors, callback, failed] {
            for (const auto& [code, error] : *errors)
                StoryDataAPI::StoryDataErrorCallback(error);
            if (const auto& next = errors->empty() ? callback : failed)
                next();
        });
    }

private:
    std::shared_ptr<engine::OrderedMap<std::string, ErrorInfo>> errors =
        std::make_shared<engine::OrderedMap<std::string, ErrorInfo>>();
    std::vector<engine::Stream<>> calls;
};

// Nodes that are there keep what hangs below them.
template <class Node, class Record>
void MergeInto(engine::OrderedMap<int64_t, engine::Shared<Node>>& nodes,
               const engine::OrderedMap<std::string, Record>& reply, bool isEvent) {
    for (const auto& [key, record] : reply) {
        auto& node = nodes[record.master_id];
        if (!node)
            node = engine::MakeShared<Node>();
        node->Data = record;
        node->Data.clientEventFlag = isEvent;
    }
}

// The server may know chapters that the tables lack.
bool IsEvent(const ChapterData& chapter) {
    const auto master = chapter.MasterData();
    return master ? master->is_event : chapter.clientEventFlag;
}

}  // namespace

bool StoryDataAPI::CheckIfNextDay() {
    if (DateTime::Now().Day() == *lastDay)
        return false;
    engine::LogDebug("<color=red>newday</color>");
    DataStore::StoryData().ClearAll();
    return true;
}

void StoryDataAPI::RefreshChapters(Callback callback, Callback failed) {
    Refresh refresh;
    refresh.Ask<ChapterEntity>({}, [](const ChapterEntity& reply) {
        MergeInto(DataStore::StoryData().Chapters, reply.chapters, false);
    });
    refresh.Ask<EventChapterEntity>({}, [](const EventChapterEntity& reply) {
        MergeInto(DataStore::StoryData().Chapters, reply.chapters, true);
    });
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
        const int64_t id = node->Data.id;
        if (!forceRefreshAll && (chapterIdToRefresh != id || (!refresh && !node->Episodes.empty())))
            continue;
        if (IsEvent(node->Data))
            calls.Ask<EventEpisodeEntity>(EventEpisodeEntity::Request{id},
                                          [node = node](const EventEpisodeEntity& reply) {
                                              MergeInto(node->Episodes, reply.episodes, true);
                                          });
        else
            calls.Ask<EpisodeEntity>(EpisodeEntity::Request{id}, [node = node](const EpisodeEntity& reply) {
                MergeInto(node->Episodes, reply.episodes, false);
            });
    }
    calls.Then(callback, failed);
}

void StoryDataAPI::RefreshStage(Callback callback, const engine::Shared<ChapterNode>& chapterNode,
                                std::optional<int64_t> questChapterIdToRefresh, bool forceRefreshAll,
                                Callback failed) {
    Refresh calls;
    const int64_t chapter = chapterNode->Data.id;
    const bool isEvent = IsEvent(chapterNode->Data);
    for (const auto& [masterId, node] : chapterNode->Episodes) {
        const int64_t id = node->Data.id;
        if (!node->Stages.empty() && !forceRefreshAll && questChapterIdToRefresh != id)
            continue;
        if (isEvent)
            calls.Ask<EventStageEntity>(EventStageEntity::Request{chapter, id},
                                        [node = node](const EventStageEntity& reply) {
                                            MergeInto(node->Stages, reply.stages, true);
                                        });
        else
            calls.Ask<StageEntity>(
                StageEntity::Request{chapter, id},
                [node = node](const StageEntity& reply) { MergeInto(node->Stages, reply.stages, false); });
    }
    calls.Then(callback, failed);
}

void StoryDataAPI::StoryDataErrorCallback(const ErrorInfo& error) {
    if (error.errorCode != StoryHasMovedOn) {
        Utils::APICallBack::Error(error);
        return;
    }
    if (DataStore::StoryData().Empty())
        return;  // it starts again already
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
