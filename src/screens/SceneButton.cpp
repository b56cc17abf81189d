/*
 * Leads to a screen, or back, when the button beside it is clicked. OnStart settles the scene name
 * and subscribes; OnClick ignores clicks during a transfer. If the wanted screen is the latest
 * one, it closes those lying over it and pops its pages to the first; otherwise it loads the
 * scene.
 */
#include "screens/SceneButton.h"

#include "assets/Conductor.h"
#include "assets/SEList.h"
#include "engine/controls/Button.h"
#include "engine/scene/World.h"
#include "screens/ScenePathList.h"
#include "screens/SceneRootController.h"
#include "screens/SceneTransfer.h"

namespace N7::Scene {

using Sound::Conductor;
using Sound::SEList;

COMPONENT(SceneButton)

namespace {

// Null when another screen is on top.
SceneRootController* FindOnTop(const std::string& sceneName) {
    const int scene = engine::Scenes::IndexOf(sceneName);
    // A negative index is turned away first, as two unknown names could otherwise count as the
    // same scene.
    if (scene < 0 || scene != engine::Scenes::IndexOf(SceneTransfer::LatestScenePath()))
        return nullptr;
    for (const engine::Scene* loaded : engine::Scenes::Loaded())
        if (loaded->index == scene)
            return SceneTransfer::GetSceneRootController(loaded);
    return nullptr;
}

void CloseScreensOver(const SceneRootController& screen) {
    for (SceneRootController* other : SceneTransfer::GetUnloadTargets())
        if (other != &screen && other->LiesOverOthers() && !other->isLeaving)
            SceneTransfer::UnloadScene(other->node->GetScene());
}

engine::Routine ReturnToFirstPage(engine::Ref<SceneRootController> screen) {
    // PopWindow does nothing during an animation, so it is tried again each frame. IsStackEmpty is
    // also false while one runs, so the loop lasts until the first page has settled. The screen
    // may go away between frames.
    while (screen && !screen->IsStackEmpty()) {
        screen->PopWindow();
        co_await engine::NextFrame();
    }
}

}  // namespace

void SceneButton::OnStart() {
    if (sceneName.empty())
        sceneName = ScenePathList::GetScenePath(sortcuts);
    node->GetOrAdd<engine::Button>().Clicked().Subscribe(this, [this] { OnClick(); });
}

void SceneButton::OnClick() {
    if (SceneTransfer::SceneIsTransferring())
        return;
    // Without a scene name the button acts as a back button, whatever its short cut.
    if (sortcuts == ScenePathList::ShortCuts::Back || sceneName.empty()) {
        Conductor::PlaySE(SEList::system_se_cancel_button);
        SceneTransfer::Back();
    } else {
        Conductor::PlaySE(SEList::system_se_footer_button);
        // A screen that is there is not loaded again.
        if (SceneRootController* screen = FindOnTop(sceneName)) {
            CloseScreensOver(*screen);
            Start(ReturnToFirstPage(screen));
            return;
        }
        const bool liesOver = sortcuts == ScenePathList::ShortCuts::Shop;
        SceneTransfer::LoadSceneAdditive(sceneName, {}, data.empty() ? std::any() : std::any(data), !liesOver,
                                         liesOver);
    }
}

}  // namespace N7::Scene
