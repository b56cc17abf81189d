#include "features/items/ItemListSceneRootController.h"

namespace N7::Itemlist {

COMPONENT(ItemListSceneRootController)

void ItemListSceneRootController::OnLoaded(const std::any&) {
    GlobalNavSceneRootController::OnLoaded({});
    view->Load();
}

void ItemListSceneRootController::OnRestore(const Scene::CacheObject& cache) {
    if (const auto* setting = std::any_cast<engine::Shared<PairItemDialogSetting>>(&cache.value))
        view->pairSetting = *setting;
}

}  // namespace N7::Itemlist
