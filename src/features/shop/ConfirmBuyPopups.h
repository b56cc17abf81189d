#pragma once

#include <limits>

#include "features/shop/BuyButtons.h"

namespace N7::Shop {

// Asks whether to buy, and how many. It stays open after a purchase, and is filled again.
class BaseConfirmBuyPopup : public engine::Component {
public:
    engine::Ref<engine::Text> nameTxt, txtItemRemain;
    engine::Ref<engine::Button> closeBtn;
    engine::Ref<SubmitButton> buyButton, buyMaxButton;
    engine::Ref<engine::Node> lstIconImage;  // takes the product's picture
    MEMBERS(BaseConfirmBuyPopup, Component,
            required(nameTxt, txtItemRemain, closeBtn, buyButton, buyMaxButton, lstIconImage))

    std::function<void()> onBuyOneItem, onClose;
    std::function<void(int count)> onBuyAllItem;
    int MaxBuyCount = 0;

    void SetIcon(const engine::Node& thumb);
    void Hide();
    void OnStart() override;
};

class ConfirmBuyPopupView : public BaseConfirmBuyPopup {
public:
    engine::Ref<engine::Text> nickNameTxt, hadCountTxt, potentialTxt;
    engine::Ref<engine::Image> rarityIcon, fill, maxFill;
    engine::Ref<engine::Node> accessoryHeader;  // with the gauge of copies
    engine::Ref<engine::Button> icon;           // over the picture
    MEMBERS(ConfirmBuyPopupView, BaseConfirmBuyPopup,
            required(nickNameTxt, hadCountTxt, potentialTxt, rarityIcon, fill, maxFill, accessoryHeader,
                     icon))

    int displayMaxquantity = std::numeric_limits<int>::max();

    void SetData(const BuyButtonNode& button, int hadCount);
    void SetPotential(int current, int max);

private:
    void SetButton(const Product& product);
};

class ConfirmBuyPackageItemPopupView : public BaseConfirmBuyPopup {
public:
    engine::Ref<engine::Text> alertMassage, reminingText, itemTextOrg;
    engine::Ref<engine::Node> reminingObj, itemTextParent;
    engine::Ref<engine::Node> shortage;  // stands in place of the buttons
    engine::Ref<engine::Button> infoMark;
    MEMBERS(ConfirmBuyPackageItemPopupView, BaseConfirmBuyPopup,
            required(alertMassage, reminingText, itemTextOrg, reminingObj, itemTextParent, shortage,
                     infoMark))

    void SetData(const std::string& name, const Package& product, int paidPoint);
    void OnStart() override;

private:
    void CreatePackageItemText();
    void SetButton(int paidPoint);

    Package packageData;
};

}  // namespace N7::Shop
