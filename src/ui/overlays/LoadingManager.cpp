/*
 * Puts a loading cover on a canvas of its own and switches it with Show and Hide, which do nothing
 * when the state is already right. A static initializer tells Neighbours how to make the manager,
 * and OnCreate enters it there, so that other code reaches it as ILoading. SetWorldCamera is
 * separate from this and prepares the canvas of a caller.
 */
#include "ui/overlays/LoadingManager.h"

#include "app/Config.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Canvas.h"
#include "ui/overlays/UILoading.h"

using engine::Node;

namespace {

constexpr int aboveScreens = 20001;

// Looks at the root nodes themselves, not at what lies below them, and skips inactive ones.
engine::Camera* FirstSceneCamera() {
    for (const engine::Scene* scene : engine::Scenes::Loaded())
        for (Node* root : scene->Roots())
            if (auto* camera = root->Get<engine::Camera>(); camera && root->IsActive())
                return camera;
    return nullptr;
}

[[maybe_unused]] const bool registered = [] {
    N7::Scene::Neighbours::makeLoading = [] { return LoadingManager::Instance().get(); };
    return true;
}();

}  // namespace

void LoadingManager::OnCreate() {
    N7::Scene::Neighbours::Instance().loading = this;  // whoever shows it, others may have to lift it
    auto& canvas = node->GetOrAdd<engine::Canvas>();
    // Over dialogs too, except urgent ones: those may ask what the wait depends on.
    canvas.sortingLayer = engine::SortingLayer::UIMiddle;
    canvas.order = aboveScreens;
    canvas.scaling = engine::CanvasScaling::Expand;
    canvas.reference = N7::Config::SystemConfig::Resolution;
    canvas.Fit();
}

void LoadingManager::Show() {
    if (isDisplaying)
        return;
    isDisplaying = true;
    // The cover is built at the first Show and kept; later calls only switch its node.
    if (!uiloading)
        uiloading = &N7::Utils::UILoading::CoverScreen(*node);
    uiloading->node->SetActive(true);
}

void LoadingManager::Hide() {
    if (!isDisplaying)
        return;
    isDisplaying = false;
    if (uiloading)
        uiloading->node->SetActive(false);
}

void LoadingManager::SetWorldCamera(engine::Canvas& canvas) {
    if (engine::Camera* camera = FirstSceneCamera())
        canvas.camera = camera;
    // The header's camera is a last resort: a camera that the canvas already had stays when no
    // scene offers one.
    if (const auto& header = N7::Scene::Neighbours::Instance().header; header && !canvas.camera)
        canvas.camera = header->MainCamera();
    canvas.sortingLayer = engine::SortingLayer::UIFront;
}
