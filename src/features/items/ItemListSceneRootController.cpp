/*
 * Opens the item list on the tab it was left on, or on the stones' tab when no place was kept, and
 * hands the kept sorting of pairs back to the view.
 */
#include "features/items/ItemListSceneRootController.h"

#include "screens/Handed.h"
#include "screens/ScenePathList.h"

namespace N7::Itemlist {

COMPONENT(ItemListSceneRootController)

std::string ItemListSceneRootController::OwnScene() const {
    return Scene::ScenePathList::Item;
}

void ItemListSceneRootController::OnLoaded(const std::any&) {
    GlobalNavSceneRootController::OnLoaded({});
    const auto* tab = PlaceBefore<int>();
    view->Load(tab ? *tab : 0);
}

void ItemListSceneRootController::OnRestore(const Scene::CacheObject& cache) {
    // A cache value of another type leaves the view's own setting in place.
    if (const auto* setting = Scene::Handed<engine::Shared<PairItemDialogSetting>>(cache.value))
        view->pairSetting = *setting;
}

}  // namespace N7::Itemlist
