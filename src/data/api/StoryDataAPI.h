#pragma once

#include "data/player/StoryData.h"
#include "network/APIClient.h"

namespace N7::Data {

// Fills the story tree of the DataStore, level by level: first the chapters, then the episodes of a chapter,
// then their stages. What is there already is brought up to date; nothing is taken away until the next day.
//
// The callback runs when all calls have succeeded. Otherwise each kind of error is reported to the player
// once, and `failed` runs in its place.
struct StoryDataAPI {
    using Callback = std::function<void()>;

    // Empties the tree when the day has changed since the chapters were read. To be asked before each
    // refresh.
    static bool CheckIfNextDay();

    static void RefreshChapters(Callback callback, Callback failed = {});
    // Of the chapter with that id (of the player's record), or of all. Without `refresh`, only when it has
    // none yet.
    static void RefreshEpisodes(Callback callback, std::optional<int64_t> chapterIdToRefresh,
                                bool forceRefreshAll, bool refresh, Callback failed = {});
    // Of all episodes that have none yet, of the one with that id, or of all.
    static void RefreshStage(Callback callback, const engine::Shared<ChapterNode>& chapterNode,
                             std::optional<int64_t> questChapterIdToRefresh, bool forceRefreshAll,
                             Callback failed = {});

    // All of this for one chapter, behind the player's back: nobody is told of a failure, which ends it.
    static void RefreshQuietly(int64_t chapterId, Callback callback = {});

    // When the server's story has moved on, the story map starts again.
    static void StoryDataErrorCallback(const pemmit::Network::APIClient::ErrorInfo& error);
};

}  // namespace N7::Data
