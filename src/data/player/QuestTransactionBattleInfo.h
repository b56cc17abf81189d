#pragma once

#include "data/player/FriendData.h"

// What the server tells after a won battle. Values come with those before the battle, so that screens can
// count them up.

namespace N7::Data {

enum class DropBoxType : int32_t { None, Silver, Gold, Tobble = 10 };
ENUM_NAMES(DropBoxType, None, Silver, Gold, Tobble)

struct BattleResultSupport {
    int64_t user_card_id = 0, master_id = 0;
    int32_t exp = 0, level = 0, before_exp = 0, before_level = 0;
    RECORD(BattleResultSupport, user_card_id, master_id, exp, level, before_exp, before_level)
};

struct BattleResultCard {
    int64_t id = 0;  // the place in the deck
    int64_t user_card_id = 0, master_id = 0;
    int32_t exp = 0, level = 0, before_exp = 0, before_level = 0;
    std::optional<BattleResultSupport> support;
    RECORD(BattleResultCard, id, user_card_id, master_id, exp, level, before_exp, before_level, support)
};

struct BattleResultDeck {
    int32_t id = 0;
    std::vector<BattleResultCard> cards;
    RECORD(BattleResultDeck, id, cards)
};

struct BattleResultFamiliar {
    std::string character_group;  // "3-5": two character ids, the smaller one first
    int32_t familiarity = 0, rank = 0, before_familiarity = 0, before_rank = 0;
    bool isUsed = false;  // a panel shows it already

    int32_t mainCharaId() const;
    int32_t subCharaId() const;
    RECORD(BattleResultFamiliar, character_group, familiarity, rank, before_familiarity, before_rank,
           hidden(isUsed))
};

struct BattleResultUser {
    int32_t exp = 0, level = 0, money = 0, friend_point = 0;
    int32_t before_exp = 0, before_level = 0, before_money = 0, before_friend_point = 0;
    int32_t t_point = -1, before_t_point = -1;  // -1: the player has no such balance
    RECORD(BattleResultUser, exp, level, money, friend_point, before_exp, before_level, before_money,
           before_friend_point, t_point, before_t_point)
};

struct BattleResultDropRewards {
    ItemCategory item_category{};
    int64_t item_master_id = 0;
    DropBoxType drop_box_type{};
    bool discarded = false;  // not shown
    int32_t quantity = 0;
    RECORD(BattleResultDropRewards, item_category, item_master_id, drop_box_type, discarded, quantity)
};

struct BattleResultScoreRewards : BattleResultDropRewards {
    int32_t score_number = 0;  // the goal that earned it
    MEMBERS(BattleResultScoreRewards, BattleResultDropRewards, score_number)
};

struct BattleResultSuppoter : FriendPropertyData {
    bool requestable = false;  // may be asked to become a friend
    MEMBERS(BattleResultSuppoter, FriendPropertyData, requestable)
};

struct QuestTransactionBattleInfo {
    std::optional<BattleResultDeck> deck;
    std::vector<BattleResultFamiliar> familiarities;
    std::optional<BattleResultUser> user;
    std::vector<BattleResultDropRewards> drop_rewards;
    std::vector<BattleResultDropRewards> base_drop_rewards;  // the same without the bonus of an event
    std::vector<BattleResultScoreRewards> score_rewards;
    std::vector<BattleResultSuppoter> supporters;
    bool got_free_rare_gacha_right = false;

    // Nothing when the two gained no familiarity.
    BattleResultFamiliar* FindFamiliar(int64_t mainCharaId, int64_t subCharaId);
    RECORD(QuestTransactionBattleInfo, deck, familiarities, user, drop_rewards, base_drop_rewards,
           score_rewards, supporters, got_free_rare_gacha_right)
};

}  // namespace N7::Data
