#pragma once

#include "engine/draw/Text.h"
#include "screens/GlobalNavSceneRootController.h"

// The player's room at the foot of the tree, where the navigator waits.
class HomeSceneRootController : public GlobalNavSceneRootController {
public:
    engine::Ref<engine::Text> playerName;
    engine::Ref<engine::Text> greeting;  // {0} becomes the name
    MEMBERS(HomeSceneRootController, GlobalNavSceneRootController, playerName, greeting)
    ACTIONS(BackToTitle)

    void OnLoaded(const std::any& data) override;
    void BackToTitle();

private:
    void Greet(const std::string& name);

    std::string greetingText;
};
