/*
 * Sets up small views when they start: a touch layer, a camera, and a window that leaves room for
 * the bars around it. The heights of the bars are shared between screens.
 */
#include "ui/SmallViews.h"

#include "engine/Tween.h"
#include "screens/Neighbours.h"

COMPONENT(CountDisplayView)
COMPONENT(SlotPlacement)
COMPONENT(ToucheLayerSet)
COMPONENT(OutOfView)

void ToucheLayerSet::OnStart() {
    node->layer = "TouchCharaObject";
}

void OutOfView::OnCreate() {
    // Without a camera of its own, the view uses the main one.
    viewCanvas->camera = useCamera ? useCamera.get() : engine::Camera::Main();
}

void OutOfView::Fade(float alpha, float duration) {
    for (const auto& image : defaultImage)
        engine::FadeTo(image.get(), alpha, duration);
}

namespace N7::Utils {

COMPONENT(WindowResizer)

namespace {

// Screens without the bars leave room for those of the last one that had them.
struct Bars {
    float top = 0, bottom = 0;
};
engine::Global<Bars> cached;

}  // namespace

void WindowResizer::OnStart() {
    const auto& around = Scene::Neighbours::Instance();
    // A missing bar leaves its last known height in place.
    if (around.header)
        cached->top = around.header->Height();
    if (around.footer)
        cached->bottom = around.footer->Height();
    TopDisplacement = cached->top;
    BottomDisplacement = cached->bottom;
    engine::Anchoring place = node->GetAnchoring();
    // With bars of 100 above and 60 below, the window loses 160 in height and moves by -20, half
    // the difference, to stay between them.
    place.size.y -= TopDisplacement + BottomDisplacement;
    place.at.y -= (TopDisplacement - BottomDisplacement) / 2;
    node->SetAnchoring(place);
}

}  // namespace N7::Utils
