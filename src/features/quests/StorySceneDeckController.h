#pragma once

#include "screens/SceneRootController.h"
#include "screens/SceneTransfer.h"

// The root of the sortie's screens. It remembers whether tickets were asked for while the player is away.
class StorySceneDeckController : public N7::Scene::SceneRootController, public N7::Scene::ICacheable {
public:
    struct SceneParam {
        bool AutoPlay = false;
    };
    MEMBERS(StorySceneDeckController, SceneRootController)

    void OnLoaded(const std::any& data) override;
    std::any Place() override;
    N7::Scene::CacheObject Cache() override { return cache; }
    void OnRestore(const N7::Scene::CacheObject& saved) override { SetParam(saved.value); }

private:
    void SetParam(const std::any& data);

    N7::Scene::CacheObject cache;
};
