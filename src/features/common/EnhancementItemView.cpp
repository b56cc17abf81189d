#include "features/common/EnhancementItemView.h"

#include "app/text/Format.h"
#include "data/master/ItemTables.h"
#include "engine/draw/Text.h"

using N7::Data::OrEmpty;

COMPONENT(EnhancementItemView)

void EnhancementItemView::SetData(const Item& item) {
    const auto master = item->MasterData();
    thumbnail->SetData(*item);
    nameLabel->text = OrEmpty(master->name);
    descriptionLabel->text = OrEmpty(master->description);
    countLabel->text = Format("×{0}", item->GetDisplayQuantity());
    onSetData.Send(item);
}

void EnhancementItemView::SetPairEnhanceItemDescription(const N7::Data::EnhancementItemData& item) {
    if (item.PairItem())
        descriptionLabel->text = item.GetCharacterNameByAvailableId();
}
