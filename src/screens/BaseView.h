#pragma once

#include <any>
#include <functional>
#include <string>
#include <vector>

#include "engine/draw/CanvasGroup.h"
#include "engine/scene/Component.h"
#include "screens/PageViewController.h"
#include "screens/PageViewTransitionTypeEnum.h"

namespace N7::View {

// Told to every component below a page when the page is shown or hidden.
struct IPageViewOnAppear {
    virtual ~IPageViewOnAppear() = default;
    virtual void OnAppearWindow(const std::any& data) = 0;
};
struct IPageViewOnDissapear {
    virtual ~IPageViewOnDissapear() = default;
    virtual void OnDissapearWindow() = 0;
};

// A way for pages to come or go, which a layout can name: <appearAnim by="."/> beside a <PageFade/>.
class PageAnimation : public engine::Component {
public:
    MEMBERS(PageAnimation, Component)
    virtual engine::Tween Animate(PageView& window) = 0;
};

// On no screen yet.
class PageFade : public PageAnimation {
public:
    float from = 0, to = 1, seconds = 0.2f;
    MEMBERS(PageFade, PageAnimation, from, to, seconds)
    engine::Tween Animate(PageView& window) override;
};

// Asked for the animation of a page; a listener answers by calling what it is handed.
class CreateAnimationEvent {
public:
    using Setup = std::function<void(PageViewController::AnimationCallback)>;

    engine::Ref<PageAnimation> by;
    RECORD(CreateAnimationEvent, by)

    void AddListener(std::function<void(const Setup&)> listener) { listeners.push_back(std::move(listener)); }
    bool HasListeners() const { return by || !listeners.empty(); }
    void Invoke(const Setup& setup) const {
        if (by)
            setup([by = by](PageView& window) { return by->Animate(window); });
        for (const auto& listener : listeners)
            listener(setup);
    }

private:
    std::vector<std::function<void(const Setup&)>> listeners;
};

struct WindowIdAttribute {
    std::string Id;
    RECORD(WindowIdAttribute, Id)
};

// Base of every page of a screen. The page controller puts a PageView around it, which it shows and hides.
class BaseView : public engine::Component {
public:
    WindowIdAttribute windowId;
    PageViewTransitionTypeEnum::Enum transitionType = PageViewTransitionTypeEnum::Enum::Empty;
    bool pagingEnable = false;  // only then it is a page
    bool isIntialView = false;
    bool executeInitialAnimation = false;
    bool history = true;                              // the back key leads back from it
    CreateAnimationEvent appearAnim, dissappearAnim;  // only with a transitionType
    MEMBERS(BaseView, Component, windowId, transitionType, pagingEnable, isIntialView,
            executeInitialAnimation, history, appearAnim, dissappearAnim)

    engine::Ref<View::PageView> pageView;

    std::string GetDefaultId(int idx) const;
    View::PageView* SetupPageView();
};

// The frame around a page.
class PageView : public engine::Component {
public:
    engine::Ref<View::BaseView> baseView;
    PageViewTransitionTypeEnum::Enum transitionType = PageViewTransitionTypeEnum::Enum::Center;
    std::string pageId;
    bool history = true;
    engine::Ref<PageViewController> Controller;
    engine::Ref<engine::CanvasGroup> baseCanvasGroup;

    MEMBERS(PageView, Component)

    // Everything below it when this was first asked; what comes later is not told of the page's fate.
    const std::vector<engine::Ref<engine::Node>>& GetChildrens();
    void TellAppear(const std::any& data);
    void TellDissapear();
    void SetTouchable(bool touchable) {
        baseCanvasGroup->interactable = baseCanvasGroup->blocksTouches = touchable;
    }

    void OnCreate() override;
    void OnStart() override;

private:
    void AddHistory();

    std::vector<engine::Ref<engine::Node>> cacheLibrary;
    bool cached = false;
};

}  // namespace N7::View
