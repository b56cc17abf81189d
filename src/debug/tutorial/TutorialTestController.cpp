/*
 * Wires three buttons to the tutorial's pages and pointer, and brings up the title scene with this
 * screen in it. The launcher starts a coroutine that waits for a running transfer to end, loads
 * the title, makes the screen from its template and calls OnLoaded, where the buttons get their
 * handlers.
 */
#include "debug/tutorial/TutorialTestController.h"

#include "engine/base/Log.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/Layout.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"
#include "ui/tutorial/TutorialCommonUIObject.h"
#include "ui/tutorial/TutorialDialogObject.h"

using N7::Scene::ScenePathList;
using N7::Scene::SceneTransfer;

namespace N7::Tutorial {

COMPONENT(TutorialTestController)
COMPONENT(TutorialTestLauncher)

namespace {

constexpr int longDelay = 3000, shortDelay = 2000;  // milliseconds

// A free coroutine that uses nothing of the launcher, so it can go on when the change of scene
// takes that away. If the title fails to load, no test screen opens.
engine::Routine OpenInTitle() {
    co_await engine::Until([] { return !SceneTransfer::SceneIsTransferring(); });
    if (!co_await engine::Scenes::Load(ScenePathList::Start))
        co_return;
    co_await engine::NextFrame();  // at its start the title calls off all loads, also those of the header
    engine::Node& screen = engine::Instantiate(engine::LoadTemplate("Debug/TutorialTest"));
    // Called by hand with empty data, as the screen comes from a template here and not from a
    // scene load. Without it the buttons would do nothing.
    screen.Get<TutorialTestController>()->OnLoaded({});
}

}  // namespace

std::string TutorialTestController::OwnScene() const {
    return ScenePathList::Start;
}

void TutorialTestController::OnLoaded(const std::any& data) {
    GlobalNavSceneRootController::OnLoaded(data);
    node->Add<TutorialDialogObject>().AsDismissPopup().Subscribe(this, [] { engine::LogInfo("Dismiss!!"); });
    imageButton->Clicked().Subscribe(this, [this] { ExplainThenPoint(); });
    baseButton->Clicked().Subscribe(this, [this] {
        node->Add<TutorialDialogObject>().ShowPopup(TutorialState::Enhancement, shortDelay);
    });
    commonUIButton->Clicked().Subscribe(this, [this] { StepAndPoint(); });
}

void TutorialTestController::ExplainThenPoint() {
    auto& dialog = node->GetOrAdd<TutorialDialogObject>();
    // Subscribed before the pages show, so that their dismissal is not missed.
    dialog.AsDismissPopup().Subscribe(this, [this] { PointAt(TutorialState::Evolution); });
    dialog.ShowPopup(TutorialState::EnhancementResult, longDelay);
}

void TutorialTestController::StepAndPoint() {
    TutorialRootController::Instance()->ProcessUpdateState(initState);
    PointAt(initState);
}

// A pointer is gone once it was followed.
void TutorialTestController::PointAt(TutorialState state) {
    node->GetOrAdd<TutorialCommonUIObject>().FooterShow(state);
}

void TutorialTestLauncher::OnStart() {
    engine::Start(OpenInTitle());
}

}  // namespace N7::Tutorial
