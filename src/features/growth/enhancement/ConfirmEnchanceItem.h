/*
 * Declares the dialog part that sets an item's stock against the count to be eaten and shows the
 * price, all of it written by one call to SetupData.
 */
#pragma once

#include "data/player/CardData.h"
#include "data/player/ItemData.h"
#include "features/common/PaymentInfoView.h"

// The body of the dialog that asks before a meal.
class ConfirmEnchanceItem : public engine::Component {
public:
    // Parent of the item's thumbnail, which is created at run time and fitted to it.
    engine::Ref<engine::Node> itemSlot;
    engine::Ref<engine::Text> itemLabel, charaNameLabel, itemRequiredLabel, itemCurrentLabel, itemLeftLabel;
    engine::Ref<N7::Card::Enhancement::PaymentInfoView> consumeCoinDisplay;
    MEMBERS(ConfirmEnchanceItem, Component,
            required(itemSlot, itemLabel, charaNameLabel, itemRequiredLabel, itemCurrentLabel, itemLeftLabel,
                     consumeCoinDisplay))

    void SetupData(const N7::Data::CardData& targetCard, const N7::Data::EnhancementItemData& item,
                   int useItem);
};
