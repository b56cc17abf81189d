#pragma once

#include <functional>

#include "engine/draw/CanvasGroup.h"
#include "engine/draw/Image.h"
#include "engine/motion/Tween.h"

// Covers the screen by degrees: 0 is clear, 1 covered. A new fade takes over where the last one stands. One
// that is not shown yet fades all the same.
class ScreenFade : public engine::Component {
public:
    engine::Ref<engine::Image> cover;  // none: the node's own
    MEMBERS(ScreenFade, Component, cover)

    float Range() const { return range; }
    // So many seconds for the whole way, less for what is left of it.
    void FadeIn(float seconds, std::function<void()> done) { FadeTo(1, seconds, std::move(done)); }
    void FadeOut(float seconds, std::function<void()> done) { FadeTo(0, seconds, std::move(done)); }

    void OnCreate() override;

private:
    void FadeTo(float end, float seconds, std::function<void()> done);
    void Show(float covered);

    float range = 0;
    engine::Tween running;
};

// The curtain of the scenario stage. While it moves, touches go through to the stage.
class FadeEffectView : public engine::Component {
public:
    engine::Ref<engine::CanvasGroup> uiGroup;
    engine::Ref<ScreenFade> fade;
    MEMBERS(FadeEffectView, Component, uiGroup, fade)

    using Action = std::function<void()>;
    void FadeIn(float duration, Action callback);
    void FadeOut(float duration, Action callback);

private:
    Action Ended(Action callback);
};
