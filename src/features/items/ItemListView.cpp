/*
 * Draws the player's items as one list behind three tabs, built from the cached data. Load starts
 * three reads, and a tab is first shown once the stones are in. From then on a switch of tab, a
 * change in the lists or a visit to the shop leads to Redraw, which goes by shownTab: the tab's
 * method clears the list, gathers fresh rows and subscribes to their buttons. A press ends in a
 * sale, a description, the dialog of pairs or the use of a snack.
 */
#include "features/items/ItemListView.h"

#include "app/text/TextIds.h"
#include "app/touch/LongPressTrigger.h"
#include "assets/Conductor.h"
#include "assets/SEList.h"
#include "data/api/Busy.h"
#include "data/api/PlayerLists.h"
#include "data/master/MasterDataStore.h"
#include "data/player/DataStore.h"
#include "data/player/UserManager.h"
#include "features/common/Destination.h"
#include "features/common/ScrollBack.h"
#include "screens/ScenePathList.h"
#include "ui/bars/HeaderUI.h"
#include "ui/bars/StaminaItemDialog.h"
#include "ui/dialogs/Dialog.h"
#include "ui/lists/EmptyScrollPlaceholder.h"

namespace N7::Itemlist {

COMPONENT(ItemListView)

using Data::DataStore;
using Data::EvolutionItemData;
using Utils::TextData;
using IDs = TextData::IDs;

namespace {

constexpr engine::Rect RowCell{{-488, 122}, {973, 224}}, StonesCell{{-488, 160}, {977, 320}};

// Those that the tables know.
template <class T>
std::vector<engine::Shared<T>> RecordsOf(const DataStore::List<T>& list) {
    std::vector<engine::Shared<T>> records;
    // A null list gives no records, so callers needn't check for it.
    if (list)
        for (const auto& [id, record] : *list)
            if (record->MasterData())
                records.push_back(record);
    return records;
}

// Records with a quantity of 0 stay in: the dialog shows them too, with their disposal button
// switched off.
std::vector<Noodles> PairItems() {
    auto items = RecordsOf(DataStore::EnhancementItemData());
    std::erase_if(items, [](const Noodles& item) { return !item->PairItem(); });
    return items;
}

// The food of pairs is added up in one row.
std::vector<Noodles> GetEnhItemData() {
    auto rows = RecordsOf(DataStore::EnhancementItemData());
    std::erase_if(rows, [](const Noodles& item) { return item->PairItem(); });
    const auto pairs = PairItems();
    // Pairs with 3, 0 and 5 left become one row of 8. When the sum is 0 there is no row for them
    // at all.
    int sum = 0;
    for (const Noodles& item : pairs)
        sum += item->quantity;
    if (sum > 0) {
        // The row is a copy of the first pair's record, because the next line overwrites the
        // quantity and the record in the store must keep its own. The copy is still a pair item,
        // which is how SetItemData and OnNoodlesPressed recognise the row, and it is sorted by
        // that first record's priority.
        rows.push_back(engine::MakeShared<Data::EnhancementItemData>(*pairs.front()));
        rows.back()->quantity = sum;
    }
    std::ranges::stable_sort(rows, {}, [](const Noodles& item) { return item->MasterData()->priority; });
    return rows;
}

// The row of the pairs stands for all of them, so it names nobody and shows nobody's face.
void SetItemData(EnhancementItemView& view, const Data::EnhancementItemData& item) {
    view.SetButtonText(item.PairItem() ? IDs::It_UI_Confirm : IDs::It_UI_Sale);
    // Set for both kinds of row, since a recycled view may have shown the other kind before.
    view.ChangeVisibleCharaIcon(!item.PairItem());
    if (!item.PairItem())
        return;
    view.title->text = "ふたりの旅めん";
    view.descTxt->text = "なかよしのふたりが分けあう旅めん。\nだれのものかは「確認」で見られます。";
}

// Needs the list of stones in the cache, as it is dereferenced unchecked; SetElementItem asks for
// it first. A stone that the player has no record of gets a new one with only its master id, so
// that its slot can still be drawn and described.
engine::Shared<EvolutionItemData> HeldOrNone(int64_t masterId) {
    for (const auto& [id, stone] : *DataStore::EvolutionItemData())
        if (stone->master_id == masterId)
            return stone;
    const auto none = engine::MakeShared<EvolutionItemData>();
    none->master_id = masterId;
    return none;
}

// The tens digit of a stone's id is its size, from 1 to 3.
std::vector<StoneSizes> GetStoneRows() {
    const auto all = Data::MasterDataStore::GetEvolutionItemData();
    std::vector masters(all.begin(), all.end());
    // Sorted by id, the kinds come out in the order of their lowest id.
    std::ranges::sort(masters, {}, [](const auto& master) { return master->id; });
    std::vector<StoneSizes> rows;
    for (const auto& master : masters) {
        // An id ending in 23 gives 23 / 10 = 2, which goes into data[1]. Ids whose tens digit is 0
        // or above 3 are left out, and those from StoryStartID on belong to the third tab.
        const int64_t size = master->id % 100 / 10;
        if (master->id >= EvolutionItemData::StoryStartID || size < 1 || size > 3)
            continue;
        const std::string kind = Data::OrEmpty(master->type_name);
        // The sizes of a kind meet in one row by their type name. A new row goes in at the end,
        // and the iterator is taken from insert because the vector may have moved its contents.
        auto row = std::ranges::find(rows, kind, &StoneSizes::name);
        if (row == rows.end())
            row = rows.insert(row, StoneSizes{kind, {}});
        row->data[size - 1] = HeldOrNone(master->id);
    }
    return rows;
}

// Snacks come first, then the coins if there are any, then the story items by id. Only the snacks'
// rows carry staminaItemData, and the presses are told apart by that.
std::vector<MiscItem> GetMiscRows() {
    using enum MiscItem::ViewType;
    std::vector<MiscItem> rows;
    for (const auto& snack : StaminaItems::Held())
        rows.push_back({.type = StaminaItem, .staminaItemData = snack});
    if (const int64_t coins = UserManager::IData().GetDisplayBraveCoinPoint(); coins > 0)
        rows.push_back({.type = BraveCoin, .quantity = coins});
    auto items = RecordsOf(DataStore::EvolutionItemData());
    std::ranges::stable_sort(items, {}, [](const auto& item) { return item->master_id; });
    for (const auto& item : items)
        if (item->master_id >= EvolutionItemData::StoryStartID)
            rows.push_back({.type = StoryItem, .evolutionItemData = item});
    return rows;
}

}  // namespace

// This order is the number that Load takes and Tab gives, and the scene keeps it as its place.
// Another order would open kept places on the wrong tab.
std::array<engine::Ref<engine::Toggle>, 3> ItemListView::Tabs() const {
    return {elementItemButton, enhItemButton, miscItemButton};
}

int ItemListView::Tab() const {
    const auto tabs = Tabs();
    // Before a tab is shown the search ends at 3, and 3 % 3 gives 0, the stones' tab.
    return static_cast<int>(std::ranges::find(tabs, shownTab) - tabs.begin()) % std::ssize(tabs);
}

void ItemListView::OnStart() {
    for (const auto& tab : Tabs())
        tab->Changed().Subscribe(this, [this, tab](bool isOn) {
            // Going off needs no work, as the tab that goes on does the redraw. A tab that is
            // already shown is skipped too, which lets LoadStones switch its toggle on without a
            // second redraw.
            if (!isOn || tab == shownTab)
                return;
            if (shownTab)  // the one that is on at the start makes no sound
                Sound::Conductor::PlaySE(Sound::SEList::system_se_common_button);
            shownTab = tab;
            // Redraw keeps the scroll position it finds, so a new tab must be put at the top
            // before it.
            recScroll->JumpToY(0, false);
            Redraw();
        });
    recScroll->Outgrown().Subscribe(this, [this] { Redraw(); });
    UserManager::IData().BoxCapacity.Subscribe(this, [this](int32_t) { ShowCounter(); });
    // Whoever buys, eats or sells does so in a dialog or a shop above the list.
    using enum Data::PlayerList;
    // The lists can change before LoadStones has chosen a tab, and then there is nothing to redraw
    // yet.
    const auto redraw = [this] {
        if (shownTab)
            Redraw();
    };
    DataStore::Changes(EvolutionItems, EnhancementItems, StaminaItems).AtEndOfFrame().Subscribe(this, redraw);
    Scene::Destination::AfterEachShopVisit(*this, redraw);  // after a refill fewer snacks are needed
}

void ItemListView::Load(int tab) {
    using enum Data::PlayerList;
    Start(LoadStones(tab));
    Start(Read(EnhancementItems));
    Start(Read(StaminaItems));
}

engine::Routine ItemListView::Read(Data::PlayerList list) {
    // As a local of the coroutine it lives until Renew is done, not just until the first
    // suspension.
    const Busy busy;
    co_await Renew(list);
}

engine::Routine ItemListView::LoadStones(int tab) {
    co_await Read(Data::PlayerList::EvolutionItems);
    Utils::EmptyScrollPlaceholderExtension::SetupPlaceHolder(*recScroll->scrollRect);
    // Set before the toggle goes on, so that the handler in OnStart finds the tab already shown
    // and leaves the drawing to the call below. The tab must be from 0 to 2, or at() throws.
    shownTab = Tabs().at(static_cast<size_t>(tab));
    shownTab->SetOn(true);
    Redraw();
}

void ItemListView::Redraw() {
    // Read before the rows are removed, and put back after the new ones are in, so that a sale or
    // a used snack doesn't throw the player back to the top.
    const float scrolled = recScroll->scrollRect->Scrolled().y;
    counter->SetActive(shownTab == enhItemButton);
    if (shownTab == enhItemButton)
        SetEnhItem();
    else if (shownTab == miscItemButton)
        SetMiscItem();
    else
        SetElementItem();
    View::ScrollBackTo(*recScroll, scrolled);
}

void ItemListView::BeginTab(IDs title, engine::Rect cell) {
    titleTxt->text = TextData::Get(title).text;
    recScroll->RemoveAllItems();
    recScroll->SetLayout(1, 10, 2, cell, recScroll->spacing, recScroll->padding);
}

void ItemListView::SetCounter(int count, int capacity) {
    minCountTxt->text = Format("{0}/{1}", count, capacity);
}

void ItemListView::ShowCounter() {
    // The capacity can change while the food is not yet cached; the text then stays as it is.
    if (DataStore::EnhancementItemData())
        SetCounter(DataStore::DisplaySumEnhancementItem(), *UserManager::IData().BoxCapacity);
}

void ItemListView::ShowShopPopup() {
    HeaderUI::LoadShop(Scene::ScenePathList::BuyBoxCapacity);
}

// --- Food for cards

void ItemListView::SetEnhItem() {
    BeginTab(IDs::EnhanceMaterial, RowCell);
    // Shared with the handlers below, which look the item up by the row's index at the time of the
    // press: by then a recycled row may show another item than it did here.
    const auto items = engine::MakeShared<std::vector<Noodles>>(GetEnhItemData());
    for (const auto& item : recScroll->Setup<Noodles>(items, *enhancementRow)) {
        auto* row = static_cast<EnhancementItemView*>(item.get());
        // This serves the data that a row gets later. The rows just set up had theirs before
        // anyone subscribed, so they are done by hand below.
        row->OnSetData().Subscribe(row, [row](const Noodles& shown) { SetItemData(*row, *shown); });
        // A negative index turns into a huge one by the cast and fails the same check.
        if (const auto index = static_cast<size_t>(row->DataIndex()); index < items->size())
            SetItemData(*row, *items->at(index));
        OnLongPointerDownAsObservable(row->button->node).Subscribe(row, [this, row, items](bool isLong) {
            OnNoodlesPressed(items->at(row->DataIndex()), isLong);
        });
    }
    ShowCounter();
}

void ItemListView::OnNoodlesPressed(const Noodles& item, bool isLong) {
    // The row of pairs opens its dialog on a short and a long press alike. For other food a long
    // press describes it, and so does a short one when none is left, as there is nothing to sell.
    // The dialog gets the shared pairSetting, so its choices outlast it.
    if (item->PairItem())
        DialogInTurn<PairEnhancementItemDialog>("Layouts/Prefabs/Item/PairEnhancementItemDialog",
                                                [setting = pairSetting](PairEnhancementItemDialog& dialog) {
                                                    dialog.SetData(PairItems(), setting);
                                                });
    else if (isLong || item->quantity < 1)
        Describe(*item);
    else
        Utils::ModalUtil::DisposeEnhacementItem(item, {});
}

// --- Stones, and all else

void ItemListView::SetElementItem() {
    BeginTab(IDs::ElementItem, StonesCell);
    if (DataStore::EvolutionItemData())
        recScroll->Setup<StoneSizes>(GetStoneRows(), *elementRow);
}

void ItemListView::SetMiscItem() {
    BeginTab(IDs::Misc, RowCell);
    const auto items = engine::MakeShared<std::vector<MiscItem>>(GetMiscRows());
    for (const auto& item : recScroll->Setup<MiscItem>(items, *miscRow)) {
        auto* row = static_cast<MiscItemView*>(item.get());
        OnLongPointerDownAsObservable(row->button->node).Subscribe(row, [this, row, items](bool isLong) {
            const MiscItem& shown = items->at(row->DataIndex());
            // A long press describes a snack and a short one uses a single piece. Rows of coins
            // and story items pass to UseSnack, which does nothing without a snack.
            if (isLong && shown.staminaItemData)
                Describe(*shown.staminaItemData);
            else
                UseSnack(shown, 1);
        });
        row->multiUseButton->Clicked().Subscribe(
            row, [this, row, items] { UseSnack(items->at(row->DataIndex()), row->MultiUseQuantity()); });
    }
}

// The callback reads the snacks anew, and the subscription in OnStart redraws the list when they
// change. It is bound to the life of this view, which may be gone by then.
void ItemListView::UseSnack(const MiscItem& row, int quantity) {
    if (row.staminaItemData)
        StaminaItems::ProcessUseStaminaItem(
            row.staminaItemData, [] {}, quantity,
            engine::WhenAlive(this, [this] { Start(Read(Data::PlayerList::StaminaItems)); }));
}

}  // namespace N7::Itemlist
