#pragma once

#include "battle/kernel/BattleObjectState.h"
#include "network/APIClient.h"

namespace Battle {

class BattleMainSceneController;

// Freezes the lost battle and, if the server still has it open, lays the screen over it that offers to go on.
class GameControllerLoseState : public BattleObjectState<BattleMainSceneController> {
public:
    void Enter(BattleMainSceneController& controller) override;
    void Execute(BattleMainSceneController&) override {}

private:
    using ErrorInfo = pemmit::Network::APIClient::ErrorInfo;

    void ProcessTransaction();
    void OnValidated(bool isOpen);
    void ErrorSendLose(const ErrorInfo& error);

    engine::Ref<BattleMainSceneController> ctrl;
};

}  // namespace Battle
