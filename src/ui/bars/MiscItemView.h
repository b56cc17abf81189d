#pragma once

#include "engine/controls/Button.h"
#include "engine/draw/Image.h"
#include "ui/lists/RecycleScrollView.h"

namespace N7::Data {
struct EvolutionItemData;
struct StaminaItemData;
}  // namespace N7::Data

namespace N7::Itemlist {

struct MiscItem {
    enum class ViewType { StaminaItem, BraveCoin, StoryItem };

    ViewType type = ViewType::StaminaItem;
    engine::Shared<Data::StaminaItemData> staminaItemData;
    engine::Shared<Data::EvolutionItemData> evolutionItemData;  // the story's item
    int64_t quantity = 0;                                       // of brave coins
};

// A row for a snack, the brave coins or an item of the story. Whoever shows it listens to its buttons.
class MiscItemView : public UI::RecycleScrollView::BaseItem<MiscItem> {
public:
    using ViewModel = MiscItem;
    using ViewType = MiscItem::ViewType;

    engine::Ref<engine::Text> title, countTxt, descTxt;
    engine::Ref<engine::Button> button, multiUseButton;  // one snack, or several at once
    engine::Ref<engine::Image> iconImg;
    MEMBERS(MiscItemView, BaseItem, required(title, countTxt, descTxt, button, multiUseButton, iconImg))

    static MiscItemView& Create(engine::Node* parent, bool worldPositionStays = false);

    void SetData(const ViewModel& vm) override;
    int MultiUseQuantity() const { return multiUseQuantity; }  // as it was when the row was drawn

private:
    template <class Item>
    void ShowItem(const Item& item);
    void OfferUse(const Data::StaminaItemData& snack);

    int multiUseQuantity = 0;
};

}  // namespace N7::Itemlist
