#pragma once

#include "features/quests/brave/ListView.h"
#include "screens/SceneRootController.h"

namespace N7::BraveSystem {

// The screen of the lessons, which lies over the chapters or the map.
class RootController : public Scene::SceneRootController {
public:
    engine::Ref<ListView> listView;
    MEMBERS(RootController, SceneRootController, required(listView))
    ACTIONS(Unload)

    void Unload();
    // Pays for the next level of a lesson; the list shows it then.
    void ProcessEnhancement(const Lesson& data, const Price& require) { Start(Enhance(data, require)); }

    std::string OwnScene() const override;
    void OnLoaded(const std::any& data) override;
    bool LiesOverOthers() const override { return true; }

private:
    engine::Routine LoadData();
    engine::Routine Enhance(Lesson data, Price require);
};

}  // namespace N7::BraveSystem
