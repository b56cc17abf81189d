#pragma once

#include "engine/scene/World.h"

// Straight into a scene, past the game's own changes of screen: nothing slides, no history is kept, and the
// screen finds the player's records as they are. A scene that does not exist is logged, and the present one
// stays.

class SceneControl : public engine::Component {
public:
    MEMBERS(SceneControl, Component)
    ACTIONS(LoadTopScene, LoadListScene, LoadLoadingScene, LoadNetScene)

    void LoadTopScene() { engine::Scenes::Load("TopScene"); }
    void LoadListScene() { engine::Scenes::Load("ListScene"); }
    void LoadLoadingScene() { engine::Scenes::Load("LoadingScene"); }
    void LoadNetScene() { engine::Scenes::Load("NetSample"); }
};

class JumpSceneControl : public engine::Component {
public:
    MEMBERS(JumpSceneControl, Component)
    ACTIONS(JumpToBootScene, JumpToTopScene, JumpToStoryScene, JumpToEventScene, JumpToMultiScene,
            JumpToRoomScene, JumpToBattleScene, JumpToBraveSystemScene, JumpToElementsScene, JumpToGachaScene,
            JumpToShopScene, JumpToMenuScene)

    void JumpToBootScene() { engine::Scenes::Load("SplashScene"); }
    void JumpToTopScene() { engine::Scenes::Load("HomeScene"); }
    void JumpToStoryScene() { engine::Scenes::Load("StoryScene"); }
    void JumpToEventScene() { engine::Scenes::Load("EventScene"); }
    void JumpToMultiScene() { engine::Scenes::Load("MultiScene"); }
    void JumpToRoomScene() { engine::Scenes::Load("OldRoomScene"); }
    void JumpToBattleScene() { engine::Scenes::Load("BattleScene"); }
    void JumpToBraveSystemScene() { engine::Scenes::Load("BraveScene"); }
    void JumpToElementsScene() { engine::Scenes::Load("SpiritScene"); }
    void JumpToGachaScene() { engine::Scenes::Load("Top"); }
    void JumpToShopScene() { engine::Scenes::Load("ShopScene"); }
    void JumpToMenuScene() { engine::Scenes::Load("MenuScene"); }
};
