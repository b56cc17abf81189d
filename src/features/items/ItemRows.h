#pragma once

#include <array>

#include "data/player/ItemData.h"
#include "engine/controls/Button.h"
#include "features/common/EnhancementItemView.h"
#include "features/common/ModalUtil.h"

// The rows of the item list.

namespace N7::Itemlist {

// The three sizes of one kind of stone; a size that doesn't exist is empty.
struct StoneSizes {
    std::string name;
    std::array<engine::Shared<Data::EvolutionItemData>, 3> data;
};

class EvolutionItemView : public UI::RecycleScrollView::BaseItem<StoneSizes> {
public:
    using ViewModel = StoneSizes;

    engine::Ref<engine::Text> title;
    std::vector<engine::Ref<engine::Text>> counts;  // by size
    std::vector<engine::Ref<engine::Image>> icons;  // their parents are the slots
    MEMBERS(EvolutionItemView, BaseItem, required(title, counts, icons))

    void SetData(const ViewModel& vm) override;
    void OnCreate() override;

private:
    ViewModel shown;
};

// Opens the dialog with an item's name and description.
template <class Item>
void Describe(const Item& item) {
    const auto master = item.MasterData();
    Utils::ModalUtil::ItemOpen(Data::OrEmpty(master->name), Data::OrEmpty(master->description));
}

}  // namespace N7::Itemlist
