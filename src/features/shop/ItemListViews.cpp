/*
 * Fills a horizontal scroll view with shop tiles, keeps arrows and page dots in step with it, and
 * opens a confirm popup for the tile that is pressed. The shared view does the tiles, scrolling
 * and fading, while the two derived lists bind products or packages to it. A press on a tile
 * creates the popup, and the popup's buy callbacks lead to the action that the owner of the list
 * has set, so no purchase is made here. SetData has to run before SetScrollButton, which counts
 * the tiles that exist by then.
 */
#include "features/shop/ItemListViews.h"

#include <cmath>

#include "app/text/TextIds.h"
#include "engine/draw/CanvasGroup.h"
#include "engine/motion/Tween.h"
#include "engine/scene/World.h"
#include "features/common/AccessoryThumbnail.h"
#include "ui/lists/Pagenation.h"

namespace N7::Shop {

using Data::ItemCategory;
using Utils::TextData;

COMPONENT(BuyListView)
COMPONENT(BuyPackageItemListView)

namespace {

// How far one press of an arrow moves the content.
constexpr float TileWidth = 400;
constexpr engine::Vec2 MiddleOfDots{780, -385};

}  // namespace

void ItemListView::SetEndTime(int64_t unixtime) {
    timerCountdownObj->node->SetActive(true);
    timerCountdownObj->SetTimeLeftData(unixtime,
                                       TextData::Get(TextData::IDs::Shop_TitleTimeCountdownShopItem).text);
}

// Counts the children of the content at the time of the call, so with tiles added afterwards the
// arrows would stay hidden. Next moves the content to the left, hence the negative way.
void ItemListView::SetScrollButton(engine::Button& next, engine::Button& prev) {
    const bool scrolls = scroll->content->Children().size() > InSight;
    next.node->SetActive(scrolls);
    prev.node->SetActive(scrolls);
    next.Clicked().Subscribe(this, [this] { ScrollBy(-TileWidth); });
    prev.Clicked().Subscribe(this, [this] { ScrollBy(TileWidth); });
}

void ItemListView::ScrollBy(float way) {
    const engine::Ref<engine::Node>& content = scroll->content;
    // The content runs from 0 down to the viewport's width less its own: 1200 - 2000 gives -800.
    // The min with 0 covers content narrower than the viewport, and keeps the lower bound of the
    // clamp below from exceeding the upper one.
    const float end = std::min(scroll->Viewport()->Size().x - content->Size().x, 0.0f);
    // While a slide is running, the next step counts from its goal and not from where the content
    // happens to be. Two quick presses from 0 thus head for -400 and then -800, instead of losing
    // part of the first step.
    const float from = slide.IsActive() ? heading : content->At().x;
    heading = std::clamp(from + way, end, 0.0f);
    // The scroll view's own movement and the earlier slide are ended first, as they would pull the
    // content against the new one.
    scroll->Stop();
    engine::KillTweens(content);
    slide = engine::SlideXTo(content, heading, 0.5f);
}

engine::Node& ItemListView::CreateBuyButton(int64_t productId) {
    engine::Node& tile = engine::Instantiate(*buyButtonObj, scroll->content.get());
    tile.name = Format("Product{0}", productId);
    return tile;
}

void ItemListView::SetupPagenation(int numItems) {
    const engine::Ref<UI::Pagenation> dots =
        engine::Instantiate(*pagenationTemplate, node).Get<UI::Pagenation>();
    dots->Setup(numItems);
    dots->SetActiveIndex(0, InSight - 1);
    // Half the width is taken off so that the row is centred: dots 200 wide start at x 680.
    dots->node->SetPosition({MiddleOfDots.x - dots->Width() / 2, MiddleOfDots.y, 0});
    // With three tiles or fewer there is nothing to scroll, and the factor below would be zero or
    // negative.
    if (numItems <= InSight)
        return;
    // The position is taken as a fraction of the scrollable way. With 7 tiles there are 4 steps,
    // so 0.6 gives 2.4, rounded to 2, and dots 2 to 4 light up.
    scroll->Moved().Subscribe(this, [dots, numItems](const engine::Vec2& position) {
        const int first =
            static_cast<int>(std::nearbyint(position.x * static_cast<float>(numItems - InSight)));
        dots->SetActiveIndex(first, first + InSight - 1);
    });
}

engine::Node& ItemListView::CreatePopupConfirm() {
    return engine::Instantiate(*confirmPopupObj, popupContainer.get());
}

// Common end of both popup routines, called once the popup has been filled. The close callback is
// set before the owner is told of the opening, and the popup then fades in from fully transparent.
void ItemListView::Present(BaseConfirmBuyPopup& popup) {
    popup.onClose = onClosePopup;
    if (onOpenPopup)
        onOpenPopup();
    const engine::Ref<engine::CanvasGroup> group = &popup.node->GetOrAdd<engine::CanvasGroup>();
    group->alpha = 0;
    engine::FadeTo(group, 1, 0.2f);
}

// Adds tiles without removing earlier ones, so it is meant for a fresh view. The callback may hold
// the plain pointer because the tile itself owns that callback.
void BuyListView::SetData(const std::vector<Product>& products) {
    for (const Product& product : products) {
        auto* button = CreateBuyButton(product->id).Get<BuyButtonNode>();
        button->SetData(product);
        button->onSelect = [this, button] { ShowPopupConfirmBuyItem(*button); };
    }
    SetupPagenation(static_cast<int>(products.size()));
}

// Hands each tile the product it already has, which makes it work out its counts again. An open
// popup is refreshed from the tile it was opened for.
void BuyListView::Recount() {
    for (auto* tile : node->GetAllInChildren<BuyButtonNode>())
        tile->SetData(tile->ShopItem);
    if (ConfirmPopup && asked)
        ConfirmPopup->SetData(*asked, asked->GetHadCount());
}

void BuyListView::ShowPopupConfirmBuyItem(BuyButtonNode& button) {
    // A second popup is refused while one is there. Nothing here resets ConfirmPopup, so this
    // relies on the reference turning empty when the popup is destroyed.
    if (ConfirmPopup)
        return;
    asked = &button;
    ConfirmPopup = CreatePopupConfirm().Get<ConfirmBuyPopupView>();
    ConfirmBuyPopupView& popup = *ConfirmPopup;
    const ItemCategory category = button.ShopItem->item_category_id;
    if (category == ItemCategory::Card) {
        button.CreateCardThumb(*popup.lstIconImage);
    } else if (category == ItemCategory::Accessory) {
        AccessoryThumbnail& thumb = button.CreateAccessoryThumb(*popup.lstIconImage);
        thumb.SetDisplayMode(AccessoryThumbnail::DisplayMode::ShopComfirm);
        popup.SetPotential(thumb.Potential, thumb.MaxPotential);
    } else {
        // Cards and accessories build their own thumbnail in the popup; any other category reuses
        // the tile's picture and gets an upper limit for the quantity shown.
        popup.displayMaxquantity = category == ItemCategory::EnhancementItem ? 999 : 9999;
        popup.SetIcon(*button.itemThumb);
    }
    popup.SetData(button, button.GetHadCount());
    // The callbacks hold the tile by reference, so they are bound to its lifetime: a list may be
    // rebuilt while a purchase is being decided.
    popup.onBuyAllItem = engine::WhenAlive(&button, [this, &button](int count) { buyAction(button, count); });
    popup.onBuyOneItem = engine::WhenAlive(&button, [this, &button] { buyAction(button, 1); });
    Present(popup);
}

void BuyPackageItemListView::SetData(const std::vector<Package>& products) {
    for (const Package& product : products) {
        auto* button = CreateBuyButton(product->id).Get<BuyPackageItemButton>();
        button->SetData(product);
        button->onSelect = [this, button] { ShowPopupConfirmBuyItem(*button); };
    }
    SetupPagenation(static_cast<int>(products.size()));
}

// The paid part is also kept as a number, because opening a popup and BuyItem both need it. A
// popup that is already open is not updated from here.
void BuyPackageItemListView::SetIABPointData(int free, int paid) {
    paidPoint = paid;
    freePointText->text = Amount(free);
    paidPointText->text = Amount(paid);
}

void BuyPackageItemListView::ShowPopupConfirmBuyItem(BuyPackageItemButton& button) {
    if (ConfirmPopup)
        return;
    ConfirmPopup = CreatePopupConfirm().Get<ConfirmBuyPackageItemPopupView>();
    ConfirmPopup->SetIABItemData(paidPoint);
    ConfirmPopup->SetData(button.txtName->text, button.BillingShopItem, button.GetHadCount());
    ConfirmPopup->SetIcon(*button.thumb);
    ConfirmPopup->onBuyAllItem = engine::WhenAlive(&button, [this, &button](int) { BuyItem(button); });
    ConfirmPopup->onBuyOneItem = engine::WhenAlive(&button, [this, &button] { BuyItem(button); });
    Present(*ConfirmPopup);
}

// Both buttons of the popup end here, and the count from the first is ignored: one package is
// bought, with its bundle size as the quantity. Funds are checked at the press, against the latest
// paidPoint, and without enough of them nothing happens.
void BuyPackageItemListView::BuyItem(BuyPackageItemButton& button) {
    if (billingBuyAction && CanAfford(button.BillingShopItem, paidPoint))
        billingBuyAction(button, button.BillingShopItem->bundle);
}

}  // namespace N7::Shop
