/*
 * Records what is needed to bring a fallen pair back, so that the old object need not be kept.
 */
#include "battle/pairs/RebornPlayerPair.h"

#include "battle/pairs/PlayerChara.h"
#include "battle/pairs/PlayerPair.h"

namespace Battle {

RebornPlayerPair RebornPlayerPair::Create(const PlayerPair& pair, float wait, bool isRebornStop) {
    std::vector<int> charaIds;
    for (const auto& chara : pair.Charas())
        charaIds.push_back(chara->Id());
    // A pair that falls at battle time 40 with a wait of 15 is due at 55. A level below 1 is
    // recorded as 1, and stopTime starts at 0.
    return {.id = pair.id,
            .requireRebornTime = wait,
            .rebornTime = GameTime::BattleTime() + wait,
            .rebornStop = isRebornStop,
            .charaInfos = pair.charaInfos,
            .gameY = pair.currentGameY,
            .battleLevel = std::max(pair.BattleLevel, 1),
            .pairId = pair.PairId,
            .ownerId = pair.OwnerId,
            .exp = pair.ExpToKeep(),
            .friendType = pair.friendType,
            .buffs = pair.StatusMgr->BuffSets(),
            .charaIds = std::move(charaIds)};
}

}  // namespace Battle
