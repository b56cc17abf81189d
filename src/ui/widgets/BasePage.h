#pragma once

#include "screens/BaseView.h"
#include "screens/SceneRootController.h"

namespace N7::Card {

// Base of the pages that lead to one another: a list, a detail, a confirmation.
class BasePage : public View::BaseView, public View::IPageViewOnAppear, public View::IPageViewOnDissapear {
public:
    engine::Ref<BasePage> nextPage;
    MEMBERS(BasePage, BaseView, nextPage)

    void OnAppearWindow(const std::any&) override {}
    void OnDissapearWindow() override {}

    void GotoTopPage(std::any data = {});
    void GotoBackPage(std::any data = {});
    void GotoNextPage(std::any data = {});

    // The screen that holds the page; null when it is another one.
    template <class T>
    T* GetSceneRootController() const {
        return dynamic_cast<T*>(Screen());
    }

private:
    Scene::SceneRootController* Screen() const;
};

// Stands beside a button and opens a page. On no screen yet.
class PageButton : public engine::Component {
public:
    engine::Ref<BasePage> page;
    MEMBERS(PageButton, Component, page)
    ACTIONS(Switch)

    void Switch();

    void OnStart() override;
};

}  // namespace N7::Card
