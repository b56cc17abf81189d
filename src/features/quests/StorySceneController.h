#pragma once

#include "screens/GlobalNavSceneRootController.h"
#include "screens/SceneTransfer.h"

// The screen of the chapters.
class StorySceneController : public GlobalNavSceneRootController, public N7::Scene::ICacheable {
public:
    MEMBERS(StorySceneController, GlobalNavSceneRootController)
    ACTIONS(SkipBattleDebug)

    // Developers win a stage without fighting.
    void SkipBattleDebug(int id) { Start(SkipBattle(id)); }

    std::string OwnScene() const override;
    // `data`: the name of a ChapterType, as a std::string.
    void OnLoaded(const std::any& data) override;
    void OnStart() override;
    N7::Scene::CacheObject Cache() override;
    void OnRestore(const N7::Scene::CacheObject& cache) override;
    // What the screen was last restored from; none when it began afresh.
    const std::optional<N7::Scene::CacheObject>& PrevCache() const { return prevCache; }

private:
    engine::Routine SkipBattle(int64_t id);

    std::optional<N7::Scene::CacheObject> prevCache;
};
