#pragma once

#include "engine/controls/Button.h"
#include "engine/controls/InputField.h"

namespace Battle::BattleDummy {

// Prepares the battle of the stage whose number a developer types.
class BattleDummyController : public engine::Component {
public:
    engine::Ref<engine::InputField> testBattleInput;
    engine::Ref<engine::Button> startBtn;
    MEMBERS(BattleDummyController, Component, required(testBattleInput), startBtn)
    ACTIONS(ButtonStartBattle, ButtonRetry)

    static BattleDummyController* Instance();  // null where no node is called DummyController

    void ButtonStartBattle();
    void ButtonRetry();  // goes home

    void OnCreate() override;
    void OnUpdate() override;
};

}  // namespace Battle::BattleDummy
