#pragma once

#include "engine/draw/Canvas.h"
#include "screens/BackKeyLock.h"
#include "screens/SceneRootController.h"

namespace Battle::BattleResult {

// Every way out of a battle leads through here: it frees what the battle held, brings the menus back, and
// goes on to the scene that it is handed, as a path (std::string) or as a SceneData.
class BattleTerminatorSceneCtlr : public N7::Scene::SceneRootController {
public:
    struct SceneData {
        std::string scenePath;
        std::any data;
    };

    MEMBERS(BattleTerminatorSceneCtlr, SceneRootController)

    // The way on from a stage that was won: first comes its closing story, unless the player skips stories.
    static std::any AfterVictory(const std::string& path);
    // The way back from there leads over the story to home.
    static void MoveScene(const std::string& path, std::any data);
    static void TernimateBattleResources();

    void OnLoaded(const std::any& data) override;

private:
    engine::Routine GoOn(std::any destination);

    std::optional<N7::Utils::BackKeyLock> backKeyLock;
};

// What frames the screen looks as it does outside a battle.
void RestoreSurroundings();

}  // namespace Battle::BattleResult
