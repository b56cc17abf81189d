#pragma once

#include "data/player/BattleLog.h"
#include "data/player/FriendData.h"

namespace N7::Data {

// A boss that still stands.
struct ContinueBossData {
    int32_t order_no = 0, change_status_count = 0, hp = 0;
    int32_t active_skill_id = 0, active_skill_level = 0;
    float active_skill_interval = 0;
    RECORD(ContinueBossData, order_no, change_status_count, hp, active_skill_id, active_skill_level,
           active_skill_interval)
};

struct ContinuePlayerData {
    int32_t pair_id = 0;  // -1 for an empty place
    int32_t level = 0, exp = 0;
    RECORD(ContinuePlayerData, pair_id, level, exp)
};

// A battle as it stood, from which it can go on after an interruption. It is kept in a file.
struct ContinueData {
    static constexpr const char* DATE_FORMAT = "yyyy/MM/dd HH:mm:ss";

    ContinueData();

    int32_t pop_value = 0;  // bosses that have come
    float pop_time = 0;
    float score_speed_expedition_second = 0;  // left on the clock
    std::string lost_boss_id;                 // the boss that got away
    float enemy_pop_time_counter = 0;
    int32_t next_event_pointer = 0;
    std::vector<ContinueBossData> continue_boss_data;
    std::vector<ContinuePlayerData> continue_player_data;
    std::vector<int32_t> destroy_boss;
    std::vector<std::string> destroyed_enemy_ids;
    bool noInjury = true;
    std::string save_date;
    bool clientStageEventFlg = false, clientEpisodeEventFlg = false;
    int64_t transactionId = 0, continueTransactionId = 0;
    int64_t chapter_id = 0, master_id = 0;
    int64_t supporterId = 0, deckId = 0;
    engine::Shared<FriendPropertyData> supporter;  // not in the file
    std::string user_id;
    std::string questStrHash;  // ties the file to the one with the quest
    int32_t state = 0;
    bool showScenario = false;
    BattleLog battleLog;

    void AddDestroyBoss(int32_t no) { destroy_boss.push_back(no); }
    void RemoveDestroyBoss(int32_t no);

    RECORD(ContinueData, pop_value, pop_time, score_speed_expedition_second, lost_boss_id,
           enemy_pop_time_counter, next_event_pointer, continue_boss_data, continue_player_data, destroy_boss,
           destroyed_enemy_ids, noInjury, save_date, clientStageEventFlg, clientEpisodeEventFlg,
           transactionId, continueTransactionId, chapter_id, master_id, supporterId, deckId, user_id,
           questStrHash, state, showScenario, battleLog)
};

}  // namespace N7::Data
