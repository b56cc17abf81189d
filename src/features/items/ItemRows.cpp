#include "features/items/ItemRows.h"

#include "app/touch/LongPressTrigger.h"
#include "assets/ResourceUtil.h"

namespace N7::Itemlist {

COMPONENT(HeldNoodlesView)
COMPONENT(EvolutionItemView)

using Utils::TextData;
using IDs = TextData::IDs;

void HeldNoodlesView::SetData(const Noodles& item) {
    const auto master = item->MasterData();
    title->text = Data::OrEmpty(master->name);
    countTxt->text = Format("×{0}", item->GetDisplayQuantity());
    descTxt->text = Data::OrEmpty(master->description);
    button->interactable = item->quantity > 0;
    button->node->GetInChildren<engine::Text>(true)->text =
        TextData::Get(item->PairItem() ? IDs::It_UI_Confirm : IDs::It_UI_Sale).text;
    thumb->SetData(*item);
    thumb->ChangeVisibleCharaIcon(!item->PairItem());
}

void EvolutionItemView::OnCreate() {
    for (size_t size = 0; size < icons.size(); ++size)
        OnLongPointerDownAsObservable(icons[size]->node->Parent()).Subscribe(this, [this, size](bool) {
            Describe(*shown.data.at(size));
        });
}

void EvolutionItemView::SetData(const ViewModel& vm) {
    shown = vm;
    title->text = vm.name;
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
