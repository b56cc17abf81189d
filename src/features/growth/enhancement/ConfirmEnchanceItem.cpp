/*
 * Fills the dialog's body from the card, the item and the chosen count: the item's picture and
 * names, the noodles needed, held and left, and the coins it costs. Nothing is spent here.
 */
#include "features/growth/enhancement/ConfirmEnchanceItem.h"

#include "data/master/ItemTables.h"
#include "data/rules/LogicUtil.h"
#include "engine/draw/Text.h"
#include "features/common/CreateThumbnail.h"
#include "features/common/ItemThumbnails.h"

using namespace N7::Data;

COMPONENT(ConfirmEnchanceItem)

void ConfirmEnchanceItem::SetupData(const CardData& targetCard, const EnhancementItemData& item,
                                    int useItem) {
    auto& thumbnail = EnhancementItemThumbnail::Create(itemSlot.get());
    thumbnail.SetData(item);
    FitThumbnail(*thumbnail.node);
    itemLabel->text = OrEmpty(item.MasterData()->name);
    charaNameLabel->text = item.GetCharacterNameByAvailableId();
    charaNameLabel->node->SetActive(!charaNameLabel->text.empty());
    itemRequiredLabel->text = std::to_string(useItem);
    itemCurrentLabel->text = std::to_string(item.GetDisplayQuantity());
    // The rest goes through the same display conversion as the held count, so the two can be
    // compared. The caller keeps useItem within item.quantity.
    itemLeftLabel->text = std::to_string(item.GetDisplayQuantity(item.quantity - useItem));
    consumeCoinDisplay->SetData(N7::Utils::LogicUtil::CalcRequiredEnhacementMoney(useItem, targetCard, item));
}
