#pragma once

#include "data/master/BaseMasterData.h"

// How far the player has come: a tree of chapters, episodes and stages, both of the story and of events. Each
// record names its master row; `clientEventFlag` tells in which of the two trees that row stands.

namespace N7::Data {

struct AbstractMasterEpisodeData;
struct AbstractMasterStageData;
struct MasterChapterData;

struct ChapterData {
    int64_t id = 0, master_id = 0;
    bool new_released = false, completed = false;
    int32_t kind = 0;
    int64_t start_at = 0, end_at = 0;  // Unix seconds; 0 for none
    int64_t stack_point = 0;           // points gathered in this event
    bool clientEventFlag = false;

    int64_t ID() const { return id; }
    Row<MasterChapterData> MasterData() const;
    // An event that shows the map of another chapter.
    bool isPlayback() const;
    RECORD(ChapterData, id, master_id, new_released, completed, kind, start_at, end_at, stack_point,
           hidden(clientEventFlag))
};

struct EpisodeData {
    int64_t id = 0, master_id = 0;
    bool finish = false;
    std::string detail_url;  // a web page; may be empty
    bool clientEventFlag = false;

    int64_t ID() const { return id; }
    Row<AbstractMasterEpisodeData> MasterData() const;
    RECORD(EpisodeData, id, master_id, finish, detail_url, hidden(clientEventFlag))
};

struct StageData {
    int64_t id = 0, master_id = 0;
    bool finish = false, locked = false;
    int32_t score_finished_count = 0;  // stars, up to 3
    float campaign_exchange_point_rate = 0, campaign_stamina_rate = 0;
    int64_t end_at_stamina_campaign = 0;  // Unix seconds; 0 for none
    int64_t stage_by_level_end_at = 0;    // the same for beginners
    bool play_auto_clear = false;
    bool no_friend = false;  // nobody may come along
    // Goals that were reached, each in whichever battle. Stars may be older than what is known of them.
    bool finished_score_speed = false, finished_score_no_injury = false;
    bool clientEventFlag = false;

    int64_t ID() const { return id; }
    Row<AbstractMasterStageData> MasterData() const;
    int StarCount() const { return score_finished_count; }
    bool HasMaxStartCount() const { return score_finished_count > 2; }
    bool ExchangePointCampaign() const { return campaign_exchange_point_rate > 1; }
    int ExchangePoint() const;
    bool CampaignStamina() const;
    int StaminaUsage() const;
    RECORD(StageData, id, master_id, finish, locked, score_finished_count, campaign_exchange_point_rate,
           campaign_stamina_rate, end_at_stamina_campaign, stage_by_level_end_at, play_auto_clear, no_friend,
           finished_score_speed, finished_score_no_injury, hidden(clientEventFlag))
};

// What a finished quest tells the screens after it.
struct StoryResultData {
    ChapterData chapter;
    EpisodeData episode;
    std::optional<StageData> stage;
    bool got_free_rare_gacha_right = false;
};

struct StageNode {
    StageData Data;
};
struct EpisodeNode {
    EpisodeData Data;
    engine::OrderedMap<int64_t, engine::Shared<StageNode>> Stages;  // by master id
};
struct ChapterNode {
    ChapterData Data;
    engine::OrderedMap<int64_t, engine::Shared<EpisodeNode>> Episodes;  // by master id
};

struct StoryData {
    engine::OrderedMap<int64_t, engine::Shared<ChapterNode>> Chapters;  // by master id

    bool Empty() const { return Chapters.empty(); }
    // The first one of that master id in any chapter.
    engine::Shared<EpisodeNode> FindEpisode(int64_t episodeId) const;
    engine::Shared<StageNode> FindStage(int64_t stageId) const;
    // Nodes that somebody still holds stay as they are.
    void ClearAll() { Chapters.clear(); }
};

}  // namespace N7::Data
