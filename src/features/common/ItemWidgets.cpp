/*
 * Fills two item widgets: a counter of held against needed, and the body of a sale dialog. The
 * counter is drawn whole by each SetData. The sale body draws item and purse once, then ties the
 * slider to ShowSale, which redraws the texts that depend on the count. Nothing is sold here; the
 * chosen count stays in the slider until GetValue reads it.
 */
#include "features/common/ItemWidgets.h"

#include "app/text/Format.h"
#include "assets/ResourceUtil.h"
#include "data/player/ItemData.h"
#include "data/player/UserManager.h"
#include "features/common/CreateThumbnail.h"
#include "features/common/ItemThumbnails.h"
#include "features/common/ThumbnailParts.h"

using namespace N7;
using namespace N7::Data;

COMPONENT(ItemCountDisplay)
COMPONENT(ItemSaleDialogView)
COMPONENT(ItemCommonBoard)

void ItemCountDisplay::SetData(const ItemCountData& data) {
    SetActive(true);
    // With 3 held and 5 needed this is -2: sprite 1 and red. Exactly 0 still counts as enough.
    const int32_t left = data.quantity - data.needAmount;
    iconImage->sprite = Utils::ResourceUtil::GetItemSprite(data.imageName);
    countLabel->text = ToText(data.GetDisplayQuantity());
    needCountLabel->text = ToText(data.needAmount);
    if (background)
        background->sprite = ThumbnailParts::At(sprites, left < 0 ? 1 : 0);
    if (nameText)
        nameText->text = data.name;
    if (resultCountLable) {
        resultCountLable->text = ToText(ItemCountData::GetDisplayQuantity(left));
        // Set in both cases, so a widget that is filled again does not stay red.
        resultCountLable->color = left < 0 ? engine::Color(1, 0, 0, 1) : countLabel->color;
    }
}

void ItemSaleDialogView::SetData(const EnhancementItemData& item) {
    auto& thumbnail = EnhancementItemThumbnail::Create(_IconImg.get());
    thumbnail.SetData(item);
    FitThumbnail(*thumbnail.node);
    const auto master = item.MasterData();
    const int64_t price = master->disposal_price;
    const std::string eater = item.GetCharacterNameByAvailableId();
    _ItemNameTxt->text = eater.empty() ? OrEmpty(master->name)
                                       : Format("<size=32>{0}</size> {1}", eater, OrEmpty(master->name));
    _QuantityTxt->text = ToText(item.GetDisplayQuantity());
    _PriceTxt->text = ToText(price, "N0");
    _BeforeTxt->text = ToText(UserManager::IData().GetDisplayGameCoinPoint(), "N0");
    // An item with quantity 0 gets the range 1 to 1, so the upper end never falls below the lower.
    slider->SetRange(1, static_cast<float>(std::max<int64_t>(1, item.GetDisplayQuantity())));
    slider->SetValue(1);
    // The price is captured by value because the handler outlives this call.
    slider->Changed().Subscribe(this,
                                [this, price](float count) { ShowSale(static_cast<int64_t>(count), price); });
}

void ItemSaleDialogView::ShowSale(int64_t count, int64_t price) {
    const auto& player = UserManager::IData();
    _UsingNumTxt->text = ToText(count);
    _SallingPriceTxt->text = ToText(count * price, "N0");
    _AfterTxt->text = ToText(player.GetDisplayGameCoinPoint(*player.GameCoinPoint + count * price), "N0");
}
