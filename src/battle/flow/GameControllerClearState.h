#pragma once

#include "battle/kernel/BattleObjectState.h"

namespace Battle {

class BattleMainSceneController;

// The four seconds after the victory: the strays that are left fall, and the pairs rest.
class GameControllerClearState : public BattleObjectState<BattleMainSceneController> {
public:
    void Enter(BattleMainSceneController& controller) override;
    void Execute(BattleMainSceneController& controller) override;

private:
    float clearWaitTime = 0;
    bool isLeaving = false;
};

}  // namespace Battle
