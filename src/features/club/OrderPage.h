#pragma once

#include "features/club/OrderView.h"
#include "ui/lists/SettingView.h"

namespace N7::ClubWorking {

// Which order is it to be? Opened without a slot, the page takes the first free one.
class OrderPage : public BaseClubPage {
public:
    enum class SortType { Rarity, DateRecieved, UseLimit, UseTime };

    engine::Ref<View::Thumb::ThumbnailListView> scrollRect;
    engine::Ref<OrderView> orderTemplate;
    engine::Ref<engine::Node> maxNotice, noOrderMessage;
    MEMBERS(OrderPage, BaseClubPage, required(scrollRect, orderTemplate, maxNotice, noOrderMessage))

    void OnCreate() override;
    void OnAppearWindow(const std::any& data) override;
    void OnDissapearWindow() override;

private:
    void OnAppearWindowDirect(const std::vector<Slot>& slots);
    void LoadOrders();
    void Setup(const std::vector<Order>& orders);
    Modal MakeSortDialog();
    void CreateOrderList();
    void SortData();
    void SetContentSize();
    void Choose(const Order& order);
    void ShowSlotNotAvailable();
    void ShowOrderNotAvailable();

    std::vector<Order> shown;  // an empty one stands for the notice
    engine::Subscription shopping;
    SortType sortType = SortType::Rarity;
};

ENUM_NAMES(OrderPage::SortType, Rarity, DateRecieved, UseLimit, UseTime)

}  // namespace N7::ClubWorking
