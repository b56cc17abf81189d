/*
 * Moves the background and the actors together as one camera, and runs the shakes, the blur and
 * the curtain over them. Camera moves are built by Moving and Zoom, shakes go through Sway, and
 * both convert background units into actor units with the same factor so that the layers stay
 * aligned. Callbacks are registered in the owed list, so that CallAllBack can settle those still
 * open when the pane goes.
 */
#include "scenario/stage/EffectController.h"

#include "engine/base/Time.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Sheet.h"
#include "scenario/player/ScenarioConfig.h"
#include "scenario/stage/BaseEntity.h"
#include "ui/overlays/FadeEffectView.h"

namespace pemmit::Scenario::Effect {

using namespace engine;

namespace {

float CanvasScale() {
    return ScenarioConfig::Instance()->CanvasScale;
}

void SetX(Node& node, float x) {
    node.SetPosition({x, node.Position().y, node.Position().z});
}

}  // namespace

COMPONENT(EffectController)

void EffectController::CallAfter(const Tween& tween, Callback cb) {
    tween.OnEnd(owed.Owe(std::move(cb)));
}

// --- Camera

// How many units of the actors' canvas are one of the background's, which is larger on upright screens.
float EffectController::Growth() const {
    const auto scale = [](const Node& view) { return Canvas::Of(view)->node->Scale().x; };
    return scale(*bgView->node) / scale(*actorView->node);
}

Sequence EffectController::Moving(Vec2 background, float duration) {
    // With a canvas scale of 1 and a growth of 1.5, a background move to -100 takes the actors to
    // -150.
    const Vec2 actors = background * (CanvasScale() * Growth());
    Sequence sequence(this);
    sequence.Join(MoveXTo(bgView->node, background.x, duration))
        .Join(MoveYTo(bgView->node, background.y, duration))
        .Join(MoveXTo(actorView->node, actors.x, duration))
        .Join(MoveYTo(actorView->node, actors.y, duration));
    return sequence;
}

// Depths stay as they are: they are the actors' order.
void EffectController::Zoom(Sequence& sequence, float scale, float duration) {
    sequence.Join(ScaleTo(bgView->node, {scale, scale, 1}, duration))
        .Join(ScaleTo(actorView->node, {scale, scale, 1}, duration));
}

void EffectController::LookAtCamera(float x, float y, float scale, float duration, Callback cb) {
    // The layers move against the camera: to bring x = 300 to the middle, the background goes to
    // -300.
    Sequence sequence = Moving({-x, -y}, duration);
    Zoom(sequence, scale, duration);
    CallAfter(sequence, std::move(cb));
}

void EffectController::MoveCamera(float x, float y, float duration, Callback cb) {
    CallAfter(Moving({-x, -y}, duration), std::move(cb));
}

void EffectController::ScaleCamera(float scale, float duration, Callback cb) {
    Sequence sequence(this);
    Zoom(sequence, scale, duration);
    CallAfter(sequence, std::move(cb));
}

void EffectController::ResetCamera(float duration, Callback cb) {
    LookAtCamera(0, 0, 1, duration, std::move(cb));
}

void EffectController::FocusActor(Entity::BaseEntity* actor, float duration, float scale, float offsetY,
                                  Callback cb) {
    if (!actor)
        return Call(cb);
    // Dividing by the growth cancels the factor that Moving puts on the actors. An actor at x =
    // 400 with scale 1.5 and growth 1.2 gives 600 / 1.2 = 500, and the actors then move by 600
    // times the canvas scale.
    const Vec2 at = (actor->GetPosition().XY() * scale + Vec2(0, offsetY)) / Growth();
    // Keeps the camera near the background: a width of 1920 at scale 1.5 allows 1280 to either
    // side. The absolute value keeps the lower bound of clamp below the upper one.
    const float reach = std::abs(bgView->node->Size().x / scale);
    LookAtCamera(std::clamp(at.x, -reach, reach), at.y, scale, duration, std::move(cb));
}

// --- Shakes

void EffectController::Sway(float x) {
    SetX(*bgView->node, x);
    SetX(*actorView->node, x * CanvasScale() * Growth());
}

void EffectController::ShakeCamera(float duration, float strength, int vibrato, Callback cb) {
    // The resting place is read once, at the call, and each step writes x from it, wherever a
    // camera move may want the background meanwhile.
    const auto sway = [this, rest = bgView->node->Position().x](Vec3 swing) { Sway(rest + swing.x); };
    CallAfter(Punch(this, {strength, 0}, duration, static_cast<float>(vibrato), 1, sway), std::move(cb));
}

void EffectController::ShakeMessage(float duration, float strength, int vibrato, Callback cb) {
    CallAfter(PunchPosition(messageView, {strength, strength}, duration, static_cast<float>(vibrato)),
              std::move(cb));
}

// The shake that lasts.
class EffectController::ShakeCameraEffect : public std::enable_shared_from_this<ShakeCameraEffect> {
public:
    ShakeCameraEffect(EffectController& stage, float rest) : rest(rest), stage(stage) {}

