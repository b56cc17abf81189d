/*
 * ScreenFade animates the alpha of an image, and FadeEffectView wraps it to switch the touch
 * blocking of its group off at the start of a fade and on again at its end.
 */
#include "ui/overlays/FadeEffectView.h"

#include <cmath>

#include "engine/scene/Node.h"

COMPONENT(ScreenFade)
COMPONENT(FadeEffectView)

void ScreenFade::OnCreate() {
    Show(range);
}

void ScreenFade::Show(float covered) {
    if (!cover)
        cover = node->Get<engine::Image>();
    range = covered;
    cover->color.a = covered;
    // A clear cover is switched off altogether, not just drawn with alpha 0.
    cover->SetEnabled(covered > 0);
}

void ScreenFade::FadeTo(float end, float seconds, std::function<void()> done) {
    running.Kill();
    // From 0.25 to 1 with 2 seconds for the whole way, this takes 1.5 seconds.
    running = engine::Animate(this, range, end, seconds * std::abs(end - range), [this](float r) { Show(r); })
                  .With(engine::Ease::Linear)
                  .InRealTime();
    if (done)
        running.OnComplete(std::move(done));
}

void FadeEffectView::FadeIn(float duration, Action callback) {
    uiGroup->blocksTouches = false;
    fade->FadeIn(duration, Ended(std::move(callback)));
}

void FadeEffectView::FadeOut(float duration, Action callback) {
    uiGroup->blocksTouches = false;
    fade->FadeOut(duration, Ended(std::move(callback)));
}

FadeEffectView::Action FadeEffectView::Ended(Action callback) {
    return engine::WhenAlive(this, [this, callback = std::move(callback)] {
        // The callback runs first; touches are blocked again after it.
        if (callback)
            callback();
        uiGroup->blocksTouches = true;
    });
}
