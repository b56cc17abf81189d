/*
 * Keeps a count between Min and Max for one item and shows the stock before and after its use.
 * Both SetData start the count at Min through SetItem and then send an update, as Add does for the
 * buttons. SetNumUse stays silent, so a listener may change Max and clamp again without being
 * called anew.
 */
#include "features/growth/enhancement/ItemSelector.h"

#include "data/master/ItemTables.h"
#include "engine/scene/World.h"
#include "features/common/CreateThumbnail.h"
#include "features/common/ItemThumbnails.h"

namespace N7::Card {

using namespace Data;

COMPONENT(ItemSelector)

void ItemSelector::Initialize(int min, int max) {
    Min = min;
    Max = max;
    Reset();
}

void ItemSelector::Reset() {
    // No item is chosen at -1, and Setup keeps all three buttons off for it.
    ID = -1;
    numUse = 0;
    beforCount->text = "-";
    Setup();
}

void ItemSelector::SetData(const EnhancementItemData& item) {
    SetItem(item, *item.MasterData());
    subName->text = item.GetCharacterNameByAvailableId();
    subName->node->SetActive(!subName->text.empty());
    auto& thumbnail = EnhancementItemThumbnail::Create(thumbTarget.get());
    thumbnail.SetData(item);
    FitThumbnail(*thumbnail.node);
    update.Send();
}

void ItemSelector::SetData(const AutoClearTicketData& ticket) {
    SetItem(ticket, *ticket.MasterData());
    auto& thumbnail = ItemThumbnail::Create(thumbTarget.get());
    thumbnail.SetData(ticket.MasterData());
    FitThumbnail(*thumbnail.node);
    update.Send();
}

void ItemSelector::SetItem(const BaseItemData& item, const MasterItemData& master) {
    // The children are copied first, so that the loop doesn't depend on a list that Destroy may
    // change.
    for (engine::Node* old : std::vector(thumbTarget->Children().begin(), thumbTarget->Children().end()))
        engine::Destroy(old);
    subName->node->SetActive(false);
    itemName->text = OrEmpty(master.name);
    ID = item.id;
    Stock = item.quantity;
    displayMaxquantity = item.displayMaxquantity;
    beforCount->text = afterCount->text = std::to_string(item.GetDisplayQuantity());
    numUse = Min;
    Setup();
}

void ItemSelector::SetNumUse(int count) {
    // Max wins over Min: with Min 1 and Max 0 the count becomes 0.
    numUse = std::min(std::max(count, Min), Max);
    // The cap comes after the subtraction: with 1200 in stock, 10 used and a cap of 999, it still
    // reads 999.
    afterCount->text = std::to_string(std::min(displayMaxquantity, Stock - numUse));
    Setup();
}

void ItemSelector::Add(int count) {
    SetNumUse(numUse + count);
    update.Send();
}

void ItemSelector::Setup() {
    minusButton->interactable = ID >= 0 && numUse > Min;
    plusButton->interactable = maxButton->interactable = ID >= 0 && numUse < Max;
    useCount->text = std::to_string(numUse);
}

}  // namespace N7::Card
