/*
 * Loads scenes directly by name, for buttons that skip the usual way there.
 */
#include "debug/samples/SceneJumps.h"

#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"

COMPONENT(SceneControl)
COMPONENT(JumpSceneControl)

using N7::Scene::ScenePathList;
using N7::Scene::SceneTransfer;

void JumpSceneControl::JumpTo(const char* scene) {
    SceneTransfer::LoadSceneSingle(scene, {}, {}, false);
}

void JumpSceneControl::JumpToShopScene() {
    // Runs as the callback of Home's load, because a single load replaces the scenes already open.
    const auto openShop = [](engine::Scene*) {
        SceneTransfer::LoadSceneAdditive(ScenePathList::Shop, {}, {}, false, true);
    };
    SceneTransfer::LoadSceneSingle(ScenePathList::Home, openShop, {}, false);
}
