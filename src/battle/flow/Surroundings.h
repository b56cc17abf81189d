/*
 * Gives battle code direct references to the running battle's parts. Nothing is checked for null,
 * so these functions may be called only while a battle and its controller exist.
 */
#pragma once

#include "battle/enemies/EnemyManager.h"
#include "battle/field/BattleGridManager.h"
#include "battle/field/Columns.h"
#include "battle/flow/BattleMainSceneController.h"
#include "battle/flow/GameControllerGlobalState.h"
#include "battle/kernel/GameTime.h"
#include "battle/pairs/PlayerManager.h"
#include "data/rules/Rounding.h"

// Short names for the running battle, for the sources of all who take part in it.
namespace Battle::Surroundings {

using N7::Data::ToInt;

// Looked up anew at each call; a reference kept beyond the battle would dangle.
inline BattleMainSceneController& Controller() {
    return *BattleMainSceneController::GameController();
}
inline GameControllerGlobalState& Tally() {
    return *Controller().GlobalState;
}
// Comes from its own instance, not through Controller().
inline BattleGridManager& Grid() {
    return *BattleGridManager::Instance();
}
inline FieldAbilityZoneController& FieldZones() {
    return *Controller().fieldAbillyeyZoneCtr;
}
inline EnemyManager& Enemies() {
    return *Controller().enemyManager;
}
inline PlayerManager& Players() {
    return *Controller().playerManager;
}
inline float Now() {
    return GameTime::BattleTime();
}

}  // namespace Battle::Surroundings
