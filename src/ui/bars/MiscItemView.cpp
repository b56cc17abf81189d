/*
 * Draws one list row for a snack, the brave coins or a story item. SetData switches on the row's
 * type and fills in the labels and icon. Snacks also go through OfferUse, which labels both
 * buttons and works out how many snacks the second one uses. The row attaches no listeners itself.
 */
#include "ui/bars/MiscItemView.h"

#include "app/text/Format.h"
#include "app/text/TextIds.h"
#include "assets/ResourceUtil.h"
#include "data/master/ItemTables.h"
#include "data/player/ItemData.h"
#include "engine/scene/Layout.h"
#include "ui/bars/StaminaItemDialog.h"

namespace N7::Itemlist {

COMPONENT(MiscItemView)

using Utils::ResourceUtil;
using Utils::TextData;
using IDs = TextData::IDs;

MiscItemView& MiscItemView::Create(engine::Node* parent, bool worldPositionStays) {
    engine::Node& made =
        engine::Instantiate(*engine::FindTemplate("Layouts/Prefabs/Item/MiscItemView"), nullptr);
    made.SetParent(parent, worldPositionStays);
    return *made.Get<MiscItemView>();
}

template <class Item>
void MiscItemView::ShowItem(const Item& item) {
    const auto master = item.MasterData();
    title->text = Data::OrEmpty(master->name);
    countTxt->text = Format("×{0}", item.GetDisplayQuantity());
    descTxt->text = Data::OrEmpty(master->description);
    iconImg->sprite = ResourceUtil::GetItemSprite(master->image_id);
}

// A row may be drawn again with another type, so the visibility of both buttons and of the
// description is set anew each time. The item pointer that belongs to `vm.type` must be set and
// have master data.
void MiscItemView::SetData(const ViewModel& vm) {
    multiUseButton->node->SetActive(false);
    button->node->SetActive(vm.type == ViewType::StaminaItem);
    descTxt->node->SetActive(vm.type != ViewType::BraveCoin);
    switch (vm.type) {
        case ViewType::StaminaItem:
            ShowItem(*vm.staminaItemData);
            return OfferUse(*vm.staminaItemData);
        case ViewType::StoryItem:
            return ShowItem(*vm.evolutionItemData);
        case ViewType::BraveCoin:
            title->text = TextData::Get(IDs::BraveCoin).text;
            countTxt->text = Format("{0:N0}", vm.quantity);
            iconImg->sprite = ResourceUtil::GetBraveCoinPointIcon();
    }
}

void MiscItemView::OfferUse(const Data::StaminaItemData& snack) {
    const auto label = [](engine::Button& use, int quantity) {
        use.node->GetInChildren<engine::Text>(true)->text =
            TextData::Format(IDs::It_UI_Use_Stamina, quantity);
    };
    multiUseQuantity = StaminaItems::MultiUseQuantity(snack);
    label(*button, 1);
    label(*multiUseButton, multiUseQuantity);
    // With 25 points missing, 10 per snack and 2 held, the number is 2. At 1 this button would
    // only repeat the first.
    multiUseButton->node->SetActive(multiUseQuantity > 1 && snack.MultiUse());
}

}  // namespace N7::Itemlist
