#pragma once

#include "features/quests/sortie/FriendCell.h"
#include "screens/BaseView.h"

// The friends and guests of whom one comes along to the chosen stage. They stand in the server's order until
// the player sorts them.
class SelectFriendPage : public N7::View::BaseView {
public:
    enum class OrderType { Ascending, Descending };

    engine::Ref<engine::Node> contentView;
    engine::Template cell;
    std::vector<engine::Ref<N7::Utils::ImageSwapper>> enemyElements;
    engine::Ref<engine::Button> refreshButton;
    engine::Ref<engine::Text> orderLabel, stageName;
    engine::Ref<engine::Node> nobody;  // says that the filter leaves no row
    MEMBERS(SelectFriendPage, BaseView,
            required(contentView, cell, enemyElements, refreshButton, orderLabel, stageName, nobody))
    ACTIONS(OpenSort, OnChangeSort, Refresh, OnClose)

    void OpenSort() { Start(AskHowToSort()); }
    void OnChangeSort();
    void OnSort();
    // The button's: it rests for some seconds afterwards.
    void Refresh();
    void OnReloadFriend();
    void OnClose();

    void OnStart() override;

private:
    engine::Routine Load();
    engine::Routine AskHowToSort();
    void CreateFriend(const FriendCell::Supporter& data, bool isGuest);

    FriendSortType sortType = FriendSortType::Level;
    OrderType orderType = OrderType::Ascending;
    N7::Data::Element attributeType = N7::Data::Element::All;
};
