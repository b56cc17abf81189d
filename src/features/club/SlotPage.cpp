/*
 * Fills the page with one view per slot and ties each view's buttons to the next step of its
 * errand. When the page appears it drops the old views and asks the root controller for the list,
 * cache allowed; CreateSlots rebuilds the views from what arrives. A view whose time runs out
 * starts the same load, so it is replaced rather than changed.
 */
#include "features/club/SlotPage.h"

#include "data/api/APICallBack.h"
#include "engine/scene/World.h"
#include "features/club/RootController.h"

namespace N7::ClubWorking {

COMPONENT(SlotPage)

void SlotPage::OnAppearWindow(const std::any&) {
    rootCtrl = GetSceneRootController<RootController>();
    ClearAllSlots();
    LoadSlots();
    rootCtrl->ClearHistory();
}

void SlotPage::LoadSlots() {
    rootCtrl->LoadSlot([this](const std::vector<Slot>& list) { CreateSlots(list); }, true);
}

void SlotPage::CreateSlots(const std::vector<Slot>& list) {
    // Needed here too: a load started by a countdown comes with the earlier views still in place.
    ClearAllSlots();
    for (const Slot& slot : list)
        AddView(slot);
    if (slots.empty())
        Utils::APICallBack::Error({0, "部活動データが正しく取得できませんでした。", false});
}

void SlotPage::AddView(const Slot& slot) {
    SlotView* view = engine::Instantiate(*slotTemplate, container.get()).Get<SlotView>();
    slots.emplace_back(view);
    view->SetData(slot);
    // The pages that follow fill in a copy: the listed slot stays free until the errand has begun.
    view->startButton->Clicked().Subscribe(
        view, [this, slot] { GotoNextPage(engine::MakeShared<Data::ClubWorkingSlotData>(*slot)); });
    view->progressButton->Clicked().Subscribe(view, [this, slot] { rootCtrl->GotoProgressPage(slot); });
    view->TimeIsUp().Subscribe(this, [this] { LoadSlots(); });
    view->rewardButton->Clicked().Subscribe(view, [this, slot] { rootCtrl->GetReward(slot); });
}

void SlotPage::ClearAllSlots() {
    // The list is emptied before the first node goes, so nothing that runs meanwhile finds a dying
    // view in it.
    for (const auto& view : std::exchange(slots, {}))
        engine::Destroy(view->node);
}

void SlotPage::ClearSlot(const Data::ClubWorkingSlotData& slot) {
    for (const auto& view : slots)
        if (view->Shown()->id == slot.id)
            return view->ShowIdle();
}

}  // namespace N7::ClubWorking
