#pragma once

#include <functional>
#include <vector>

#include "app/touch/LongPressTrigger.h"
#include "engine/controls/Button.h"
#include "engine/controls/ScrollView.h"
#include "engine/controls/Toggle.h"
#include "engine/motion/Tween.h"

class N7Toggle;
class ToggleTab;

// An arrow that leads to the next page. It blinks and slides while it can be pressed.
class PageScrollButton : public engine::Component {
public:
    engine::Ref<engine::Button> button;  // none: the node's own
    bool right = true;                   // where it points
    MEMBERS(PageScrollButton, Component, button, right)

    bool Interactable() { return Own().interactable; }
    void SetInteractable(bool interactable);
    void Blink(bool isActive);
    engine::Button& Own();

private:
    engine::Tween seq;
};

// Divides what a scroll view shows into pages as large as the view: after a drag one of them comes to rest.
// Tabs and arrows are optional.
class PageScroll : public engine::Component, public IPageScroll {
public:
    enum class PageScrollType { HORIZONTAL, VERTICAL };

    engine::Ref<engine::ScrollView> scrollRect;  // none: the node's own
    PageScrollType scrollType = PageScrollType::HORIZONTAL;
    bool overridePageSize = false;  // `pageSize` counts, not the view's size
    engine::Vec2 pageSize;
    float minDuration = 0.5f;           // seconds that turning a page takes at most
    bool autoCreatePageToggle = false;  // a tab for each page
    engine::Ref<ToggleTab> PageToggle;
    engine::Ref<PageScrollButton> NextButton, PrevButton;
    bool HideButtonWhenDisable = false;
    bool IsInteractableNextPrev = true;
    MEMBERS(PageScroll, Component, scrollRect, scrollType, overridePageSize, pageSize, minDuration,
            autoCreatePageToggle, PageToggle, NextButton, PrevButton, HideButtonWhenDisable,
            IsInteractableNextPrev)

    bool playSE = true;  // for the next choice of a tab
    std::function<void(const std::vector<engine::Toggle*>&)> OnAutoCreateResult;

    // Pages of a vertical one are counted from below.
    engine::Value<int>& CurrentPage() { return currentPage; }
    int PageCount() const { return pageCount; }
    // Tells of the page even when it is the present one.
    void SetPage(int page, bool force);
    // Whether the player has turned pages since the last call.
    bool UserInteractedFlag() { return std::exchange(userInteracted, false); }
    // While the last page is pulled further.
    engine::Stream<> TryToScrollAsObservable() const { return tryToScrollObservable; }
    // When the pages have been counted anew.
    engine::Stream<> CalculateAsObservable() const { return calculateObservable; }
    engine::Node* GetContent() const { return scrollRect->content.get(); }

    void OnStart() override;
    void OnEnable() override;
    void OnBeginDrag(const engine::PointerEvent& event) override;
    void OnDrag(const engine::PointerEvent&) override {}
    void OnEndDrag(const engine::PointerEvent& event) override;

private:
    bool IsHorizontal() const { return scrollType == PageScrollType::HORIZONTAL; }
    float Position() const;
    void SetPosition(float position);
    void CalculatePage();
    void CreateToggles();
    void ProcessMovement(int page, bool noAnim);
    void OnScrollChanged();
    void OnToggle(const N7Toggle& toggle);
    void Turn(int way);
    void ShowArrows();

    engine::Value<int> currentPage = 0;
    engine::Subject<> tryToScrollObservable, calculateObservable;
    engine::Tween movement;
    int pageCount = 0;
    int tempPage = 0;  // the one under the finger
    float pageSpace = 0;
    bool isDragging = false, userInteracted = false, changedSize = false, calculating = false;
};

ENUM_NAMES(PageScroll::PageScrollType, HORIZONTAL, VERTICAL)
