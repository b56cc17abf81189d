#pragma once

#include "engine/draw/Image.h"
#include "engine/draw/Text.h"

namespace N7::Card::Enhancement {

// What something costs in coins, and what the purse holds before and after: the template Card/Payment. It
// only draws; whether the player may go on is for its screen to say.
class PaymentInfoView : public engine::Component {
public:
    engine::Ref<engine::Text> currentCashLabel, requiredCashLabel, resultCashLabel;
    engine::Ref<engine::Image> moneyShortBg;
    MEMBERS(PaymentInfoView, Component,
            required(currentCashLabel, requiredCashLabel, resultCashLabel, moneyShortBg))

    void Reset() { SetData(0); }
    void SetData(int64_t requireValue);
};

}  // namespace N7::Card::Enhancement
