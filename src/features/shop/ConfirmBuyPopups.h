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
    engine::Ref<engine::Text> hadCountTxt;   // may be missing
    MEMBERS(BaseConfirmBuyPopup, Component,
            required(nameTxt, txtItemRemain, closeBtn, buyButton, buyMaxButton, lstIconImage), hadCountTxt)

    std::function<void()> onBuyOneItem, onClose;
    std::function<void(int count)> onBuyAllItem;
    int MaxBuyCount = 0;
    int displayMaxquantity = std::numeric_limits<int>::max();

    // The plain offer of a product for premium points: one, or its bundle.
    virtual void SetData(const std::string& name, const Package& product, int hadCount);
    void SetIcon(const engine::Node& thumb);
    void Hide();
    void OnStart() override;

protected:
    void SetData(const std::string& name, int hadCount);
    virtual void SetButton(const Package& product);
};

class ConfirmBuyPopupView : public BaseConfirmBuyPopup {
public:
    engine::Ref<engine::Text> nickNameTxt, potentialTxt;
    engine::Ref<engine::Text> shortage;  // why not even one can be bought
    engine::Ref<engine::Image> rarityIcon, fill, maxFill;
    engine::Ref<engine::Node> accessoryHeader;  // with the gauge of copies
    engine::Ref<engine::Button> icon;           // over the picture
    MEMBERS(ConfirmBuyPopupView, BaseConfirmBuyPopup,
            required(nickNameTxt, potentialTxt, shortage, rarityIcon, fill, maxFill, accessoryHeader, icon))

    using BaseConfirmBuyPopup::SetData;
    void SetData(const BuyButtonNode& button, int hadCount);
    void SetPotential(int current, int max);
    void OnStart() override;

private:
    using BaseConfirmBuyPopup::SetButton;
    void SetButton(const Product& product);

    Product offered;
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

    void SetIABItemData(int paid) { paidPoint = paid; }  // before SetData
    void SetData(const std::string& name, const Package& product, int hadCount) override;
    void OnStart() override;

private:
    void CreatePackageItemText();
    void SetButton(const Package& product) override;

    Package packageData;
    int paidPoint = 0;
};

}  // namespace N7::Shop
