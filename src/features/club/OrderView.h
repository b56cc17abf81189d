/*
 * Declares the row for an order, the preview of a reward box and the dialog that shows the same
 * boxes by themselves. Both owners hold a vector of previews and fill it only through ShowBoxes;
 * what a single preview does with its box is private. The row gets its data through SetData and
 * gives it back through Shown, which is how the page learns what was clicked.
 */
#pragma once

#include "engine/controls/Button.h"
#include "features/club/BaseClubPage.h"
#include "features/common/ItemThumbnails.h"

namespace N7::ClubWorking {

// What one box of an order may hold.
class RewardItemPreview : public engine::Component {
public:
    using Previews = std::vector<engine::Ref<RewardItemPreview>>;

    // The container holds thumbnails made at run time and is emptied on each Reset.
    engine::Ref<engine::Node> questionMask, bg, itemContainer;
    // For categories that get no thumbnail built in itemContainer.
    engine::Ref<ItemThumbnail> thumb;
    engine::Ref<engine::Text> itemName;  // none: no words
    // Optional like itemName, but must be set wherever itemName is.
    engine::Ref<engine::Image> rarityIcon;
    MEMBERS(RewardItemPreview, Component, required(questionMask, bg, itemContainer, thumb), itemName,
            rarityIcon)

    // Those for which the order has no box are hidden.
    static void ShowBoxes(const Previews& previews, const Data::MasterClubWorkingOrderData& order);

private:
    void SetData(const Data::MasterClubWorkingOrderRewardBoxData& box);
    void Reset();
    void ShowName(const Data::MasterClubWorkingOrderRewardBoxData& box);
    // Takes the rarity index besides the sprite, because the spacing of the name depends on it.
    void ShowRarity(engine::Sprite mark, int index);
};

class PreviewOrderRewardDialog : public engine::Component {
public:
    // The vector's size is the limit on how many boxes can be seen.
    RewardItemPreview::Previews rewards;
    MEMBERS(PreviewOrderRewardDialog, Component, required(rewards))

    void Setup(const Data::MasterClubWorkingOrderData& master) {
        RewardItemPreview::ShowBoxes(rewards, master);
    }
};

// A stack of orders. Without one it is the notice that closes the list.
class OrderView : public UI::RecycleScrollView::BaseItem<Order> {
public:
    engine::Ref<engine::Text> title, countTxt, descTxt, needTime, timeLimit;
    // Exactly one of root and notice is active after SetData.
    engine::Ref<engine::Node> timeLimitRoot, root, notice;
    engine::Ref<ClubWorkingOrderThumbnail> orderIcon;
    RewardItemPreview::Previews rewards;
    engine::Ref<engine::Button> button;
    MEMBERS(OrderView, BaseItem,
            required(title, countTxt, descTxt, needTime, timeLimit, timeLimitRoot, root, notice, orderIcon,
                     rewards, button))
    ACTIONS(OpenRwardInfo)

    void SetData(const Order& order) override;
    const Order& Shown() const { return shown; }
    // Takes away the click, not the row: the order can still be read.
    void SetStartAvailable(bool show) { button->interactable = show; }
    void OpenRwardInfo();

private:
    void SetupView(const Data::Row<Data::MasterClubWorkingOrderData>& master, int quantity);

    // Null for the notice.
    Order shown;
};

}  // namespace N7::ClubWorking
