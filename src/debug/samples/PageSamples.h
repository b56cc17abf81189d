#pragma once

#include "screens/BaseView.h"
#include "screens/SceneRootController.h"

// The least that a page is.
class ExamplePage1 : public N7::View::BaseView,
                     public N7::View::IPageViewOnAppear,
                     public N7::View::IPageViewOnDissapear {
public:
    MEMBERS(ExamplePage1, BaseView)

    void OnAppearWindow(const std::any&) override {}
    void OnDissapearWindow() override {}
};

// Five pages that turn and shrink. It opens on the third, with a way behind it that the back key retraces.
class PageViewExampleController : public N7::Scene::SceneRootController {
public:
    using Setup = N7::View::CreateAnimationEvent::Setup;

    std::vector<engine::Ref<N7::View::BaseView>> pages;
    MEMBERS(PageViewExampleController, SceneRootController, required(pages))
    ACTIONS(ChangeScreen1, ChangeScreen2, ChangeScreen3, ChangeScreen4, ChangeScreen5, ChangeScreen)

    void ChangeScreen1() { SwitchTo("1"); }
    void ChangeScreen2() { SwitchTo("2"); }
    void ChangeScreen3() { SwitchTo("3"); }
    void ChangeScreen4() { SwitchTo("4"); }
    void ChangeScreen5() { SwitchTo("5"); }
    void ChangeScreen(const std::string& baseView);  // the name of the page's node

    static void CreateAppearAnimation(const Setup& setupCallback);
    static void CreateDissapearAnimation(const Setup& setupCallback);

    void OnCreate() override;
    void OnStart() override;

private:
    void SwitchTo(const std::string& pageId);
};
