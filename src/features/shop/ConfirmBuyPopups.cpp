/*
 * Fills the purchase dialogs and reports the player's choice through callbacks. SetData writes the
 * name and the owned count, then SetButton works out prices, amounts and which buttons can be
 * used. The buttons call onBuyOneItem, or onBuyAllItem with the current MaxBuyCount; both must be
 * assigned before a tap, while onClose may be empty. The dialog for products also repeats
 * SetButton when the purse or the box capacity changes, so its SetData must come before OnStart.
 */
#include "features/shop/ConfirmBuyPopups.h"

#include "app/text/TextIds.h"
#include "data/player/DataStore.h"
#include "data/player/UserManager.h"
#include "engine/motion/Tween.h"
#include "engine/scene/World.h"
#include "features/common/ModalUtil.h"

namespace N7::Shop {

using Data::ItemCategory;
using Utils::TextData;
using IDs = TextData::IDs;

COMPONENT(ConfirmBuyPopupView)
COMPONENT(ConfirmBuyPackageItemPopupView)

void BaseConfirmBuyPopup::SetData(const std::string& name, int hadCount) {
    nameTxt->text = name;
    // The count is capped for display only: with displayMaxquantity at 99, owning 120 shows 99.
    if (hadCountTxt)
        hadCountTxt->text = TextData::Format(IDs::Have_1, std::min(displayMaxquantity, hadCount));
}

// SetButton is virtual, so a derived dialog's own version runs from here. The amount is blanked
// last, and an override that wants to show one has to write it after this call.
void BaseConfirmBuyPopup::SetData(const std::string& name, const Package& product, int hadCount) {
    SetData(name, hadCount);
    SetButton(product);
    txtItemRemain->text = "";
}

void BaseConfirmBuyPopup::SetButton(const Package& product) {
    const bool isAffordable = *UserManager::IData().BillingPoint >= product->point_amount;
    buyButton->price->text = Amount(product->point_amount);
    buyMaxButton->title->text = TextData::Format(IDs::Shop_Buy10Item, product->bundle);
    buyMaxButton->icon->SetEnabled(isAffordable);
    buyMaxButton->icon->sprite = buyButton->icon->sprite;
    // With 200 points and a price of 300, the bundle button loses its icon and price, and its
    // title moves to the origin of its parent instead of standing beside an empty space.
    buyMaxButton->price->text = isAffordable ? buyButton->price->text : "";
    if (!isAffordable)
        buyMaxButton->title->node->SetPosition({});
}

// Works on a copy, so the thumbnail passed in stays where it is.
void BaseConfirmBuyPopup::SetIcon(const engine::Node& thumb) {
    engine::Instantiate(thumb, lstIconImage.get()).FillParent();
}

// The callback runs before the node is destroyed, so it can still reach the dialog.
void BaseConfirmBuyPopup::Hide() {
    if (onClose)
        onClose();
    engine::Destroy(node);
}

void BaseConfirmBuyPopup::OnStart() {
    closeBtn->Clicked().Subscribe(this, [this] { Hide(); });
    buyButton->button->Clicked().ThrottleFirst(1).Subscribe(this, [this] { onBuyOneItem(); });
    // MaxBuyCount is read at the tap, not when the handler is attached, so the latest SetButton
    // decides the amount.
    buyMaxButton->button->Clicked().ThrottleFirst(1).Subscribe(this, [this] { onBuyAllItem(MaxBuyCount); });
}

void ConfirmBuyPopupView::SetData(const BuyButtonNode& button, int hadCount) {
    // The product is kept in `offered`, because OnStart and its subscriptions need it after this
    // call has ended.
    const Product& product = offered = button.ShopItem;
    SetData(button.txtName->text, hadCount);
    nickNameTxt->text = button.nicknameTxt->text;
    rarityIcon->sprite = button.imgRare->sprite;
    rarityIcon->node->SetActive(button.imgRare->node->IsActive());
    // A charm's count leaves out the charm itself: the gauge names it so.
    const bool isCharm = product->item_category_id == ItemCategory::Accessory;
    accessoryHeader->SetActive(isCharm);
    if (hadCountTxt)
        hadCountTxt->node->SetActive(!isCharm);
    icon->node->SetActive(product->item_category_id == ItemCategory::Card);
    // SetData runs again after a purchase. Without dropping the earlier listener, one tap would
    // open the card once for each time the dialog was filled.
    icon->ForgetListeners();
    icon->Clicked().Subscribe(this, [id = product->item_master_id] { Utils::ModalUtil::CardOpne(id); });
    SetButton(product);
}

// Works out how many can still be bought and what they cost. With a limit of 10 and 3 bought, 7
// remain; if the box has room for just 4 enhancement items, MaxBuyCount is 4 and the bulk price
// covers purchases 4 to 7.
void ConfirmBuyPopupView::SetButton(const Product& product) {
    const int bought = product->purchased_quantity;
    const int remain = product->purchase_limit_quantity - bought;
    txtItemRemain->text = Format("x {0}", remain);
    MaxBuyCount = remain;
    if (product->item_category_id == ItemCategory::EnhancementItem)
        MaxBuyCount =
            std::min(*UserManager::IData().BoxCapacity - Data::DataStore::SumEnhancementItem(), remain);

    const auto offer = [&](SubmitButton& submit, int64_t price) {
        submit.price->text = Amount(price);
        submit.icon->sprite = IconOf(product->consumption_resource_id);
        // A currency without a purse leaves the button's state untouched. Otherwise a balance
        // equal to the price is enough.
        if (const auto* purse = PurseOf(product->consumption_resource_id))
            submit.button->interactable = remain > 0 && **purse >= price;
    };
    offer(*buyButton, product->CurrentPrice());
    // The button is also locked when nothing remains, so `remain` is checked again here: a
    // sold-out product must not be explained as a lack of currency.
    shortage->text = remain > 0 && !buyButton->button->interactable
                         ? TextData::Format(IDs::Short_1, NameOf(product->consumption_resource_id))
                         : "";
    offer(*buyMaxButton, product->AllPrice(bought + 1, bought + MaxBuyCount));
    buyMaxButton->title->text = product->item_category_id == ItemCategory::Card
                                    ? Format("{0}枚まとめて購入", MaxBuyCount)
                                    : TextData::Format(IDs::Shop_Buy10Item, MaxBuyCount);
    // For one piece the bulk button would repeat the single one, and with a full box the count is
    // 0 or less, so it is hidden in both cases.
    buyMaxButton->node->SetActive(MaxBuyCount > 1);
}

// On a slow line the purse may come after the offer.
void ConfirmBuyPopupView::OnStart() {
    BaseConfirmBuyPopup::OnStart();
    auto& user = UserManager::IData();
    // PurseOf may give null, and such an entry is skipped. The purse is chosen once, from the
    // currency of the product offered at this moment.
    for (auto* known : {PurseOf(offered->consumption_resource_id), &user.BoxCapacity})
        if (known)
            known->Subscribe(this, [this] { SetButton(offered); });
}

// A `max` of 0 or less means that there is no next level: the text becomes "3/-" and the gauge is
// full, but maxFill stays hidden. With 2 of 5 the gauge fills to 0.4; with 7 of 5 it stops at 1
// and maxFill appears.
void ConfirmBuyPopupView::SetPotential(int current, int max) {
    const bool hasNextLevel = max > 0;
    potentialTxt->text = hasNextLevel ? Format("{0}/{1}", current, max) : Format("{0}/-", current);
    const float share = hasNextLevel ? static_cast<float>(current) / static_cast<float>(max) : 1;
    engine::FillTo(fill, std::min(share, 1.0f), 0.5f);
    maxFill->node->SetActive(hasNextLevel && current >= max);
}

void ConfirmBuyPackageItemPopupView::SetData(const std::string& name, const Package& product, int hadCount) {
    packageData = product;
    // Must come before the amount is written below, because the base version blanks that text.
    BaseConfirmBuyPopup::SetData(name, product, hadCount);
    // Beside "x10" in the list, an "x 1" would be read as the number of tickets.
    txtItemRemain->text = product->bundle > 1 ? Format("x {0}", product->bundle) : "";
    alertMassage->text = product->alert_message;
    reminingText->text = ToText(product->purchase_limit_quantity - product->purchased_quantity);
    reminingObj->SetActive(product->purchase_limit_quantity > 0);
    CreatePackageItemText();
}

// The lines of an earlier filling are removed first, so the template itself must not be a child of
// itemTextParent. A copy is switched on explicitly, which allows the template to be kept inactive.
void ConfirmBuyPackageItemPopupView::CreatePackageItemText() {
    DestroyChildren(*itemTextParent);
    for (const auto& item : packageData->items) {
        engine::Text* line = engine::Instantiate(itemTextOrg, itemTextParent.get());
        line->text = Format("・{0}<color=#E95295>x{1}</color>", item.name, item.quantity);
        line->node->SetActive(true);
    }
}

void ConfirmBuyPackageItemPopupView::SetButton(const Package& product) {
    // A sold-out package counts as offered, so it shows a disabled button rather than the shortage
    // notice. Exactly one of three is visible: the notice, buyMaxButton for a package of paid
    // points only, or buyButton for the others.
    const bool isOffered = IsSoldOut(product) || CanAfford(product, paidPoint);
    shortage->SetActive(!isOffered);
    buyMaxButton->node->SetActive(isOffered && IsPaidOnly(product));
    buyButton->node->SetActive(isOffered && !IsPaidOnly(product));
    for (const auto& submit : {buyButton, buyMaxButton}) {
        submit->title->text = TextData::Get(IDs::Shop_Buy1Item).text;
        submit->price->text = Amount(product->point_amount);
        submit->SetButtonEnabled(!IsSoldOut(product));
    }
}

void ConfirmBuyPackageItemPopupView::OnStart() {
    BaseConfirmBuyPopup::OnStart();
    infoMark->Clicked().ThrottleFirst(1).Subscribe(this, [this] { ShowInfoPage(packageData); });
}

}  // namespace N7::Shop
