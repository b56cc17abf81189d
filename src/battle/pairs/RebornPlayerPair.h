#pragma once

#include "battle/kernel/BattleEnums.h"
#include "battle/pairs/PlayerCharaInfo.h"
#include "battle/status/StatusManager.h"

namespace Battle {

class PlayerPair;

// A fallen pair that waits to come back.
struct RebornPlayerPair {
    static RebornPlayerPair Create(const PlayerPair& pair, float wait, bool isRebornStop);

    bool IsOwner() const { return friendType == FriendType::OWNER; }

    int64_t id = 0;               // of its deck card
    float requireRebornTime = 0;  // the whole wait
    float rebornTime = 0;         // the battle time at which it ends, unless it stands still
    float stopTime = 0;           // how long it has stood still
    bool rebornStop = false;      // stands still under KIKI_STOP
    PlayerCharaInfos charaInfos;
    int gameY = 0;
    int battleLevel = 1;
    int pairId = 0;
    int ownerId = 0;
    int exp = 0;
    FriendType friendType = FriendType::OWNER;
    std::vector<StatusManager::BuffSet> buffs;  // what lay on it; those that still last lie on it again
    std::vector<int> charaIds;                  // of its characters, who come back as new ones
};

}  // namespace Battle
