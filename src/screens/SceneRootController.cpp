/*
 * Takes a screen from its start to its unloading and ties it to what it shares with others.
 * OnStart sends a misplaced screen to the start scene; OnLoaded turns off the scene's own cameras
 * and input, points the canvases at a world camera and starts the slide in; OnUnload slides out
 * and then unloads the scene. Header, footer and loading cover come from Neighbours and may be
 * missing, so they are tested before use.
 */
#include "screens/SceneRootController.h"

#include <algorithm>

#include "app/touch/TouchEffect.h"
#include "assets/Conductor.h"
#include "assets/GameResourceManager.h"
#include "assets/NavigatorTextureContainer.h"
#include "data/api/APICallBack.h"
#include "data/api/ScreenServices.h"
#include "engine/controls/Control.h"
#include "engine/controls/EventSystem.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/World.h"
#include "screens/Neighbours.h"
#include "screens/ScenePathList.h"
#include "screens/SceneTransfer.h"

namespace N7::Scene {

namespace {

// Runs during static initialisation for its side effect alone: from then on the engine's controls
// have a function to play their cues with.
[[maybe_unused]] const bool registered = [] {
    engine::Control::playCue = Sound::Conductor::PlaySignal;
    return true;
}();

}  // namespace

void SceneRootController::OnStart() {
    if (const std::string own = OwnScene();
        !own.empty() && !ScenePathList::IsEqualScene(node->GetScene(), own))
        SceneTransfer::LoadSceneSingle(ScenePathList::Start);
}

void SceneRootController::OnLoaded(const std::any& data) {
    if (const auto* tutorial = std::any_cast<Tutorial::TutorialSendData>(&data))
        StartTutorial(*tutorial);
    TouchEffect::Instance()->Initialize();
    for (engine::Node* root : node->GetScene()->Roots())
        if (autoDisableCamera && root->Get<engine::Camera>())
            root->SetActive(false);
    SetEventSystem(false);
    SetWorldCamera();
    // The screen can be gone before the slide ends, so the callback is tied to its life.
    if (SceneTransitionRoot* slide = FindTransitionRoot())
        slide->SceneIn(transIn, engine::WhenAlive(this, [this] { onTweenInComplete.Send(); }));
    if (const auto& footer = Neighbours::Instance().footer)
        footer->SetButtonInteractable(node->GetScene()->name);
}

void SceneRootController::SetEventSystem(bool enable) {
    if (!autoDisableEventSystem)
        return;
    for (engine::Node* root : node->GetScene()->Roots())
        if (auto* input = root->Get<engine::EventSystem>()) {
            input->SetEnabled(enable);
            root->SetActive(enable);
        }
}

void SceneRootController::SetWorldCamera() {
    engine::Camera* camera = nullptr;
    // The fallback is the first camera on a root of the active scene, which need not be the scene
    // of this screen.
    for (engine::Node* root : engine::Scenes::Active()->Roots())
        if (!camera)
            camera = root->Get<engine::Camera>();
    if (const auto& header = Neighbours::Instance().header)
        if (engine::Camera* shared = header->MainCamera(); shared && shared->node->IsActive()) {
            // An active header camera wins over the one found above, and is set to clear.
            camera = shared;
            camera->clears = true;
        }
    if (!camera)
        return;
    if (rootCanvas)
        rootCanvas->camera = camera;
    for (const auto& canvas : additionalCanvas)
        if (canvas)
            canvas->camera = camera;
}

bool SceneRootController::ReturnTo(const View::StringCollectionDictionary& pages) {
    // all_of is true for an empty range too, so a history without stacks counts as the first page,
    // just like one whose stacks are empty.
    if (HasPageOverride() || std::ranges::all_of(pages.history, &View::PageHistories::empty))
        return false;
    LoadPageStacksAndHistory(pages);
    return true;
}

// It travels as far as the screen is wide, so that the page that comes touches the one that leaves.
SceneTransitionRoot* SceneRootController::FindTransitionRoot() const {
    auto* const slide = rootCanvas ? rootCanvas->node->GetInChildren<SceneTransitionRoot>() : nullptr;
    if (slide)
        slide->BASE_X_MOVE = rootCanvas->node->Size().x;
    return slide;
}

void SceneRootController::OnUnload(TRANSITION_TYPE transType) {
    // Held by value: the slide may call unload after this controller is gone, and the reference
    // reads null if the scene went first.
    engine::Ref<engine::Scene> own = node->GetScene();
    const auto unload = [own] {
        if (own)
            engine::Scenes::Unload(own.get());
    };
    SceneTransitionRoot* const slide = FindTransitionRoot();
    // A slide that returns true takes over the unloading; with no slide, or on false, the scene
    // goes at once.
    if (!slide || !slide->SceneOut(transType, unload))
        unload();
}

void SceneRootController::ShowLoading() {
    // A reference to the shared slot, so that a cover made here is found again by the next screen.
    auto& loading = Neighbours::Instance().loading;
    if (!loading && Neighbours::makeLoading)
        loading = Neighbours::makeLoading();
    if (loading)
        loading->Show();
}

void SceneRootController::HideLoding() {
    if (const auto& loading = Neighbours::Instance().loading; loading && loading->IsShown())
        loading->Hide();
}

void SceneRootController::ApiTimeoutCallback(const std::function<void()>& retry) {
    Utils::APICallBack::Timeout(retry);
    HideLoding();
    InitializeTutorialEventSystem();
}

void SceneRootController::ApiErrorCallback(const ErrorInfo& error) {
    Utils::APICallBack::Error(error);
    HideLoding();
    InitializeTutorialEventSystem();
}

void SceneRootController::InitializeTutorialEventSystem() {
    Utils::ScreenServices::Current().GiveTutorialItsInput();
}

void SceneRootController::UnloadResource() {
    Utils::NavigatorTextureContainer::UnLoadNavigatorTexture();
    GameResourceManager::Instance()->UnloadAllAssetBundles();
}

}  // namespace N7::Scene
