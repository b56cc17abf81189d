#pragma once

#include "battle/kernel/BattleObjectState.h"

namespace Battle {

class BattleMainSceneController;

// Behind the curtain: loads what the battle shows, then puts the pairs on the field.
class GameControllerResourceLoadState : public BattleObjectState<BattleMainSceneController> {
public:
    void Enter(BattleMainSceneController& controller) override;
    void Execute(BattleMainSceneController& controller) override;

private:
    engine::Routine Load(BattleMainSceneController* controller);

    bool isLoaded = false;
};

}  // namespace Battle
