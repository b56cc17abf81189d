/*
 * Steps the cover's alpha once a frame in a routine, of which one runs at a time.
 */
#include "battle/views/effects/ScreenFlashSetter.h"

namespace Battle {

COMPONENT(ScreenFlashSetter)

void ScreenFlashSetter::WhiteIn() {
    Fade(0, alphaAddValue);
}

void ScreenFlashSetter::WhiteOut() {
    Fade(1, -alphaAddValue);
}

void ScreenFlashSetter::Fade(float from, float step) {
    // Otherwise two fades would write the alpha in turn.
    Stop(fading);
    flashImageObj->SetActive(true);
    fading = Start(Fading(from, step));
}

engine::Routine ScreenFlashSetter::Fading(float alpha, float step) {
    // The step comes first, so WhiteIn starts at 0.1 by default. A step of 0 would never end.
    for (alpha += step; alpha >= 0 && alpha <= 1; alpha += step) {
        SetAlpha(alpha);
        co_await engine::NextFrame();
    }
    SetAlpha(std::clamp(alpha, 0.0f, 1.0f));
    flashImageObj->SetActive(alpha > 0);
}

void ScreenFlashSetter::SetAlpha(float alpha) {
    flashImageObj->Get<engine::Image>()->color = {1, 1, 1, alpha};
}

}  // namespace Battle
