#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/Node.h"

namespace Battle {

// Folds the buttons for pause, speed and automatic battle out and in, and stays as the player left it.
class BattleMenu : public engine::Component {
public:
    void Toggle();
    void Pause();
    void ChangeSpeed();
    ACTIONS(Toggle, Pause, ChangeSpeed)

    void OnCreate() override;

    engine::Ref<engine::Node> onButton, offButton;  // the looks of the toggle while closed, and while open
    engine::Ref<engine::Node> pause, speed, autoBattle;
    MEMBERS(BattleMenu, Component, onButton, offButton, pause, speed, autoBattle)

private:
    void DisplayUpdate();
};

}  // namespace Battle
