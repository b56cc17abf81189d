#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/scene/Layout.h"
#include "features/quests/brave/BraveViews.h"
#include "screens/SceneRootController.h"

namespace N7::BraveSystem {

// The screen of the lessons, which lies over the chapters or the map.
class RootController : public Scene::SceneRootController {
public:
    engine::Ref<engine::Node> listView;
    engine::Template row;
    engine::Ref<ResourceView> braveCoinView;
    MEMBERS(RootController, SceneRootController, required(listView, row, braveCoinView))
    ACTIONS(Unload)

    void Unload();

    std::string OwnScene() const override { return Scene::ScenePathList::BraveSystem; }
    void OnLoaded(const std::any& data) override;

private:
    engine::Routine LoadData();
    void Setup();
    void ShowDetail(const Lesson& lesson, const Price& require);
    engine::Routine ProcessEnhancement(Lesson lesson, Price require, engine::Ref<ConfirmDialog> dialog);

    engine::OrderedMap<int64_t, Lesson> components;
};

}  // namespace N7::BraveSystem
