#pragma once

#include "features/items/ItemRows.h"
#include "ui/lists/MenuButton.h"
#include "ui/lists/SettingView.h"
#include "ui/lists/ThumbnailListView.h"

namespace N7::Itemlist {

using PlayerCharaType = View::Thumb::SettingView::PlayerCharaType;

struct PairItemDialogSetting {
    View::Thumb::ThumbnailListView::OrderType settingOrder{};
    std::vector<PlayerCharaType> settingCharaType{PlayerCharaType::All};  // or one or two characters
};

// The food of one pair, with both their faces.
class PairEnhancementItemNode : public View::Thumb::BaseThumb<Noodles> {
public:
    engine::Ref<Familiarity::FamiliarityCharaItemView> leftCharacterIcon, rightCharacterIcon;
    engine::Ref<engine::Text> quantity;
    engine::Ref<engine::Button> disposalButton;
    MEMBERS(PairEnhancementItemNode, BaseThumb,
            required(leftCharacterIcon, rightCharacterIcon, quantity, disposalButton))

    void SetData(const Noodles& item) override;
};

// All food for pairs, to be sorted, filtered by one or two characters, and sold.
class PairEnhancementItemDialog : public engine::Component, public ModalBase {
public:
    engine::Ref<View::Thumb::ThumbnailListView> view;
    engine::Ref<View::Thumb::NarrowIconView> narrowIconView;
    engine::Ref<PairEnhancementItemNode> original;
    MEMBERS(PairEnhancementItemDialog, Component, required(view, narrowIconView, original))

    // Each choice of the player goes into `kept` at once.
    void SetData(std::vector<Noodles> items, engine::Shared<PairItemDialogSetting> kept);

private:
    void SetThumbnail();
    std::vector<Noodles> FilterData() const;
    void SetUpPanel(View::Thumb::SettingView& panel);
    void SetSortDaialog(View::Thumb::SettingView& panel);
    void SaveState(View::Thumb::SettingView& panel, PlayerCharaType type, bool isAdd);
    bool CheckInit() const { return setting->settingCharaType == std::vector{PlayerCharaType::All}; }

    std::vector<Noodles> data;
    engine::Shared<PairItemDialogSetting> setting;
    engine::Ref<SortComponent> charaComponent;
};

}  // namespace N7::Itemlist
