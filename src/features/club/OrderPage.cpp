/*
 * Shows the player's orders and passes the chosen one on with a slot. Each appearance hides the
 * old content, makes sure of a slot if it can, then asks the root controller for orders; Setup
 * filters them into shown, and CreateOrderList sorts that vector and builds the rows from it.
 * Sorting, direction and list growth lead back to CreateOrderList without a new request. A click
 * ends in Choose, which writes the order into slotData and moves to the next page.
 */
#include "features/club/OrderPage.h"

#include <limits>

#include "app/text/TextIds.h"
#include "app/time/UnixTime.h"
#include "features/club/RootController.h"
#include "ui/dialogs/Dialog.h"

namespace N7::ClubWorking {

using Utils::TextData;
using View::Thumb::SettingView;
using View::Thumb::ThumbnailListView;
using SortType = OrderPage::SortType;

namespace {

// From this many stacks on, the closing notice is an entry of the list itself; below it, the
// separate maxNotice node is shown instead.
constexpr size_t StacksThatFillThePage = 3;
constexpr float NoticeHeight = 100;

const SettingView::Labels<SortType> sortLabels{
    {SortType::Rarity, TextData::IDs::Rarity},
    {SortType::DateRecieved, TextData::IDs::Deck_Label_DateRecieved},
    {SortType::UseLimit, TextData::IDs::Cl_Use_Limit},
    {SortType::UseTime, TextData::IDs::Cl_Use_Time}};

int64_t KeyOf(const Data::ClubWorkingOrderData& order, SortType type) {
    switch (type) {
        case SortType::Rarity:
            return order.MasterData()->rarity;
        case SortType::DateRecieved:
            return order.id;
        case SortType::UseTime:
            return order.MasterData()->duration;
        // Leaves the switch because this key has to be computed: the end may be absent, and such
        // an order then gets the lowest possible key.
        case SortType::UseLimit:
            break;
    }
    const auto end = order.ExpiredAt();
    return end ? Utils::UnixTime::FromDateTime(*end) : std::numeric_limits<int64_t>::min();
}

}  // namespace

COMPONENT(OrderPage)

void OrderPage::OnCreate() {
    // A new direction needs the rows rebuilt, since SortData asks scrollRect to compare the keys.
    scrollRect->AsChangeOrderObservable().Subscribe(this, [this] { CreateOrderList(); });
    scrollRect->Outgrown().Subscribe(this, [this] { CreateOrderList(); });
}

void OrderPage::OnAppearWindow(const std::any& data) {
    BaseClubPage::OnAppearWindow(data);
    // Hidden until Setup knows which of them apply, so an earlier visit's list doesn't show while
    // orders load.
    for (engine::Node* part : {scrollRect->node, maxNotice.get(), noOrderMessage.get()})
        part->SetActive(false);
    // The root controller drops its stored orders before it sends this signal, so the cached load
    // in LoadOrders really asks again. The subscription ends when the page disappears.
    shopping = Screen().OnShopClosed().Subscribe(this, [this] { LoadOrders(); });
    if (slotData)
        LoadOrders();
    else
        Screen().LoadSlot([this](const std::vector<Slot>& slots) { OnAppearWindowDirect(slots); }, true);
}

void OrderPage::OnDissapearWindow() {
    BaseClubPage::OnDissapearWindow();
    shopping.End();
}

void OrderPage::OnAppearWindowDirect(const std::vector<Slot>& slots) {
    const auto idle = std::ranges::find_if(slots, [](const Slot& slot) { return !slot->club_working_id; });
    // A copy, so that SetOrderData in Choose doesn't write into the slot list the controller
    // keeps. With no idle slot slotData stays null; the orders are still listed, but their buttons
    // are disabled.
    if (idle != slots.end())
        slotData = engine::MakeShared<Data::ClubWorkingSlotData>(**idle);
    LoadOrders();
}

void OrderPage::LoadOrders() {
    Screen().LoadOrder([this](const std::vector<Order>& orders) { Setup(orders); }, true);
}

void OrderPage::Setup(const std::vector<Order>& orders) {
    shown.clear();
    std::ranges::copy_if(orders, std::back_inserter(shown), &Data::ClubWorkingOrderData::IsAvailable);
    // Counts the orders before filtering. With four orders of which one is no longer available,
    // shown gets three and then an empty entry, and maxNotice stays hidden.
    const bool isFilled = orders.size() >= StacksThatFillThePage;
    if (isFilled)
        shown.emplace_back();
    maxNotice->SetActive(!isFilled);
    noOrderMessage->SetActive(orders.empty());
    scrollRect->node->SetActive(!orders.empty());

    // Each load, also one after a shop visit, goes back to rarity, descending.
    sortType = SortType::Rarity;
    scrollRect->SetMenu(ThumbnailListView::OrderType::Descending);
    scrollRect->SetChangeParameter({});
    scrollRect->settingView = MakeSortDialog();
    CreateOrderList();
}

Modal OrderPage::MakeSortDialog() {
    // Shared by the fill and cancel callbacks. The sort buttons change sortType at once, so the
    // value held at opening is kept here and put back on cancel; only success rebuilds the list.
    const auto before = std::make_shared<SortType>();
    const auto fill = [this, before](ModalComponents& parts, const auto&, const auto&) {
        *before = sortType;
        auto& panel = *parts["base"]->FetchComponent<SettingView>();
        panel.SetTitle(TextData::Get(TextData::IDs::DisplayOrder).text);
        panel.Clear();
        panel.SetReset({});
        panel.InsertSortItem<SortType>(
            "", SettingView::SortButton, SettingView::SortColumn, [this](SortType type) { sortType = type; },
            sortType, sortLabels, "表示順");
    };
    return ModalObject::CreateModal(scrollRect->settingViewTemplate.path)
        ->OnInit(engine::WhenAlive(this, fill))
        ->OnSuccess(engine::WhenAlive(this, [this](ModalComponents&) { CreateOrderList(); }))
        ->OnCancel(engine::WhenAlive(this, [this, before] { sortType = *before; }));
}

void OrderPage::CreateOrderList() {
    SortData();
    scrollRect->SetOpenListDetailViewButtonText(sortLabels.at(sortType));
    scrollRect->RemoveAllItems();
    for (const auto& item : scrollRect->Setup(shown, *orderTemplate)) {
        auto* view = static_cast<OrderView*>(item.get());
        // Asks the view for its order at the moment of the click instead of capturing one now, so
        // the choice matches what the row then shows.
        view->button->Clicked().Subscribe(view, [this, view] { Choose(view->Shown()); });
        view->SetStartAvailable(slotData != nullptr);
    }
    // Runs after this call has returned, when the list has already been filled.
    engine::AfterFrames().Subscribe(this, [this] { SetContentSize(); });
}

void OrderPage::SortData() {
    std::ranges::stable_sort(shown, [this](const Order& a, const Order& b) {
        // The empty entry stays last in both directions: order against empty gives true, empty
        // against order gives false, and two empties count as equal, as a strict ordering
        // requires.
        if (!a || !b)
            return a && !b;
        const int result = scrollRect->GetSortResult(KeyOf(*a, sortType), KeyOf(*b, sortType));
        // Equal keys fall back to ascending master_id, whatever the direction.
        return result != 0 ? result < 0 : a->master_id < b->master_id;
    });
}

// The notice at the end needs less than a whole cell.
void OrderPage::SetContentSize() {
    // Without the notice shown holds at most two entries, so reaching three means that its last
    // entry is the notice.
    if (shown.size() < StacksThatFillThePage)
        return;
    const auto rows = static_cast<float>(shown.size() - 1);
    const ThumbnailListView& list = *scrollRect;
    engine::Node& content = *list.scrollRect->content;
    // Five entries make four rows: four cell heights, three gaps, both paddings and 100 for the
    // notice. This counts on one entry per row.
    content.SetSize({content.Size().x, list.cellRect.size.y * rows + list.spacing.y * (rows - 1) +
                                           list.padding.top + list.padding.bottom + NoticeHeight});
}

void OrderPage::Choose(const Order& order) {
    if (!slotData)
        return ShowSlotNotAvailable();
    // Checked again because an order can run out between Setup and the click.
    if (!order->IsAvailable())
        return ShowOrderNotAvailable();
    slotData->SetOrderData(order);
    GotoNextPage(slotData);
}

void OrderPage::ShowSlotNotAvailable() {
    Notice("Warning", "Cl_Slot_Not_Available", "Ok");
}

void OrderPage::ShowOrderNotAvailable() {
    Notice("Warning", "Cl_Order_Expired", "Ok");
}

}  // namespace N7::ClubWorking
