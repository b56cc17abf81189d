/*
 * Leads from one page to another within the screen that holds them. The Goto methods and
 * PageButton look up the root controller of their node's scene at each call and have it switch or
 * pop a window; without a controller nothing happens.
 */
#include "ui/widgets/BasePage.h"

#include "engine/controls/Button.h"
#include "screens/SceneTransfer.h"

namespace N7::Card {

using Scene::SceneRootController;
using Scene::SceneTransfer;

namespace {

void SwitchTo(SceneRootController* screen, const std::string& pageId, std::any data) {
    if (screen)
        screen->SwitchWindow(pageId, screen->GetCurrentActiveWindow(), std::move(data));
}

}  // namespace

COMPONENT(BasePage)
COMPONENT(PageButton)

SceneRootController* BasePage::Screen() const {
    return SceneTransfer::GetSceneRootController(node->GetScene());
}

void BasePage::GotoTopPage(std::any data) {
    SwitchTo(Screen(), "Top", std::move(data));
}

void BasePage::GotoBackPage(std::any data) {
    if (SceneRootController* screen = Screen())
        screen->PopWindow(std::move(data));
}

void BasePage::GotoNextPage(std::any data) {
    // A page without a nextPage ignores the call.
    if (nextPage)
        SwitchTo(Screen(), nextPage->windowId.Id, std::move(data));
}

void PageButton::OnStart() {
    node->Get<engine::Button>()->Clicked().Subscribe(this, [this] { Switch(); });
}

void PageButton::Switch() {
    // page must be set before the first tap: its window id is read even if the scene has no
    // controller.
    SwitchTo(SceneTransfer::GetSceneRootController(node->GetScene()), page->windowId.Id, {});
}

}  // namespace N7::Card
