/*
 * Fills one list row from a player's item: texts, count, thumbnail and button. SetData does not
 * touch the pair display, which SetPairEnhanceItemDescription switches separately.
 */
#include "features/common/EnhancementItemView.h"

#include "app/text/Format.h"
#include "data/master/ItemTables.h"
#include "engine/draw/Text.h"

namespace N7::Itemlist {

COMPONENT(EnhancementItemView)

void EnhancementItemView::SetData(const Item& item) {
    const auto master = item->MasterData();
    title->text = Data::OrEmpty(master->name);
    countTxt->text = Format("×{0}", item->GetDisplayQuantity());
    descTxt->text = Data::OrEmpty(master->description);
    // An item with none left stays in view but can't be pressed.
    button->interactable = item->quantity > 0;
    thumb->SetData(*item);
    onSetData.Send(item);
}

void EnhancementItemView::SetPairEnhanceItemDescription(const Data::EnhancementItemData& item) {
    descTxt->node->SetActive(!item.PairItem());
    if (!pairItemDetail)
        return;
    // From here on, a layout with pairItemDetail must also have both character views, since a pair
    // fills them unchecked.
    pairItemDetail->SetActive(item.PairItem());
    if (!item.PairItem())
        return;
    leftCharacter->Setup(item.PrimaryAvailableId());
    rightCharacter->Setup(item.SecondaryAvailableId());
}

void EnhancementItemView::SetButtonText(Utils::TextData::IDs textId) {
    if (auto* label = button->node->GetInChildren<engine::Text>(true))
        label->text = Utils::TextData::Get(textId).text;
}

}  // namespace N7::Itemlist
