/*
 * Opens and folds the battle menu and passes its buttons on to the battle controller. Whether it
 * is open is kept in the user's cache, so DisplayUpdate reads it from there.
 */
#include "battle/hud/BattleMenu.h"

#include "battle/flow/BattleMainSceneController.h"
#include "data/player/UserManager.h"
#include "engine/controls/Button.h"

namespace Battle {

COMPONENT(BattleMenu)

void BattleMenu::OnCreate() {
    DisplayUpdate();
    // The second of two quick taps would only take back the first.
    autoBattle->Get<engine::Button>()->Clicked().ThrottleFirst(0.5).Subscribe(
        this, [] { BattleMainSceneController::GameController()->ToggleAutoBattle(); });
}

void BattleMenu::Toggle() {
    UserManager::Cache().MenuOpen = !UserManager::Cache().MenuOpen;
    // Saved at once, so the choice outlasts this battle.
    UserManager::SaveCache();
    DisplayUpdate();
}

void BattleMenu::DisplayUpdate() {
    const bool isOpen = UserManager::Cache().MenuOpen;
    for (const auto& part : {pause, speed, autoBattle, offButton})
        part->SetActive(isOpen);
    // The opposite of the others, so a way to reopen the menu remains.
    onButton->SetActive(!isOpen);
}

void BattleMenu::Pause() {
    BattleMainSceneController::GameController()->ButtonPause();
}

void BattleMenu::ChangeSpeed() {
    BattleMainSceneController::GameController()->ToggleGameSpeed();
}

}  // namespace Battle
