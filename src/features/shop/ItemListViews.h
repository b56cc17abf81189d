#pragma once

#include "engine/controls/ScrollView.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Layout.h"
#include "features/shop/ConfirmBuyPopups.h"

namespace N7::Shop {

// A row of tiles, three in sight, with dots below it and one popup at a time.
class ItemListView : public engine::Component {
public:
    static constexpr int InSight = 3;

    engine::Template confirmPopupObj, buyButtonObj, pagenationTemplate;
    engine::Ref<engine::ScrollView> scroll;
    engine::Ref<CountdownShopTimer> timerCountdownObj;  // may be missing
    MEMBERS(ItemListView, Component, required(confirmPopupObj, buyButtonObj, pagenationTemplate, scroll),
            timerCountdownObj)

    engine::Ref<engine::Node> popupContainer;
    std::function<void()> onOpenPopup, onClosePopup;

    void SetEndTime(int64_t unixtime);
    // Hides the arrows when all tiles are in sight.
    void SetScrollButton(engine::Button& next, engine::Button& prev);

protected:
    engine::Node& CreateBuyButton(int64_t productId);
    void SetupPagenation(int numItems);
    engine::Node& CreatePopupConfirm();
    void Present(BaseConfirmBuyPopup& popup);

private:
    void ScrollBy(float way);

    engine::Tween slide;
    float heading = 0;  // of the slide
};

class BuyListView : public ItemListView {
public:
    MEMBERS(BuyListView, ItemListView)

    std::function<void(BuyButtonNode&, int quantity)> buyAction;
    engine::Ref<ConfirmBuyPopupView> ConfirmPopup;

    void SetData(const std::vector<Product>& products);
    // After the player's possessions have changed.
    void Recount();

private:
    void ShowPopupConfirmBuyItem(BuyButtonNode& button);

    engine::Ref<BuyButtonNode> asked;  // for which the popup is open
};

class BuyPackageItemListView : public ItemListView {
public:
    engine::Ref<engine::Text> freePointText, paidPointText;
    MEMBERS(BuyPackageItemListView, ItemListView, required(freePointText, paidPointText))

    std::function<void(BuyPackageItemButton&, int quantity)> billingBuyAction;
    engine::Ref<ConfirmBuyPackageItemPopupView> ConfirmPopup;

    void SetData(const std::vector<Package>& products);
    void SetIABPointData(int free, int paid);

private:
    void ShowPopupConfirmBuyItem(BuyPackageItemButton& button);
    void BuyItem(BuyPackageItemButton& button);

    int paidPoint = 0;
};

}  // namespace N7::Shop
