#pragma once

#include "data/master/BaseMasterData.h"
#include "data/master/StoryConstants.h"
#include "engine/base/Math.h"

// The story is a tree of chapters, episodes and stages, and a second, equal tree holds the events. An event
// row calls the references to its own tree `special_...` in data; in code both trees use the same members.

namespace N7::Data {

struct AbstractMasterStageData;

enum class StoryEventType : int32_t {
    MainScenario,
    DailyDungeon,
    DropEvent,
    RaidEvent,
    CollectEvent,
    CartoonEvent,
    ScenarioEvent,
};
ENUM_NAMES(StoryEventType, MainScenario, DailyDungeon, DropEvent, RaidEvent, CollectEvent, CartoonEvent,
           ScenarioEvent)

struct MasterChapterData : BaseMasterData {
    int32_t image_id = 0;
    std::optional<std::string> name;
    bool is_event = false;
    int32_t event_type = 0;
    std::optional<std::string> event_url;
    int32_t banner_id = 0;
    std::optional<int64_t> layout_id;
    std::optional<std::string> episode_navi_id, episode_dialog_id;
    int32_t priority = 0, special_event = 0;

    // The episode whose clearing opens this chapter, and whether the chapter is hidden until then.
    std::optional<int64_t> finish_episode_id() const;
    bool chapter_hide() const;
    StoryEventType EventType() const { return static_cast<StoryEventType>(event_type % 1000); }
    bool IsCollabEvent() const { return event_type >= 1000 && event_type < 2000; }
    virtual bool InEventTree() const { return false; }

    MEMBERS(MasterChapterData, BaseMasterData, image_id, name, is_event, event_type, event_url, banner_id,
            layout_id, episode_navi_id, episode_dialog_id, priority, special_event)
};

struct MasterEventChapterData : MasterChapterData {
    bool InEventTree() const override { return true; }
    MEMBERS(MasterEventChapterData, MasterChapterData)
};

// The row with a chapter's own id says which episode opens the chapter.
struct ChapterRelaseCondition : BaseMasterData {
    std::optional<int64_t> chapter_id, finish_episode_id;
    bool chapter_hide = false;

    MEMBERS(ChapterRelaseCondition, BaseMasterData, chapter_id, finish_episode_id, chapter_hide)
};

// An episode: a map of stages.
struct AbstractMasterEpisodeData : BaseMasterData {
    std::optional<int64_t> chapter_id, start_stage_id;
    std::optional<std::string> name;
    int64_t background_id = 0;
    int32_t number = 0, episode_navi_id = 0;
    std::optional<std::string> navi_message;
    int32_t element = 0;
    std::optional<std::string> googleplay_achievement_id;

    // The first stage of the episode; empty when there is none.
    Row<AbstractMasterStageData> Header() const;
    virtual bool InEventTree() const = 0;

    MEMBERS(AbstractMasterEpisodeData, BaseMasterData, name, background_id, number, episode_navi_id,
            navi_message, element, start_stage_id, googleplay_achievement_id)
};

struct MasterEpisodeData : AbstractMasterEpisodeData {
    bool InEventTree() const override { return false; }
    MEMBERS(MasterEpisodeData, AbstractMasterEpisodeData, chapter_id)
};

struct MasterEventEpisodeData : AbstractMasterEpisodeData {
    bool InEventTree() const override { return true; }
    MEMBERS(MasterEventEpisodeData, AbstractMasterEpisodeData, called(special_chapter_id, chapter_id),
            called(start_special_stage_id, start_stage_id), alias(chapter_id, chapter_id),
            alias(start_stage_id, start_stage_id))
};

// Clearing `finish_episode_id` opens `episode_id`, inside the window if there is one (both ends in universal
// time).
struct AbstractEpisodeReleaseMasterData : BaseMasterData {
    std::optional<int64_t> episode_id, finish_episode_id;
    std::optional<std::string> start_at, end_at;

