/*
 * Carries the player's progress on three levels: chapters, the episodes of a chapter and the
 * stages of an episode. Each level needs ids from the one above, so the calls go from the top
 * down. Events have calls of their own but bring the same data types, so both kinds can be kept in
 * one tree.
 */
#pragma once

#include "data/api/BaseEntity.h"
#include "data/player/StoryData.h"

// How far the player has come in the story and in events. StoryDataAPI asks for these and keeps the answers.

namespace N7::Entities {

struct ChapterEntity : BaseEntity<ChapterEntity> {
    engine::OrderedMap<std::string, Data::ChapterData> chapters;
    RECORD(ChapterEntity, chapters)
};

struct EpisodeEntity : BaseEntity<EpisodeEntity> {
    struct Request {
        int64_t episode_chapter_id = 0;
        RECORD(Request, episode_chapter_id)
    };
    engine::OrderedMap<std::string, Data::EpisodeData> episodes;
    RECORD(EpisodeEntity, episodes)
};

struct StageEntity : BaseEntity<StageEntity> {
    struct Request {
        int64_t episode_chapter_id = 0, stage_episode_id = 0;
        RECORD(Request, episode_chapter_id, stage_episode_id)
    };
    engine::OrderedMap<std::string, Data::StageData> stages;
    RECORD(StageEntity, stages)
};

struct EventChapterEntity : BaseEntity<EventChapterEntity> {
    engine::OrderedMap<std::string, Data::ChapterData> chapters;
    RECORD(EventChapterEntity, chapters)
};

struct EventEpisodeEntity : BaseEntity<EventEpisodeEntity> {
    struct Request {
        // The name says stage, but StoryDataAPI fills in the chapter's id.
        int64_t chapter_stage_id = 0;  // the chapter
        RECORD(Request, chapter_stage_id)
    };
    engine::OrderedMap<std::string, Data::EpisodeData> episodes;
    RECORD(EventEpisodeEntity, episodes)
};

struct EventStageEntity : BaseEntity<EventStageEntity> {
    struct Request {
        // StoryDataAPI fills these by position, chapter first, so their order must stay: chapter 5
        // with episode 12 is {5, 12}.
        int64_t chapter_stage_id = 0, quest_chapter_id = 0;  // the chapter and the episode
        RECORD(Request, chapter_stage_id, quest_chapter_id)
    };
    engine::OrderedMap<std::string, Data::StageData> stages;
    RECORD(EventStageEntity, stages)
};

}  // namespace N7::Entities
