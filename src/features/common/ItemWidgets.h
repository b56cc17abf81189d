#pragma once

#include <string>
#include <vector>

#include "engine/controls/Slider.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"

namespace N7::Data {
struct EnhancementItemData;
}

// One line of a recipe.
struct ItemCountData {
    std::string name;
    int32_t quantity = 0, needAmount = 0;  // held, and needed
    int64_t imageName = 0;

    int32_t GetDisplayQuantity() const { return GetDisplayQuantity(quantity); }
    static int32_t GetDisplayQuantity(int32_t count) { return std::min(9999, count); }
};

// Compares how many of an item the player has with how many are needed: the template Item/ItemCount.
class ItemCountDisplay : public engine::Component {
public:
    engine::Ref<engine::Image> iconImage;
    engine::Ref<engine::Text> countLabel, needCountLabel;
    engine::Ref<engine::Image> background;
    std::vector<engine::Sprite> sprites;  // for enough, and for too few
    engine::Ref<engine::Text> nameText, resultCountLable;
    MEMBERS(ItemCountDisplay, Component, required(iconImage, countLabel, needCountLabel), background, sprites,
            nameText, resultCountLable)

    void SetData(const ItemCountData& data);
    void Reset() { SetActive(true); }
    void SetActive(bool visible) { node->SetActive(visible); }
};

// The body of the dialog in which the player says how many of an item he sells.
class ItemSaleDialogView : public engine::Component {
public:
    engine::Ref<engine::Text> _SallingPriceTxt, _AfterTxt, _BeforeTxt;  // in all; the purse after and before
    engine::Ref<engine::Text> _UsingNumTxt, _PriceTxt, _QuantityTxt, _ItemNameTxt;
    engine::Ref<engine::Node> _IconImg;
    engine::Ref<engine::Slider> slider;
    MEMBERS(ItemSaleDialogView, Component,
            required(_SallingPriceTxt, _AfterTxt, _BeforeTxt, _UsingNumTxt, _PriceTxt, _QuantityTxt,
                     _ItemNameTxt, _IconImg, slider))
    ACTIONS(Add)

    void SetData(const N7::Data::EnhancementItemData& item);
    float GetValue() const { return slider->Get(); }
    void Add(int count) { slider->SetValue(slider->Get() + static_cast<float>(count)); }

private:
    void ShowSale(int64_t count, int64_t price);
};

// A board whose belt its owner tints.
class ItemCommonBoard : public engine::Component {
public:
    engine::Ref<engine::Image> beltImage;
    MEMBERS(ItemCommonBoard, Component, required(beltImage))
};
