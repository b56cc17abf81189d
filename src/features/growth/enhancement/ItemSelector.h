#pragma once

#include "data/player/ItemData.h"
#include "engine/controls/Button.h"
#include "engine/draw/Text.h"

namespace N7::Card {

// Asks how many of an item to use, and tells how many will be left: the template Growth/ItemSelector.
class ItemSelector : public engine::Component {
public:
    engine::Ref<engine::Button> maxButton, plusButton, minusButton;
    engine::Ref<engine::Text> beforCount, afterCount, useCount, itemName, subName;
    engine::Ref<engine::Node> thumbTarget;
    MEMBERS(ItemSelector, Component,
            required(maxButton, plusButton, minusButton, beforCount, afterCount, useCount, itemName, subName,
                     thumbTarget))
    ACTIONS(Add, UseMost)

    int64_t ID = -1;  // of the player's item
    int Min = 0, Max = 0, Stock = 0;

    void Initialize(int min, int max);
    void Reset();
    // Both begin at `Min`.
    void SetData(const Data::EnhancementItemData& item);
    void SetData(const Data::AutoClearTicketData& ticket);

    int NumUse() const { return numUse; }
    // Within the range, of which `Max` has the last word. Tells nobody.
    void SetNumUse(int count);
    // After each press of a button, and each new item.
    engine::Stream<> onUpdateNum() const { return update; }

    void Add(int count);
    void UseMost() { Add(Max - numUse); }

private:
    void SetItem(const Data::BaseItemData& item, const Data::MasterItemData& master);
    void Setup();

    int numUse = 0;
    int displayMaxquantity = std::numeric_limits<int>::max();
    engine::Subject<> update;
};

}  // namespace N7::Card
