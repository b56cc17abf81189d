#pragma once

#include "engine/scene/Layout.h"
#include "features/club/SlotView.h"

namespace N7::ClubWorking {

// The first page: the player's slots side by side.
class SlotPage : public Card::BasePage {
public:
    engine::Ref<engine::Node> container;
    engine::Template slotTemplate;
    MEMBERS(SlotPage, BasePage, required(container, slotTemplate))

    // Shows it as free.
    void ClearSlot(const Data::ClubWorkingSlotData& slot);
    void OnAppearWindow(const std::any& data) override;

private:
    void LoadSlots();
    void CreateSlots(const std::vector<Slot>& list);
    void AddView(const Slot& slot);
    void ClearAllSlots();

    std::vector<engine::Ref<SlotView>> slots;
    engine::Ref<RootController> rootCtrl;
};

}  // namespace N7::ClubWorking
