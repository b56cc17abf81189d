#pragma once

#include "screens/SceneRootController.h"

// Base of the screens with the global header and footer around them, which it loads when they are missing.
class GlobalNavSceneRootController : public N7::Scene::SceneRootController {
public:
    MEMBERS(GlobalNavSceneRootController, SceneRootController)

    void OnLoaded(const std::any& data) override;
    // False once after the game day has changed, at four in the morning: the player is then told and led back
    // to the title, and the screen should ask the server for nothing.
    bool CheckUpdateDate();

protected:
    std::function<void()> onLoadedHeader;  // once, when the header has come for this screen
};

namespace N7::Scene {

// A screen that comes in from the side over the others. On no screen yet.
class CutinSceneRootController : public GlobalNavSceneRootController {
public:
    engine::Ref<engine::Node> panel;
    MEMBERS(CutinSceneRootController, GlobalNavSceneRootController, required(panel))

    void OnLoaded(const std::any& data) override;
    void OnUnload(TRANSITION_TYPE kind) override;
};

}  // namespace N7::Scene