    MEMBERS(AbstractEpisodeReleaseMasterData, BaseMasterData, start_at, end_at)
};

struct EpisodeReleaseMasterData : AbstractEpisodeReleaseMasterData {
    MEMBERS(EpisodeReleaseMasterData, AbstractEpisodeReleaseMasterData, episode_id, finish_episode_id)
};

struct EventEpisodeReleaseMasterData : AbstractEpisodeReleaseMasterData {
    EventEpisodeReleaseMasterData() { episode_id = finish_episode_id = 0; }  // never absent in the event tree

    MEMBERS(EventEpisodeReleaseMasterData, AbstractEpisodeReleaseMasterData,
            called(special_episode_id, episode_id), called(finish_special_episode_id, finish_episode_id),
            alias(episode_id, episode_id), alias(finish_episode_id, finish_episode_id))
};

// What clearing every score goal of an episode at one difficulty brings.
struct AbstractEpisodeDifficulties : BaseMasterData {
    int64_t episode_id = 0;
    int32_t difficulty = 0;
    int32_t score_completed_reward_1_quantity = 0;
    int64_t score_completed_reward_1_content_id = 0;
    int32_t score_completed_reward_1_item_category_id = 0;
    int32_t score_completed_reward_2_quantity = 0;
    int64_t score_completed_reward_2_content_id = 0;
    int32_t score_completed_reward_2_item_category_id = 0;
    int32_t score_completed_reward_3_quantity = 0;
    int64_t score_completed_reward_3_content_id = 0;
    int32_t score_completed_reward_3_item_category_id = 0;

    MEMBERS(AbstractEpisodeDifficulties, BaseMasterData, difficulty, score_completed_reward_1_quantity,
            score_completed_reward_1_content_id, score_completed_reward_1_item_category_id,
            score_completed_reward_2_quantity, score_completed_reward_2_content_id,
            score_completed_reward_2_item_category_id, score_completed_reward_3_quantity,
            score_completed_reward_3_content_id, score_completed_reward_3_item_category_id)
};

struct EpisodeDifficulties : AbstractEpisodeDifficulties {
    MEMBERS(EpisodeDifficulties, AbstractEpisodeDifficulties, episode_id)
};

struct EventEpisodeDifficulties : AbstractEpisodeDifficulties {
    MEMBERS(EventEpisodeDifficulties, AbstractEpisodeDifficulties, called(special_episode_id, episode_id),
            alias(episode_id, episode_id))
};

// A stage. Its release row names the stage whose clearing opens it: an episode is the chain, or tree, of
// these.
struct AbstractMasterStageData : BaseMasterData {
    int64_t episode_id = 0, chapter_id = 0;
    int64_t number = 0;
    std::optional<std::string> position;
    int32_t kind = 0, difficulty = 0, stamina_usage = 0;
    float exchange_point_rate = 0;
    int64_t battle_limit_table_id = 0;
    int32_t auto_clear = 0;
    std::optional<std::string> title, difficulty_rating;
    int64_t score_reward_1_content_id = 0;
    int32_t score_reward_1_item_category_id = 0, score_reward_1_quantity = 0;
    int64_t score_reward_2_content_id = 0;
    int32_t score_reward_2_item_category_id = 0, score_reward_2_quantity = 0;
    int64_t score_reward_3_content_id = 0;
    int32_t score_reward_3_item_category_id = 0, score_reward_3_quantity = 0;
    int64_t finished_reward_1_content_id = 0;
    int32_t finished_reward_1_item_category_id = 0, finished_reward_1_quantity = 0;
    int64_t finished_reward_2_content_id = 0;
    int32_t finished_reward_2_item_category_id = 0, finished_reward_2_quantity = 0;
    int64_t finished_reward_3_content_id = 0;
    int32_t finished_reward_3_item_category_id = 0, finished_reward_3_quantity = 0;
    int32_t element_1 = 0;
    int32_t element_2 = 0;
    int32_t element_3 = 0;
    std::optional<std::string> battle_background;
    std::optional<std::string> battle_bgm_normal, battle_bgm_chance, battle_bgm_pinch, battle_bgm_boss;
    std::optional<std::string> scenario_id_a, scenario_id_b;

