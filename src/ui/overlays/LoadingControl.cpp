/*
 * Shows one instance of a template at a time and counts updates to close it.
 */
#include "ui/overlays/LoadingControl.h"

#include "engine/scene/World.h"

namespace {
constexpr int mostFrames = 180;
}

COMPONENT(LoadingControl)

void LoadingControl::ShowSimpleLoading(engine::Node* parent) {
    CloseSimpleLoading();
    loadingInstance = &engine::Instantiate(*loadingResource, parent);
    loadingInstance->SetActive(true);
}

void LoadingControl::CloseSimpleLoading() {
    if (loadingInstance)
        engine::Destroy(loadingInstance);
    time = 0;
}

void LoadingControl::OnUpdate() {
    // The 181st update after showing closes it, about three seconds at 60 frames a second.
    if (loadingInstance && ++time > mostFrames)
        CloseSimpleLoading();
}
