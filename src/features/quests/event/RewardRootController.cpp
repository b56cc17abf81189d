/*
 * Runs the reward screen of an event: it takes the chapter and points handed over at loading,
 * picks the matching rewards from the master data and passes them to the list.
 */
#include "features/quests/event/RewardRootController.h"

#include "data/master/MasterDataStore.h"
#include "engine/draw/Canvas.h"
#include "features/quests/event/RewardListView.h"
#include "screens/BackKeyManager.h"
#include "screens/Handed.h"
#include "screens/SceneTransfer.h"
#include "ui/dialogs/ModalController.h"

namespace N7::Event {

COMPONENT(RewardRootController)

void RewardRootController::OnLoaded(const std::any& data) {
    SceneRootController::OnLoaded(data);
    // The back key closes the screen only while no dialog is open.
    Utils::BackKeyManager::Instance()->AddBackProcess(
        node, [] { return ModalController::Instance()->IsEmpty(); }, [this] { Unload(); });
    const auto* event = Scene::Handed<RewardChapterData>(data);
    // Without the expected data the list stays unfilled, but the back key already works.
    if (!event)
        return;
    std::vector<RewardData> rewards;
    // Keeps the order of the table, on which the list relies for its position.
    for (const auto& reward : Data::MasterDataStore::GetStackPointEventRewards())
        if (reward->stack_point_event_id == event->ChapterId)
            rewards.push_back(*reward);
    listPage->SetUp(event->StackPoint, rewards);
}

void RewardRootController::Unload() {
    Utils::BackKeyManager::Instance()->PlayBackSound();
    Scene::SceneTransfer::UnloadScene(node->GetScene());
}

}  // namespace N7::Event
