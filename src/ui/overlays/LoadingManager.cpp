#include "ui/overlays/LoadingManager.h"

#include "app/Config.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Image.h"
#include "ui/overlays/UILoading.h"

using engine::Node;

namespace {

constexpr int aboveScreens = 20001;
constexpr engine::Color blockingColor{0, 0, 0, 0.5f};

[[maybe_unused]] const bool registered = [] {
    N7::Scene::Neighbours::makeLoading = [] { return LoadingManager::Instance().get(); };
    return true;
}();

}  // namespace

void LoadingManager::OnCreate() {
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
    if (!uiloading)
        CreateCover();
    uiloading->node->SetActive(true);
}

void LoadingManager::Hide() {
    if (!isDisplaying)
        return;
    isDisplaying = false;
    if (uiloading)
        uiloading->node->SetActive(false);
}

void LoadingManager::CreateCover() {
    Node& cover = engine::CreateNode("Loading", node);
    cover.FillParent();
    cover.Add<engine::Image>().color = blockingColor;
    uiloading = &cover.Add<N7::Utils::UILoading>();
    uiloading->SetLoading(true);
}
