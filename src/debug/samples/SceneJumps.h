#pragma once

#include "engine/scene/World.h"

// Straight into a scene: nothing slides, no history is kept, and the screen finds the player's records as
// they are. A scene that does not exist is logged, and the present one stays.

class SceneControl : public engine::Component {
public:
    MEMBERS(SceneControl, Component)
    ACTIONS(LoadTopScene, LoadListScene, LoadLoadingScene, LoadNetScene)

    void LoadTopScene() { engine::Scenes::Load("TopScene"); }
    void LoadListScene() { engine::Scenes::Load("ListScene"); }
    void LoadLoadingScene() { engine::Scenes::Load("LoadingScene"); }
    void LoadNetScene() { engine::Scenes::Load("NetSample"); }
};

// The game's screens, set up as after any change of screens.
class JumpSceneControl : public engine::Component {
public:
    MEMBERS(JumpSceneControl, Component)
    ACTIONS(JumpToBootScene, JumpToTopScene, JumpToStoryScene, JumpToEventScene, JumpToMultiScene,
            JumpToRoomScene, JumpToBattleScene, JumpToBraveSystemScene, JumpToElementsScene, JumpToGachaScene,
            JumpToShopScene, JumpToMenuScene)

    void JumpToBootScene() { JumpTo("SplashScene"); }
    void JumpToTopScene() { JumpTo("HomeScene"); }
    void JumpToStoryScene() { JumpTo("StoryScene"); }
    void JumpToEventScene() { JumpTo("EventScene"); }
    void JumpToMultiScene() { JumpTo("MultiScene"); }
    void JumpToRoomScene() { JumpTo("OldRoomScene"); }
    void JumpToBattleScene() { JumpTo("BattleScene"); }
    void JumpToBraveSystemScene() { JumpTo("BraveScene"); }
    void JumpToElementsScene() { JumpTo("SpiritScene"); }
    void JumpToGachaScene() { JumpTo("Top"); }
    void JumpToShopScene();  // over home, where closing it leads
    void JumpToMenuScene() { JumpTo("MenuScene"); }

private:
    static void JumpTo(const char* scene);
};
