#pragma once

#include "data/player/BattleSetUp.h"
#include "data/player/QuestTransactionBattleInfo.h"

namespace Battle {

// What a won battle leaves for the screens after it. Ids of those who are not there are 0.
struct BattleVictory {
    // The most valuable card, and the card at its back.
    int64_t mvpMasterCardId = 0;
    int32_t mvpCharaId = 0, mvpPairCharaId = 0;
    int64_t mvpCharaImageId = 0, mvpPairCharaImageId = 0;
    int32_t secondCharaId = 0, thirdCharaId = 0;  // the player's own, by experience
    int32_t fourthCharaId = 0;                    // the friend or guest
    int64_t secondCharaImageId = 0, thirdCharaImageId = 0, fourthCharaImageId = 0;

    bool bonus_score_scenario = false, bonus_score_speed = false, bonus_score_no_injury = false;
    engine::OrderedMap<int64_t, int32_t> battleRankInfo;  // the level that each own deck card reached
    N7::Data::BattleDeck deck;

    engine::Shared<N7::Data::QuestTransactionBattleInfo> result;  // the server's answer
};

}  // namespace Battle
