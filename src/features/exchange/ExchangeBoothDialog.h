/*
 * Declares the two dialogs around an exchange: one asks how many times to trade an offer, the
 * other reports what came of it. In the first the slider holds the chosen count: Step and ToMost
 * move it, and the caller reads it back through GetValue. The second is filled in one call, with
 * the offer, the count and whether something lacked room.
 */
#pragma once

#include "engine/controls/Slider.h"
#include "engine/scene/Routine.h"
#include "features/exchange/ExchangeItemNode.h"
#include "ui/dialogs/ModalObject.h"

namespace N7::ExchangeBooth {

// Asks how many times to exchange, and shows what will be left.
class ExchangeBoothDialog : public engine::Component {
public:
    engine::Ref<ConfirmExchangeItemNode> ware;
    engine::Ref<engine::Text> _AfterTxt, _BeforeTxt, _UsingNumTxt, exchangeText;
    engine::Ref<engine::Slider> slider;
    engine::Ref<engine::Button> exchangeButton, maxBtn, plusBtn, minusBtn;
    engine::Ref<engine::Image> haveItemIcon;
    MEMBERS(ExchangeBoothDialog, Component,
            required(ware, _AfterTxt, _BeforeTxt, _UsingNumTxt, exchangeText, slider, exchangeButton, maxBtn,
                     plusBtn, minusBtn, haveItemIcon))
    ACTIONS(Step, ToMost, OpenDetail)

    void SetData(const Offer& shown);
    // The slider works in floats and the cast drops any fraction, so 3.9 would count as 3.
    int GetValue() const { return static_cast<int>(slider->Get()); }

    // Works on the slider's own value, so that there is no second counter to keep in step.
    void Step(int by) { slider->SetValue(slider->Get() + static_cast<float>(by)); }
    void ToMost() { slider->SetValue(slider->most); }
    void OpenDetail();

private:
    void ShowQuantity();
    engine::Routine HideBehind(Modal details);

    Offer offer;
};

// Tells what has come, and what paid for it.
class ReceiveItemDialog : public engine::Component {
public:
    engine::Ref<engine::Text> title, explain, nameText, countText, storyName, itemName;
    engine::Ref<engine::Image> rarityIcon;
    engine::Ref<engine::Node> overflowNote;  // some of it waits in the present box
    MEMBERS(ReceiveItemDialog, Component,
            required(title, explain, nameText, countText, storyName, itemName, rarityIcon, overflowNote))

    void SetData(const Offer& offer, int count, bool lackedRoom);
};

}  // namespace N7::ExchangeBooth
