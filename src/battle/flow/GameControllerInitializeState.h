#pragma once

#include "battle/kernel/BattleObjectState.h"

namespace Battle {

class BattleMainSceneController;

// The first two seconds of a battle: the curtain closes, the managers begin, the timeline is read.
class GameControllerInitializeState : public BattleObjectState<BattleMainSceneController> {
public:
    void Enter(BattleMainSceneController& controller) override;
    void Execute(BattleMainSceneController& controller) override;
};

}  // namespace Battle
