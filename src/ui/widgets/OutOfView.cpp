/*
 * Gives its canvas a camera on creation, and fades all its images to the same alpha.
 */
#include "ui/widgets/OutOfView.h"

#include "engine/motion/Tween.h"

COMPONENT(OutOfView)

void OutOfView::OnCreate() {
    viewCanvas->camera = useCamera ? useCamera.get() : engine::Camera::Main();
}

void OutOfView::Fade(float alpha, float duration) {
    for (const auto& image : defaultImage)
        engine::FadeTo(image.get(), alpha, duration);
}
