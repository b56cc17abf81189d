#pragma once

#include "app/text/TextData.h"
#include "data/player/ItemData.h"
#include "engine/controls/Button.h"
#include "features/common/FamiliarityCharaItemView.h"
#include "features/common/ItemThumbnails.h"

namespace N7::Itemlist {

using Noodles = engine::Shared<Data::EnhancementItemData>;

// Food for cards as a row of a list. Whoever shows it listens to its button.
class EnhancementItemView : public UI::RecycleScrollView::BaseItem<Noodles> {
public:
    using Item = Noodles;

    engine::Ref<engine::Text> title, countTxt, descTxt;
    engine::Ref<engine::Button> button;
    engine::Ref<EnhancementItemThumbnail> thumb;
    engine::Ref<engine::Node> pairItemDetail;  // may be absent, with the two characters in it
    engine::Ref<Familiarity::FamiliarityCharaItemView> leftCharacter, rightCharacter;
    MEMBERS(EnhancementItemView, BaseItem, required(title, countTxt, descTxt, button, thumb), pairItemDetail,
            leftCharacter, rightCharacter)

    void SetData(const Item& item) override;
    engine::Stream<Item> OnSetData() const { return onSetData; }
    // A pair's item shows its two characters in place of the description.
    void SetPairEnhanceItemDescription(const Data::EnhancementItemData& item);
    void SetButtonText(Utils::TextData::IDs textId);
    void ChangeVisibleCharaIcon(bool visible) { thumb->ChangeVisibleCharaIcon(visible); }

private:
    engine::Subject<Item> onSetData;
};

}  // namespace N7::Itemlist
