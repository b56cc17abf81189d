#pragma once

#include <array>

#include "engine/controls/Button.h"
#include "engine/controls/Toggle.h"
#include "screens/SceneRootController.h"

// Takes the chosen sortie through its transaction without a battle: begins it, then retires or reports a win,
// and leaves the map as a real battle would.
class DebugBattleRootController : public N7::Scene::SceneRootController {
public:
    enum Score { Scenario, Speed, NoInjury, Scores };
    enum Command { Begin, Retire, End };

    std::vector<engine::Ref<engine::Toggle>> toggle;  // by Score
    std::vector<engine::Ref<engine::Button>> button;  // by Command
    MEMBERS(DebugBattleRootController, SceneRootController, required(toggle, button))
    ACTIONS(StartBattle, RetireBattle, EndBattle)

    void StartBattle();
    void RetireBattle();
    void EndBattle();

    void OnCreate() override;
    void OnLoaded(const std::any& data) override;

private:
    template <class Create, class Update>
    engine::Routine Open();
    template <class Retirement>
    engine::Routine GiveUp();
    template <class Result>
    engine::Routine Win();
    void ShowCommands(bool hasBegun);

    std::array<bool, Scores> result{true, true, true};
    int64_t transactionId = 0;
};
