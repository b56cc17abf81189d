/*
 * Lays the item scene over its page when the page appears and unloads it when the page goes. The
 * load ends later, so a flag tells its callback whether the page is still shown.
 */
#include "features/cards/CardMenuPages.h"

#include "engine/draw/Canvas.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"

namespace N7::Card {

using Scene::SceneTransfer;

COMPONENT(ItemPage)
COMPONENT(ResultView)

void ItemPage::OnAppearWindow(const std::any&) {
    shown = true;
    SceneTransfer::LoadSceneAdditive(
        Scene::ScenePathList::Item,
        engine::WhenAlive(this, [this](engine::Scene* scene) { OnLoaded(scene); }), {}, false, true);
}

void ItemPage::OnLoaded(engine::Scene* scene) {
    // The page went away during the load, before there was a node to unload the scene by.
    if (!shown)
        return SceneTransfer::UnloadScene(scene);
    const auto* list = SceneTransfer::GetSceneRootController(scene);
    itemScene = list->node;
    // One above this page's own canvas.
    list->rootCanvas->order = GetSceneRootController<Scene::SceneRootController>()->rootCanvas->order + 1;
}

void ItemPage::OnDissapearWindow() {
    shown = false;
    if (itemScene)
        SceneTransfer::UnloadScene(itemScene->GetScene());
}

}  // namespace N7::Card
