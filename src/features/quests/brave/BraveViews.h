#pragma once

#include "data/player/BraveSystemComponentData.h"
#include "data/player/ItemData.h"
#include "data/rules/LogicUtil.h"
#include "engine/controls/Button.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "ui/dialogs/ModalComponent.h"

namespace N7::BraveSystem {

using Lesson = Data::BraveSystemComponentData;
using Price = Utils::BraveSystemEnhamcementRequireData;

// A number beside an icon.
class ResourceView : public engine::Component {
public:
    engine::Ref<engine::Text> quantity;
    engine::Ref<engine::Image> icon;
    int displayQuantityLimit = 999;
    bool enableFormat = false;  // thousands are parted
    MEMBERS(ResourceView, Component, required(quantity, icon), displayQuantityLimit, enableFormat)

    int Quantity() const { return shown; }  // no more than the limit
    void SetQuantity(int value);
    void SetEnableFormat(bool enable);
    void SetIcon(const engine::Sprite& sprite) { icon->sprite = sprite; }
    void SetData(const Data::EvolutionItemData& item) { SetQuantity(item.quantity); }
    void SetData(int64_t /*itemId*/, int count) { SetQuantity(count); }
    // The player's stock of that evolution item, up to 9999.
    void SetData(int64_t itemIdType);

private:
    int shown = 0;
};

// A lesson in the list, with the price of its next level.
class ItemView : public engine::Component {
public:
    engine::Ref<engine::Text> nameTxt, datailTxt, levelTxt;
    engine::Ref<engine::Button> button;
    engine::Ref<engine::Image> iconImg;
    engine::Ref<ResourceView> braveCoinView;
    MEMBERS(ItemView, Component, required(nameTxt, datailTxt, levelTxt, button, iconImg, braveCoinView))

    const Lesson& ComponentData() const { return comp; }
    const Price& RequireData() const { return require; }
    void SetData(const Lesson& component, const Price& price);

private:
    Lesson comp;
    Price require;
};

// What a lesson has become.
class ResultView : public engine::Component {
public:
    engine::Ref<engine::Text> nameTxt, datailTxt, levelTxt;
    MEMBERS(ResultView, Component, required(nameTxt, datailTxt, levelTxt))

    void SetData(const Lesson& data);
};

// Asks before a lesson is deepened, and stays to show the result.
class ConfirmDialog : public engine::Component, public ModalBase {
public:
    engine::Ref<engine::Text> nameTxt, datailTxt, levelTxt, nextDatailTxt, nextlevelTxt;
    engine::Ref<engine::Text> maxBraveCoinTxt, maxResourceTxt;  // what the player has
    engine::Ref<engine::Button> submitButton;
    engine::Ref<engine::Image> iconImg;
    engine::Ref<ResourceView> braveCoinView;
    engine::Ref<engine::Node> confirmView, charaTarget;
    engine::Ref<ResultView> resultView;
    MEMBERS(ConfirmDialog, Component,
            required(nameTxt, datailTxt, levelTxt, nextDatailTxt, nextlevelTxt, maxBraveCoinTxt,
                     maxResourceTxt, submitButton, iconImg, braveCoinView, confirmView, charaTarget,
                     resultView))

    void SetData(const Price& require, const Lesson& data);
    void RecieveResult(const Lesson& data);
};

// The player's stock of that evolution item; empty when he has none.
engine::Shared<Data::EvolutionItemData> StockOf(int64_t itemIdType);

}  // namespace N7::BraveSystem
