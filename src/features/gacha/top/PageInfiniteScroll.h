#pragma once

#include "engine/controls/ScrollView.h"
#include "engine/motion/Tween.h"
#include "features/gacha/top/BaseContainer.h"
#include "ui/lists/PageScroll.h"
#include "ui/lists/ToggleTab.h"

// Pages in a ring. The content is three views long and holds the previous, the present and the next page;
// after each move they change places, and the view jumps back to the middle.
class PageInfiniteScroll : public engine::Component,
                           public engine::IBeginDrag,
                           public engine::IDrag,
                           public engine::IEndDrag {
public:
    using Pages = std::vector<engine::Ref<N7::Gacha::Top::BaseContainer>>;
    enum class PageScrollType { HORIZONTAL, VERTICAL };

    engine::Ref<engine::ScrollView> scrollRect;  // none: the node's own
    // A vertical one moves, but does not rotate its pages.
    PageScrollType scrollType = PageScrollType::HORIZONTAL;
    bool overridePageSize = false;  // else a page is as large as the view
    engine::Vec2 pageSize;
    float minDuration = 0.5f;  // seconds that a move takes at most
    bool autoCreatePageToggle = true;
    engine::Ref<ToggleTab> PageToggle;
    engine::Ref<PageScrollButton> NextButton, PrevButton;
    engine::Ref<engine::Node> currentContainerObj, tmpContainer;
    MEMBERS(PageInfiniteScroll, Component, scrollRect, scrollType, overridePageSize, pageSize, minDuration,
            autoCreatePageToggle, PageToggle, NextButton, PrevButton,
            required(currentContainerObj, tmpContainer))

    // Changes as a move begins.
    engine::Value<int>& CurrentPage() { return currentPage; }
    engine::Value<int>& TappedTab() { return tappedTab; }
    // `num` tabs: fewer than pages when these repeat.
    void SetPage(int page, Pages list, int num);

    void OnStart() override;
    void OnBeginDrag(const engine::PointerEvent&) override;
    void OnDrag(const engine::PointerEvent& event) override;
    void OnEndDrag(const engine::PointerEvent&) override;

private:
    bool IsHorizontal() const { return scrollType == PageScrollType::HORIZONTAL; }
    bool CanTurn() const { return containerList.size() >= 3 && !isMoving; }
    int PageAt(int way) const;
    float Slot() const;  // 0 to 2, where the view stands
    void SetSlot(float slot);
    void CalculatePage();
    void Rest();
    void CreateTabs();
    void OnTab(int tab);
    void Turn(int way);
    bool FinishFling();
    void Arrange();

    Pages containerList;
    engine::Value<int> currentPage = 0, tappedTab = 0;
    engine::Tween movement;
    int tabCount = 0;
    float pageSpace = 0.5f;  // from one slot to the next, as a part of the whole way
    bool isMoving = false, isDragging = false;
    bool isFlung = false;        // the move follows a drag, and ends at once when the player turns on
    bool isDuplication = false;  // the drag began during a move, and does not count
};
ENUM_NAMES(PageInfiniteScroll::PageScrollType, HORIZONTAL, VERTICAL)
