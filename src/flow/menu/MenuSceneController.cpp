/*
 * Loads the menu scene, reopens the pages it was left with and leads back to the title. The base
 * class's loading runs only when the header is there; the other steps follow either way.
 */
#include "flow/menu/MenuSceneController.h"

#include "engine/draw/Canvas.h"
#include "engine/scene/World.h"
#include "screens/Neighbours.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"

COMPONENT(MenuSceneController)

using N7::Scene::Neighbours;
using N7::Scene::ScenePathList;
using N7::Scene::SceneTransfer;

std::string MenuSceneController::OwnScene() const {
    return ScenePathList::Menu;
}

// Opened by itself, without the bars, the menu keeps its own camera and input.
void MenuSceneController::OnLoaded(const std::any& data) {
    if (Neighbours::Instance().header)
        GlobalNavSceneRootController::OnLoaded(data);
    // These are the page stacks that Place() handed out; without them nothing is reopened.
    if (const auto* pages = PlaceBefore<N7::View::StringCollectionDictionary>())
        ReturnTo(*pages);
    CheckUpdateDate();
}

void MenuSceneController::ReturnToTitle() {
    SceneTransfer::LoadSceneSingle(ScenePathList::Start);
}
