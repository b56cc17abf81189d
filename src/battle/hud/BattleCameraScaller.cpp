/*
 * Fits the camera and the HUD frames to the screen, and does so again only when the screen's size
 * changes.
 */
#include "battle/hud/BattleCameraScaller.h"

#include <algorithm>
#include <utility>

#include "engine/draw/Canvas.h"
#include "engine/draw/Screen.h"

using namespace engine;

namespace Battle {

COMPONENT(BattleCameraScaller)

namespace {

constexpr float LeastHalfHeight = 5.4f;
constexpr Vec2 WideFrame{1920, 1080};

void Frame(Node* part, Vec2 edge, bool isWide) {
    if (!part)
        return;
    if (isWide)
        part->SetAnchoring({.anchorMin = edge, .anchorMax = edge, .pivot = edge, .size = WideFrame});
    else
        part->FillParent();
}

}  // namespace

void BattleCameraScaller::OnUpdate() {
    const Vec2 screen = Screen::Size();
    // Also keeps a width of zero out of the division below.
    if (std::exchange(fittedTo, screen) == screen || screen.x <= 0)
        return;
    const float ratio = screen.y / screen.x;
    if (cam) {
        // At 1920 by 1080 this gives 5.4, the least allowed; at 4:3 it gives 7.2.
        cam->halfHeight = std::max(LeastHalfHeight, ratio * width * 0.5f / pixelPerUnit);
        Canvas::FitAll();
    }
    Frame(fetchRectHeader.get(), {0.5f, 1}, ratio < THRESHOULD_ASPECT);
    Frame(fetchRectFooter.get(), {0.5f, 0}, ratio < THRESHOULD_ASPECT);
}

}  // namespace Battle
