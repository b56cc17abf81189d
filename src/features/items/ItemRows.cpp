/*
 * Fills a row with up to three sizes of one kind of stone. The presses are subscribed to once, in
 * OnCreate, and read whatever SetData stored last.
 */
#include "features/items/ItemRows.h"

#include "app/touch/LongPressTrigger.h"
#include "assets/ResourceUtil.h"

namespace N7::Itemlist {

COMPONENT(EvolutionItemView)

void EvolutionItemView::OnCreate() {
    for (size_t size = 0; size < icons.size(); ++size)
        OnLongPointerDownAsObservable(icons[size]->node->Parent()).Subscribe(this, [this, size](bool) {
            Describe(*shown.data.at(size));
        });
}

void EvolutionItemView::SetData(const ViewModel& vm) {
    shown = vm;
    title->text = vm.name;
    // The row needs a count and an icon for all three sizes, or at() throws. The slot of an empty
    // size is hidden, so its press handler has no null stone to describe.
    for (size_t size = 0; size < vm.data.size(); ++size) {
        const auto& stone = vm.data[size];
        icons.at(size)->node->Parent()->SetActive(stone != nullptr);
        if (!stone)
            continue;
        counts.at(size)->text = Format("×{0}", stone->GetDisplayQuantity());
        icons[size]->sprite = Utils::ResourceUtil::GetItemSprite(stone->MasterData()->image_id);
    }
}

}  // namespace N7::Itemlist
