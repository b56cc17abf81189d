#pragma once

#include "data/player/DataStore.h"
#include "engine/controls/Toggle.h"
#include "features/items/ItemRows.h"
#include "features/items/PairEnhancementItemDialog.h"
#include "ui/bars/MiscItemView.h"

namespace N7::Itemlist {

// Three tabs over one list: food for cards, stones for evolution, and all else. Each is drawn from the cache.
class ItemListView : public View::RecycleScrollContainer {
public:
    engine::Ref<engine::Node> counter;  // how full the box of food is
    engine::Ref<EnhancementItemView> enhancementRow;
    engine::Ref<EvolutionItemView> elementRow;
    engine::Ref<MiscItemView> miscRow;
    engine::Ref<engine::Toggle> elementItemButton, enhItemButton, miscItemButton;
    MEMBERS(ItemListView, RecycleScrollContainer,
            required(counter, enhancementRow, elementRow, miscRow, elementItemButton, enhItemButton,
                     miscItemButton))
    ACTIONS(ShowShopPopup)

    engine::Shared<PairItemDialogSetting> pairSetting = engine::MakeShared<PairItemDialogSetting>();

    // Fetches the three lists side by side, and shows that tab when the stones are there.
    void Load(int tab);
    int Tab() const;  // counted from the stones'
    void ShowShopPopup();
    void SetCounter(int count, int capacity) override;
    void OnStart() override;

private:
    std::array<engine::Ref<engine::Toggle>, 3> Tabs() const;
    engine::Routine LoadStones(int tab);
    static engine::Routine Read(Data::PlayerList list);
    void ShowCounter();
    void Redraw();
    void BeginTab(Utils::TextData::IDs title, engine::Rect cell);
    void SetEnhItem();
    void SetElementItem();
    void SetMiscItem();
    void OnNoodlesPressed(const Noodles& item, bool isLong);
    void UseSnack(const MiscItem& row, int quantity);

    engine::Ref<engine::Toggle> shownTab;
};

}  // namespace N7::Itemlist