    bool AutoClear() const { return auto_clear != 0; }
    StoryConstants::StoryType QuestType() const { return static_cast<StoryConstants::StoryType>(kind); }
    // The place of the stage's icon on the episode map.
    engine::Vec2 Position() const;

    // The stage whose clearing opens this one; 0 for none.
    int64_t FinishStageId() const;
    Row<AbstractMasterStageData> PrevQuest() const;
    // The stages that clearing this one opens.
    Rows<AbstractMasterStageData> NextQuest() const;
    // The first stage of the episode on the way back from here.
    Row<AbstractMasterStageData> GetHeader(int64_t episodeId) const;
    virtual bool InEventTree() const = 0;

    MEMBERS(AbstractMasterStageData, BaseMasterData, number, position, kind, difficulty, stamina_usage,
            exchange_point_rate, battle_limit_table_id, auto_clear, computed(AutoClear), title,
            difficulty_rating, score_reward_1_content_id, score_reward_1_item_category_id,
            score_reward_1_quantity, score_reward_2_content_id, score_reward_2_item_category_id,
            score_reward_2_quantity, score_reward_3_content_id, score_reward_3_item_category_id,
            score_reward_3_quantity, finished_reward_1_content_id, finished_reward_1_item_category_id,
            finished_reward_1_quantity, finished_reward_2_content_id, finished_reward_2_item_category_id,
            finished_reward_2_quantity, finished_reward_3_content_id, finished_reward_3_item_category_id,
            finished_reward_3_quantity, element_1, element_2, element_3, battle_background, battle_bgm_normal,
            battle_bgm_chance, battle_bgm_pinch, battle_bgm_boss, scenario_id_a, scenario_id_b,
            computed(QuestType))
};

struct MasterStageData : AbstractMasterStageData {
    bool InEventTree() const override { return false; }
    MEMBERS(MasterStageData, AbstractMasterStageData, episode_id, chapter_id)
};

struct MasterEventStageData : AbstractMasterStageData {
    bool InEventTree() const override { return true; }
    MEMBERS(MasterEventStageData, AbstractMasterStageData, called(special_episode_id, episode_id),
            called(special_chapter_id, chapter_id), alias(episode_id, episode_id),
            alias(chapter_id, chapter_id))
};

// The row with a stage's own id says which stage opens it.
struct AbstractQuestReleaseMasterData : BaseMasterData {
    int64_t stage_id = 0, finish_stage_id = 0;

    MEMBERS(AbstractQuestReleaseMasterData, BaseMasterData)
};

struct QuestReleaseMasterData : AbstractQuestReleaseMasterData {
    MEMBERS(QuestReleaseMasterData, AbstractQuestReleaseMasterData, stage_id, finish_stage_id)
};

struct EventQuestReleaseMasterData : AbstractQuestReleaseMasterData {
    MEMBERS(EventQuestReleaseMasterData, AbstractQuestReleaseMasterData, called(special_stage_id, stage_id),
            called(finish_special_stage_id, finish_stage_id), alias(stage_id, stage_id),
            alias(finish_stage_id, finish_stage_id))
};

// Seconds within which the stage must be won for its speed goal.
struct MasterStageBattleData : BaseMasterData {
    int64_t stage_id = 0, score_speed_expedition_second = 0;

    MEMBERS(MasterStageBattleData, BaseMasterData, stage_id, score_speed_expedition_second)
};

struct MasterEventStageBattleData : BaseMasterData {
    int64_t special_stage_id = 0, score_speed_expedition_second = 0;

    MEMBERS(MasterEventStageBattleData, BaseMasterData, special_stage_id, score_speed_expedition_second)
};

// Which characters may enter a stage.
struct MasterBattleLimitEntries : BaseMasterData {
    std::optional<std::string> enable_id;

    // Character ids; nothing when the row names none.
    std::optional<std::vector<int32_t>> GetEnableId() const;

    MEMBERS(MasterBattleLimitEntries, BaseMasterData, enable_id)
};

}  // namespace N7::Data