    // `grown` is called again and again once the shake is at its full strength, and when it ends.
    void Play(float duration, float strength, const Callback& grown) {
        constexpr float seconds = 3600, swings = 10;
        // The effect holds this tween, so the step holds the effect only weakly; otherwise the two
        // would keep each other alive.
        const auto step = [weak = weak_from_this(), duration, grown](Vec3 swing) {
            if (const auto shake = weak.lock(); shake && shake->Swing(swing.x, duration))
                grown();
        };
        // Each hour-long punch is followed by the next. Ending also calls grown, which pays the
        // callback of a shake stopped while still growing; calling it repeatedly is harmless
        // because it came from Owe.
        seq = Punch(&stage, {strength, 0}, seconds, swings, 1, step).Looped().OnEnd(grown);
    }

    void End(float duration, Callback cb) {
        // Keeps the shake alive until it has calmed down, even if another has taken its place.
        const auto shake = shared_from_this();
        const Tween calm =
            Animate(&stage, 1.0f, 0.0f, duration, [shake](float now) { shake->shakeScale = now; });
        stage.CallAfter(calm.OnComplete([shake] { shake->Stop(); }), std::move(cb));
    }

    void Stop() const { seq.Kill(); }
    bool IsPlay() const { return seq.IsPlaying(); }

    const float rest;  // of the background

private:
    // True when the ramp is over.
    bool Swing(float x, float rampTime) {
        // With a ramp of 2 seconds, the swing has a quarter of its strength after 0.5. A ramp of 0
        // takes the first branch and never divides.
        const float ramp = elapsed >= rampTime ? 1 : elapsed / rampTime;
        stage.Sway(rest + ramp * x * shakeScale);
        if (elapsed > rampTime)
            return true;
        elapsed += Time::delta;
        return false;
    }

    EffectController& stage;
    Tween seq;
    float elapsed = 0;
    float shakeScale = 1;
};

void EffectController::ShakeCameraStart(float duration, float strength, Callback cb) {
    const auto last = shakeCameraEffect;
    // While a shake runs, the background is off its resting place, so the old shake's rest is
    // taken over; reading x here would let the rest drift with each restart.
    const float rest = last && last->IsPlay() ? last->rest : bgView->node->Position().x;
    shakeCameraEffect = std::make_shared<ShakeCameraEffect>(*this, rest);
    shakeCameraEffect->Play(duration, strength, owed.Owe(std::move(cb)));
    if (last)
        last->Stop();
}

void EffectController::ShakeCameraEnd(float duration, Callback cb) {
    if (!shakeCameraEffect || !shakeCameraEffect->IsPlay())
        return Call(cb);
    shakeCameraEffect->End(duration, std::move(cb));
}

// --- Blur and curtain

void EffectController::Blur(bool blurred) {
    for (Graphic* graphic : bgView->node->GetAllInChildren<Graphic>())
        graphic->node->GetOrAdd<Sheet>().blurred = blurred;
}

void EffectController::FadeIn(float duration, Callback callback) {
    // The new callback is stored and the curtain started before the overtaken one is called, so a
    // fade started from there properly replaces this one. If the old one was already paid, calling
    // it does nothing.
    const Callback overtaken = std::exchange(fadeEnded, owed.Owe(std::move(callback)));
    fadeView->FadeIn(duration, fadeEnded);
    Call(overtaken);
}

void EffectController::FadeOut(float duration, Callback callback) {
    const Callback overtaken = std::exchange(fadeEnded, owed.Owe(std::move(callback)));
    fadeView->FadeOut(duration, fadeEnded);
    Call(overtaken);
}

}  // namespace pemmit::Scenario::Effect
