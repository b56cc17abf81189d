#pragma once

#include "features/cards/AccessoryThumbnailListController.h"
#include "features/cards/CardThumbListController.h"
#include "ui/lists/BaseScrollRect.h"

// The player's food as a column and as a row; a tap logs the item's id.
class ScrollRectExampleController : public engine::Component {
public:
    engine::Ref<N7::UI::BaseScrollRect> vertiacl, horizontal;
    engine::Ref<N7::UI::ItemCell> itemCell;
    MEMBERS(ScrollRectExampleController, Component, required(vertiacl, horizontal, itemCell))

    void OnStart() override;

private:
    void Fill(N7::UI::BaseScrollRect& list, N7::UI::LayoutGroupType type);
};

// The player's charms in a grid that uses its cells again.
class RecycleScrollSample : public engine::Component {
public:
    engine::Ref<N7::UI::RecycleScrollView> sc;
    engine::Ref<AccessoryThumbnail> cell;
    MEMBERS(RecycleScrollSample, Component, required(sc, cell))

    void OnCreate() override;
};

// The grids of charms and cards without a server: canned replies take the place of the player's own.
class ThumbListExample : public engine::Component {
public:
    engine::Ref<AccessoryThumbnailListController> accessoryListCtr;  // either may be missing
    engine::Ref<CardThumbListController> cardListCtr;
    MEMBERS(ThumbListExample, Component, accessoryListCtr, cardListCtr)

    void OnStart() override;
};

// A list made by hand, whose items know their number.
class ListController : public engine::Component {
public:
    engine::Ref<engine::Button> item;  // the original, hidden in the layout
    engine::Ref<engine::Node> parent;
    engine::Ref<engine::Text> detailText;
    MEMBERS(ListController, Component, required(item, parent, detailText))
    ACTIONS(AddElement, AddElementx10)

    void AddElement();
    void AddElementx10();
    void DetailSetting(int number);
};
