#pragma once

#include "data/player/ItemData.h"
#include "engine/controls/Button.h"
#include "features/common/ItemThumbnails.h"

// Food for cards as a row of a list: the template Item/EnhancementItemRow.
class EnhancementItemView
    : public N7::UI::RecycleScrollView::BaseItem<engine::Shared<N7::Data::EnhancementItemData>> {
public:
    using Item = engine::Shared<N7::Data::EnhancementItemData>;

    engine::Ref<EnhancementItemThumbnail> thumbnail;
    engine::Ref<engine::Text> nameLabel, descriptionLabel, countLabel;
    engine::Ref<engine::Button> button;
    MEMBERS(EnhancementItemView, BaseItem,
            required(thumbnail, nameLabel, descriptionLabel, countLabel, button))

    void SetData(const Item& item) override;
    engine::Stream<Item> OnSetData() const { return onSetData; }
    // A pair's item names its two characters in place of the description.
    void SetPairEnhanceItemDescription(const N7::Data::EnhancementItemData& item);

private:
    engine::Subject<Item> onSetData;
};
