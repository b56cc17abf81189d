#pragma once

#include <functional>

#include "data/player/CardData.h"
#include "data/player/DataStore.h"
#include "features/shop/Products.h"
#include "features/shop/ShopWidgets.h"

class AccessoryThumbnail;
class CardThumbnail;

namespace N7::Shop {

// The tile of one product. It is filled again after each purchase.
class BaseBuyItemButton : public engine::Component {
public:
    engine::Ref<engine::Text> txtName, txtPrice, txtNumber;
    engine::Ref<engine::Button> btnBuy;
    engine::Ref<engine::Image> imgItemIcon, bgImg;
    engine::Ref<engine::Node> soldOutMark;
    MEMBERS(BaseBuyItemButton, Component, required(txtName, txtPrice, btnBuy, imgItemIcon, soldOutMark),
            txtNumber, bgImg)

    std::function<void()> onSelect;

    virtual int GetHadCount() const = 0;
    void SetAvailable(bool available);
    void OnStart() override;
};

// A card, a charm or an item.
class BuyButtonNode : public BaseBuyItemButton {
public:
    engine::Ref<engine::Image> imgRare, currencyIcon;
    engine::Ref<engine::Node> thumbContainer, itemThumb;
    engine::Ref<engine::Text> nicknameTxt;
    MEMBERS(BuyButtonNode, BaseBuyItemButton,
            required(imgRare, currencyIcon, thumbContainer, itemThumb, nicknameTxt))

    Product ShopItem;

    // What the player has of it now; a card of the same line counts.
    engine::Shared<Data::CardData> ExistCardData() const;
    engine::Shared<Data::AccessoryData> ExistAccessoryData() const;
    engine::Shared<Data::BaseItemData> ExistItemData() const;
    Data::PlayerList OwnList() const;
    void SetData(const Product& product);
    int GetHadCount() const override;  // -1 for a kind of product that it can't show
    // The product's picture, filling `parent`: the player's own card or charm, or a new one.
    CardThumbnail& CreateCardThumb(engine::Node& parent) const;
    AccessoryThumbnail& CreateAccessoryThumb(engine::Node& parent) const;

private:
    void SetCardData();
    void SetAccessoryData();
    void SetItemData();
    void SetPrice();
    void UpdateQuantity();
};

class BuyPackageItemButton : public BaseBuyItemButton {
public:
    engine::Ref<engine::Node> thumb, remainObj, paidObj;
    engine::Ref<engine::Text> description, remainText, timelimit;
    std::vector<engine::Sprite> bgImages;  // for any points, for paid ones only
    engine::Ref<engine::Button> infoMark;
    MEMBERS(BuyPackageItemButton, BaseBuyItemButton,
            required(thumb, remainObj, paidObj, description, remainText, timelimit, bgImages, infoMark))

    Package BillingShopItem;

    void SetData(const Package& product);
    int GetHadCount() const override { return 0; }
    static engine::Shared<Data::AutoClearTicketData> GetExistAutoClearTicket(const Package& product);
    void OnStart() override;

private:
    void SetTimeLimit();
};

}  // namespace N7::Shop
