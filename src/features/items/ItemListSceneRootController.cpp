#include "features/items/ItemListSceneRootController.h"

#include "screens/Handed.h"

namespace N7::Itemlist {

COMPONENT(ItemListSceneRootController)

void ItemListSceneRootController::OnLoaded(const std::any&) {
    GlobalNavSceneRootController::OnLoaded({});
    view->Load();
}

void ItemListSceneRootController::OnRestore(const Scene::CacheObject& cache) {
    if (const auto* setting = Scene::Handed<engine::Shared<PairItemDialogSetting>>(cache.value))
        view->pairSetting = *setting;
}

}  // namespace N7::Itemlist
