#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "battle/session/BattleVictory.h"

// What the panels after a won battle show, ready for each of them.

namespace Battle::BattleResult {

struct BattleResultCharaParameter {
    int64_t id = 0, charaId = 0;  // of the card's row, and of its character
    int32_t prevLevel = 0, currentLevel = 0, maxLevel = 0, addExp = 0, currentExp = 0;
    int64_t levelCategory = 0;
};

// One pair.
struct BattleResultTeamPanelParameter {
    std::optional<BattleResultCharaParameter> main, sub;
    bool isMVP = false;
    int32_t battleRank = 1;
    int32_t relationPrevLevel = 0, relationLevel = 0;
    int64_t relationExpTotal = 0, relationCurrentExp = 0;
    int32_t relationAddExp = 0;
    bool relationDisable = true;
    int32_t order = 0;  // 0: any free row
};

struct BattleResultItemPanelParameter {
    struct ItemInfo {
        bool clearItem = false;  // earned by a goal, not found
        int32_t itemRare = 0;    // the number of that goal
        int64_t itemId = 0;
        N7::Data::ItemCategory itemCategory{};
        N7::Data::DropBoxType dropBoxType{};
        int32_t quantity = 0;
        bool isEventBonus = false;

        std::string ToString() const;
    };

    bool scenarioBonus = false, speedBonus = false, nodeadBonus = false;
    int32_t prevUserRank = 0, nextUserRank = 0, addExp = 0, currentExp = 0, totalExp = 0;
    int32_t addMoney = 0, currentMoney = 0;
    int32_t addTPoint = -1, currentTPoint = -1;  // -1: the player has no such balance
    std::vector<ItemInfo> items;
    bool isCounted = false;  // a panel has put the orders among them into the cache already
};

// One rank gained.
struct BattleResultRankupPanelParameter {
    int32_t prevLevel = 0, nextLevel = 0, prevStamina = 0, nextStamina = 0;
    int32_t prevFriend = 0, nextFriend = 0, prevUdon = 0, nextUdon = 0;
};

struct BattleResultFriendPanelParameter {
    struct FriendInfo {
        int64_t id = 0;
        int64_t charaId = 0;  // the card's row
        int32_t level = 0, potential = 0, rarity = 0, evolution = 0;
        int64_t charaType = 0;
    };

    std::string userId;  // digits; a code may begin with 0
    std::string userName, leaderSkillName;
    int32_t userRank = 0;
    bool isFriend = false, requestable = false;
    int32_t titleItemId = 0;
    FriendInfo main;
    std::optional<FriendInfo> sub;
};

struct BattleResultParameter : BattleVictory {
    using Info = N7::Data::QuestTransactionBattleInfo;
    using RankSteps = std::map<int32_t, BattleResultRankupPanelParameter>;  // by the rank left

    std::vector<BattleResultTeamPanelParameter> teamInfo;
    BattleResultItemPanelParameter itemInfo;
    RankSteps rankupInfo;
    std::optional<BattleResultFriendPanelParameter> friendInfo;

    // Reads what the battle has left in the base. A bad entry costs only itself.
    void ParseResaltParam(Info battleResult, const N7::Data::BattleDeck& battleDeck);
    static int32_t NextLevelExp(int64_t category, int32_t beforeLevel, int32_t nextLevel);

private:
    void MakeTeamInfo(Info& res, const N7::Data::BattleDeck& battleDeck);
    void MakeItemInfo(Info& res);
    void MakeRankupInfo(const Info& res);
    void MakeFriendPanelParam(const Info& res);
};

}  // namespace Battle::BattleResult
