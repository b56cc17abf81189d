/*
 * Holds the normal and the daily missions, and what comes back when one of them is reported. Both
 * lists are built from the same types, and both update entities inherit UpdateEntityData with its
 * Request, rewards and check, so a change there reaches both kinds. Two measures run side by side:
 * MissionData has the progress within one mission, ArchivementData the number of missions done,
 * whose milestones bring rewards and an animation of their own.
 */
#pragma once

#include "data/api/BaseEntity.h"
#include "data/master/MasterEnumerations.h"

namespace N7::Mission {

// Starts at 1, so a zeroed value is neither of the two.
enum class MissionCategory : int32_t { Normal = 1, Daily = 2 };

struct MissionReward {
    Data::ItemCategory item_category = Data::ItemCategory::None;
    int64_t item_master_id = 0;
    int32_t quantity = 0;
    RECORD(MissionReward, item_category, item_master_id, quantity)
};
using RewardData = MissionReward;

struct MissionData {
    int64_t id = 0;
    // reward is text, while the things themselves are in rewards.
    std::string title, reward;
    int32_t rank = 0;
    std::string transition_screen_kind;  // where it is played
    // Completed tests for equality: 5 of 5 is complete, 4 of 5 and 6 of 5 are not. The defaults, 0
    // of 0, count as complete too.
    int32_t progress = 0, max_progress = 0;
    // Apart from Completed, as a mission can be complete and still wait to be reported.
    bool reported = false;
    std::vector<RewardData> rewards;
    RECORD(MissionData, id, title, reward, rank, transition_screen_kind, progress, max_progress, reported,
           rewards)

    bool Completed() const { return progress == max_progress; }
};
using Missions = engine::OrderedMap<std::string, MissionData>;

// How many missions were reported, on a bar with milestones.
struct ArchivementData {
    int32_t achievement_count = 0, min_progress = 0, max_progress = 0;
    std::vector<int32_t> target_achievement_counts;
    RECORD(ArchivementData, achievement_count, min_progress, max_progress, target_achievement_counts)
};

// Who cooks for whom at a milestone.
struct Animation {
    int64_t target_character_master_id = 0, making_character_master_id = 0;
    std::string target_voice_id;
    RECORD(Animation, target_character_master_id, making_character_master_id, target_voice_id)
};

// What a report of either kind has brought.
struct UpdateEntityData {
    struct Request {
        int64_t mission_id = 0;
        RECORD(Request, mission_id)
    };
    int64_t mission_id = 0;
    std::string reward_message;
    std::vector<MissionReward> mission_rewards, achievement_count_rewards;
    Animation achievement_count_animation;
    RECORD(UpdateEntityData, mission_id, reward_message, mission_rewards, achievement_count_rewards,
           achievement_count_animation)

    void OnReceived() const {
        // Either a message or a mission reward is enough. Rewards in achievement_count_rewards
        // alone do not save the reply.
        if (reward_message.empty() && mission_rewards.empty())
            throw engine::DataError("the reply has no reward");
    }
};

struct MissionListEntity : Entities::BaseEntity<MissionListEntity> {
    bool beginner_complete = false;
    ArchivementData achievement_count_reward;
    Missions missions;
    RECORD(MissionListEntity, beginner_complete, achievement_count_reward, missions)
};

struct DailyMissionListEntity : Entities::BaseEntity<DailyMissionListEntity> {
    ArchivementData achievement_count_reward;
    Missions missions;
    RECORD(DailyMissionListEntity, achievement_count_reward, missions)
};

// The fields and the check come from the first base. The type is still one of its own, so that
// normal and daily reports each have their own BaseEntity.
struct MissionUpdateEntity : UpdateEntityData, Entities::BaseEntity<MissionUpdateEntity> {
    MEMBERS(MissionUpdateEntity, UpdateEntityData)
};

struct DailyMissionUpdateEntity : UpdateEntityData, Entities::BaseEntity<DailyMissionUpdateEntity> {
    MEMBERS(DailyMissionUpdateEntity, UpdateEntityData)
};

// Whether the scenario that goes with a mission has been watched. No screen sends it.
struct MissionADVUpdateEntity : Entities::BaseEntity<MissionADVUpdateEntity> {
    struct Request {
        int64_t mission_adventure_id = 0;
        RECORD(Request, mission_adventure_id)
    };
    struct MissionAdventure {
        int64_t id = 0;
        bool watched = false;
        RECORD(MissionAdventure, id, watched)
    };
    MissionAdventure mission_adventure;
    RECORD(MissionADVUpdateEntity, mission_adventure)
};

}  // namespace N7::Mission
