/*
 * Runs the lesson screen: loads the player's items and lessons, hands the lessons to the list, and
 * pays for a new level when the dialog is submitted. The server is asked first; coins and stock
 * are then lowered locally before the list is told.
 */
#include "features/quests/brave/RootController.h"

#include "data/api/Ask.h"
#include "data/api/BraveSystem.h"
#include "data/api/PlayerLists.h"
#include "data/player/DataStore.h"
#include "data/player/UserManager.h"
#include "engine/draw/Canvas.h"
#include "screens/BackKeyManager.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"
#include "ui/bars/HeaderManager.h"
#include "ui/dialogs/ModalController.h"

namespace N7::BraveSystem {

COMPONENT(RootController)

std::string RootController::OwnScene() const {
    return Scene::ScenePathList::BraveSystem;
}

void RootController::OnLoaded(const std::any&) {
    SceneRootController::OnLoaded({});
    // The back key leaves the screen only while no dialog is open.
    Utils::BackKeyManager::Instance()->AddBackProcess(
        node, [] { return ModalController::Instance()->IsEmpty(); }, [this] { Unload(); });
    Start(LoadData());
}

void RootController::Unload() {
    Utils::BackKeyManager::Instance()->PlayBackSound();
    Scene::SceneTransfer::UnloadScene(node->GetScene());
}

engine::Routine RootController::LoadData() {
    const Busy busy;
    co_await HeaderManager::Reload();
    // The items come before the list, because the dialog that a row opens reads the stock from
    // them.
    co_await Renew(Data::PlayerList::EvolutionItems);
    listView->Setup((co_await Ask<BraveSystemListEntity>()).components);
}

// Lesson and price are taken by value, so that they live in the routine across its wait, whatever
// becomes of the caller's.
engine::Routine RootController::Enhance(Lesson data, Price require) {
    const BraveSystemEnhacementEntity::Request request{data.id, {data.level}};
    const auto reply = co_await AskPut<BraveSystemEnhacementEntity>(request);
    auto& coins = UserManager::IData().BraveCoinPoint;
    // With 800 coins and a cost of 300, 500 remain. The list listens to this value and prices its
    // rows by it.
    coins = *coins - require.cost;
    // The record found is the stored one, so the next dialog counts what is left.
    if (const auto stock = StockOf(require.itemIdType))
        stock->quantity -= require.itemQuantity;
    if (reply.component.IsReload())
        HeaderManager::Instance()->LoadData();
    listView->OnCompleteEnhacement(reply.component);
}

}  // namespace N7::BraveSystem
