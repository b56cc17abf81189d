#pragma once

#include "battle/kernel/BattleObjectState.h"

namespace Battle {

class PlayerPair;

// What a pair does whatever else it is doing: it gathers experience, rises in level and lines up for a wave.
class PlayerPairGlobalState : public BattleObjectState<PlayerPair> {
public:
    void Execute(PlayerPair&) override {}
    bool OnMessage(PlayerPair& pair, const BattleObjectTelegram& telegram) override;
};

}  // namespace Battle
