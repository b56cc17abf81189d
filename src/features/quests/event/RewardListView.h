/*
 * Declares the reward list of an event and the row it reuses while scrolling. The list builds a
 * RewardRow per reward, and the row view draws whichever one it is given.
 */
#pragma once

#include "data/master/EventTables.h"
#include "features/common/ItemWidgets.h"
#include "ui/lists/RecycleScrollView.h"

namespace N7::Event {

struct RewardRow {
    RewardData reward;
    // Worked out from the player's points when the list is set up, so it does not follow later
    // changes.
    bool isReceived = false;
};

class RewardNodeView : public UI::RecycleScrollView::BaseItem<RewardRow> {
public:
    engine::Ref<engine::Node> thumbBase, receivedStamp;
    engine::Ref<engine::Text> rewardName, needPoint, quantity;
    engine::Ref<ItemCommonBoard> itemCommonBoard;
    engine::Ref<engine::Image> nameLine;
    MEMBERS(RewardNodeView, BaseItem,
            required(thumbBase, receivedStamp, rewardName, needPoint, quantity, itemCommonBoard, nameLine))

    void SetData(const RewardRow& row) override;

    // Keeps the layout's colour before SetData can paint the line orange.
    void OnCreate() override { initializeColor = nameLine->color; }

private:
    // The picture of the present reward, replaced by the next SetData.
    engine::Ref<engine::Node> thumbnail;
    engine::Color initializeColor;
};

// The rewards in the order of their points; it moves to the last one that the player has reached.
class RewardListView : public engine::Component {
public:
    engine::Ref<UI::RecycleScrollView> scrollview;
    engine::Ref<engine::Text> stackPointLabel;
    engine::Ref<RewardNodeView> rewardNode;
    MEMBERS(RewardListView, Component, required(scrollview, stackPointLabel, rewardNode))

    void SetUp(int64_t points, const std::vector<RewardData>& rewards);
    // Index of the last reward reached, or 0 if there is none; expects ascending points.
    static int GetRewardIndex(int64_t points, const std::vector<RewardData>& rewards);

private:
    void MoveContent(int index);
};

}  // namespace N7::Event
