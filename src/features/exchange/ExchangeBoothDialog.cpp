/*
 * Lets the player choose how many of a product to exchange, and afterwards shows what was
 * received. SetData stores the offer and derives the slider's range from balance, price and
 * remaining stock; slider changes then run ShowQuantity, which updates the resulting balance and
 * the buttons. OpenDetail picks a detail view by category. Both dialogs take product titles from
 * TitleOf, so a club order has the same title in its detail and its receipt.
 */
#include "features/exchange/ExchangeBoothDialog.h"

#include "app/text/TextIds.h"
#include "assets/ResourceUtil.h"
#include "data/master/ClubTables.h"
#include "data/rules/GameConstants.h"
#include "engine/draw/CanvasGroup.h"
#include "features/common/ModalUtil.h"
#include "ui/dialogs/Dialog.h"
#include "ui/dialogs/ModalCreatorTemplatesName.h"

namespace N7::ExchangeBooth {

COMPONENT(ExchangeBoothDialog)
COMPONENT(ReceiveItemDialog)

using namespace Data;
using Utils::TextData;
using IDs = TextData::IDs;

namespace {

// Nothing for what has no such dialog.
std::optional<std::string> DescriptionOf(const ExchangeProductData& product) {
    // The stone categories between these two share one master table, which is found under the
    // general category. The test relies on the order of the enum.
    const bool isStone = product.item_category >= ItemCategory::EvolutionItemSmall &&
                         product.item_category <= ItemCategory::EvolutionItemBig;
    const auto record = Utils::ResourceUtil::ConvertToMasterData(
        isStone ? ItemCategory::EvolutionItem : product.item_category, product.master_id);
    if (const auto* food = dynamic_cast<const MasterEnhancementItemData*>(record.get()))
        return OrEmpty(food->description);
    if (const auto* stone = dynamic_cast<const MasterEvolutionItemData*>(record.get()))
        return OrEmpty(stone->description);
    if (const auto* snack = dynamic_cast<const MasterStaminaItemData*>(record.get()))
        return OrEmpty(snack->description);
    if (const auto* ticket = dynamic_cast<const MasterAutoClearTicketData*>(record.get()))
        return OrEmpty(ticket->description);
    if (const auto* order = dynamic_cast<const MasterClubWorkingOrderData*>(record.get()))
        return "部活動をはじめるために必要な依頼書 使用期限：" + order->expired_at.value_or("なし");
    return {};
}

std::string TitleOf(const ExchangeProductData& product) {
    return product.item_category == ItemCategory::ClubWoirkingOrder ? TextData::Get(IDs::Cl_Item_2).text
                                                                    : NameOf(product);
}

}  // namespace

void ExchangeBoothDialog::SetData(const Offer& shown) {
    // Stored first, because the names below refer into the member, and ShowQuantity and OpenDetail
    // read it later.
    offer = shown;
    const auto& [product, currency] = offer;
    ware->SetData(offer);
    if (product.item_category == ItemCategory::Card)
        ware->ShowDetailButton("カード詳細を見る");
    else if (DescriptionOf(product))
        ware->ShowDetailButton("アイテム詳細を見る");
    haveItemIcon->sprite = currency.Icon();
    _BeforeTxt->text = currency.Display(currency.point);
    // The button's text is changed only here and not set back, and the subscription below is added
    // at each call, so SetData is meant for a fresh dialog.
    if (product.IsStory() && product.have_story)
        exchangeText->text = TextData::Get(IDs::Exchange_Item_Button_Text_Have_Story).text;

    const int left = product.GetPurchaseRemainQuantity();
    // 250 points at a price of 100 buy 2. A free product is bound by its stock alone, which also
    // avoids dividing by zero.
    const int affordable = product.point > 0 ? currency.point / product.point : left;
    // The upper end is the smaller of the two but at least 1, so the range never turns upside
    // down: 2 affordable of 5 left gives 1 to 2, 0 affordable gives 1 to 1.
    slider->SetRange(1, static_cast<float>(std::max(std::min(affordable, left), 1)));
    slider->SetValue(1);
    slider->interactable = affordable > 0;
    if (affordable < 1)
        _UsingNumTxt->color = {1, 0, 0, 1};
    slider->Changed().Subscribe(this, [this](float) { ShowQuantity(); });
}

void ExchangeBoothDialog::ShowQuantity() {
    const auto& [product, currency] = offer;
    // Computed in 64 bits, as price times count can pass the 32-bit limit: 100000 times 30000 is
    // 3000000000.
    const int64_t rest = currency.point - int64_t{product.point} * GetValue();
    _UsingNumTxt->text = std::to_string(GetValue());
    _AfterTxt->text = currency.Display(rest);
    _AfterTxt->color = rest < 0 ? ColorPreset::WarningRed : ColorPreset::Brown;
    // The slider starts at 1 even when that is too dear, so `rest` can be negative: 50 points at a
    // price of 100 leave -50, and the button stays off. A story already owned can't be exchanged
    // again.
    exchangeButton->interactable = rest >= 0 && !(product.IsStory() && product.have_story);
    // With a range of 1 to 1 all three buttons are off.
    maxBtn->interactable = plusBtn->interactable = slider->Get() < slider->most;
    minusBtn->interactable = slider->Get() > slider->least;
}

engine::Routine ExchangeBoothDialog::HideBehind(Modal details) {
    // Without a detail dialog there is nothing to wait for, and this one stays visible.
    if (!details)
        co_return;
    // Made transparent, not deactivated, until the awaited detail is done.
    node->Get<engine::CanvasGroup>()->alpha = 0;
    co_await details;
    node->Get<engine::CanvasGroup>()->alpha = 1;
}

void ExchangeBoothDialog::OpenDetail() {
    if (offer.product.item_category == ItemCategory::Card) {
        Start(HideBehind(Utils::ModalUtil::CardOpne(offer.product.master_id)));
        return;
    }
    if (offer.product.item_category == ItemCategory::Accessory) {
        Start(HideBehind(Utils::ModalUtil::AccessoryOpen(offer.product.master_id)));
        return;
    }
    // The product is copied into the callback, which therefore doesn't depend on this dialog's
    // `offer`.
    const auto fill = [product = offer.product](ModalComponent&, ModalComponents& parts) {
        parts["title"]->SetText(TitleOf(product));
        parts["label"]->SetText(DescriptionOf(product).value_or(""));
    };
    Dialog<ModalComponent>(ModalCreatorTemplatesName::ExchangeItemDetailDialog, fill)
        ->SetDontDissmissOnTap(true);
}

void ReceiveItemDialog::SetData(const Offer& offer, int count, bool lackedRoom) {
    const ExchangeProductData& product = offer.product;
    title->text = TextData::Get(IDs::Exchange_Item_Done_Title).text;
    explain->text = TextData::Get(IDs::Exchange_Item_Done_Message).text;
    itemName->text = Format("{0}を使って交換しました", offer.currency.Name());
    // A story shows a general line here and its own name below; other products show their title
    // and a count instead.
    nameText->text =
        product.IsStory() ? TextData::Get(IDs::Exchange_Item_Done_Text_Story).text : TitleOf(product);
    storyName->text = NameOf(product);
    storyName->node->SetActive(product.IsStory());
    countText->text =
        TextData::Format(IDs::Exchange_Item_Done_Text_Format, int64_t{product.quantity} * count);
    countText->node->SetActive(!product.IsStory());
    rarityIcon->sprite = RarityOf(product);
    // Products without a rarity have an empty sprite, so the icon is hidden for them.
    rarityIcon->node->SetActive(static_cast<bool>(rarityIcon->sprite));
    overflowNote->SetActive(lackedRoom);
}

}  // namespace N7::ExchangeBooth
