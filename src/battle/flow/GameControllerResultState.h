#pragma once

#include "battle/kernel/BattleObjectState.h"
#include "battle/session/BattleVictory.h"
#include "data/api/Quests.h"

namespace Battle {

class BattleMainSceneController;

// Reports the victory until the server has taken it, and opens the screen that tells what it brought.
class GameControllerResultState : public BattleObjectState<BattleMainSceneController> {
public:
    void Enter(BattleMainSceneController& controller) override;
    void Execute(BattleMainSceneController&) override {}

private:
    void ProcessTransaction();
    void OnAnswer(const N7::Entities::QuestResult& answer);
    void OnError(const pemmit::Network::APIClient::ErrorInfo& error);
    void ShowResult(const N7::Entities::QuestResult& answer);
    std::function<void()> Retry();

    engine::Ref<BattleMainSceneController> ctrl;
    BattleVictory victory;
    N7::Entities::QuestResult::Request prevRequest;  // a retry sends the very same
    bool showedResultView = false;
};

}  // namespace Battle
