/*
 * Remembers the topmost screen and its scene when made, to compare them later.
 */
#include "screens/FrontScreen.h"

#include "screens/SceneTransfer.h"

namespace N7::Scene {
namespace {

SceneRootController* Topmost() {
    const auto screens = SceneTransfer::GetUnloadTargets();
    return screens.empty() ? nullptr : screens.back();
}

}  // namespace

FrontScreen::FrontScreen()
    : screen(Topmost()), scene(screen ? screen->node->GetScene() : engine::Scenes::Active()) {}

bool FrontScreen::IsStillInFront() const {
    // Without a screen then and now both sides are null, and the scene alone decides.
    return scene && Topmost() == screen.get();
}

}  // namespace N7::Scene
