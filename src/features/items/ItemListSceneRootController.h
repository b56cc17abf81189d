#pragma once

#include "engine/draw/Canvas.h"
#include "features/items/ItemListView.h"
#include "features/items/PairEnhancementItemDialog.h"
#include "screens/GlobalNavSceneRootController.h"
#include "screens/SceneTransfer.h"

namespace N7::Itemlist {

// The screen of all that the player holds. It remembers how he last sorted the food of pairs.
class ItemListSceneRootController : public GlobalNavSceneRootController, public Scene::ICacheable {
public:
    engine::Ref<ItemListView> view;
    MEMBERS(ItemListSceneRootController, GlobalNavSceneRootController, required(view))

    std::string OwnScene() const override;
    void OnLoaded(const std::any& data) override;
    std::any Place() override { return view->Tab(); }
    Scene::CacheObject Cache() override { return {.value = view->pairSetting}; }
    void OnRestore(const Scene::CacheObject& cache) override;
};

}  // namespace N7::Itemlist
