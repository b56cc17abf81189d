#pragma once

#include <array>

#include "engine/base/Members.h"

// What the game tells the server about a battle that was won.

namespace N7::Data {

struct CardLog {
    int64_t cardId = -1, cardMasterId = -1;
    int32_t maxDamage = 0, maxTakeDamage = 0, attack = 0;
    double cri = 0, speed = 0;
    RECORD(CardLog, cardId, cardMasterId, maxDamage, maxTakeDamage, attack, cri, speed)
};

struct PairLog {
    std::array<CardLog, 2> cardsLog;  // front and back
    int32_t rankUpCount = 0, skillId = -1, skillLv = -1, skillCount = 0, maxSkillDamage = 0;
    RECORD(PairLog, cardsLog, rankUpCount, skillId, skillLv, skillCount, maxSkillDamage)
};

// One entry for each place in the deck, also for empty ones.
struct BattleLog {
    double battleTime = 0, battleSpeed = 0;
    std::array<PairLog, 4> pairLog;
    RECORD(BattleLog, battleTime, battleSpeed, pairLog)
};

struct BattleResultCardData {
    int64_t id = 0;
    int32_t rank = 0;
    RECORD(BattleResultCardData, id, rank)
};

struct BattleResultData {
    std::vector<std::string> destroyed_wave_timeline_ids;  // each once
    bool finished_score_scenario = false, finished_score_speed = false, finished_score_no_injury = false;
    int64_t mvp_deck_card_id = 0;
    std::vector<BattleResultCardData> deck_cards;
    RECORD(BattleResultData, destroyed_wave_timeline_ids, finished_score_scenario, finished_score_speed,
           finished_score_no_injury, mvp_deck_card_id, deck_cards)
};

struct QuestTransactionData {
    int64_t id = 0;
    std::optional<int64_t> stage_id;
    int64_t using_deck_id = 0, supporting_deck_card_id = 0;
    bool no_friend = false;  // fought alone
    RECORD(QuestTransactionData, id, stage_id, using_deck_id, supporting_deck_card_id, no_friend)
};

}  // namespace N7::Data
