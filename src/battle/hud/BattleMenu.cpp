#include "battle/hud/BattleMenu.h"

#include "battle/flow/BattleMainSceneController.h"
#include "data/player/UserManager.h"

namespace Battle {

COMPONENT(BattleMenu)

void BattleMenu::Toggle() {
    UserManager::Cache().MenuOpen = !UserManager::Cache().MenuOpen;
    UserManager::SaveCache();
    DisplayUpdate();
}

void BattleMenu::DisplayUpdate() {
    const bool isOpen = UserManager::Cache().MenuOpen;
    for (const auto& part : {pause, speed, autoBattle, offButton})
        part->SetActive(isOpen);
    onButton->SetActive(!isOpen);
}

void BattleMenu::Pause() {
    BattleMainSceneController::GameController()->ButtonPause();
}

void BattleMenu::ChangeSpeed() {
    BattleMainSceneController::GameController()->ToggleGameSpeed();
}

void BattleMenu::ChangeAuto() {
    BattleMainSceneController::GameController()->ToggleAutoBattle();
}

}  // namespace Battle
