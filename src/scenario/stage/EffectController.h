#pragma once

#include <memory>

#include "engine/motion/Tween.h"
#include "scenario/stage/Callback.h"
#include "scenario/stage/Views.h"

class FadeEffectView;

namespace pemmit::Scenario::Entity {
class BaseEntity;
}

namespace pemmit::Scenario::Effect {

// The camera of a pane, which is its background and its actors moving together, and its shakes, blur and
// curtain. Every callback comes exactly once, at the latest when the pane is deleted.
class EffectController : public engine::Component {
public:
    engine::Ref<FadeEffectView> fadeView;
    engine::Ref<UI::BGView> bgView;
    engine::Ref<UI::ActorView> actorView;
    engine::Ref<engine::Node> messageView;  // what ShakeMessage moves
    MEMBERS(EffectController, Component, fadeView, bgView, actorView, messageView)

    // These bring the point (x, y) of the stage to the middle.
    void LookAtCamera(float x, float y, float scale, float duration, Callback cb);
    void MoveCamera(float x, float y, float duration, Callback cb);
    void ScaleCamera(float scale, float duration, Callback cb);
    void ResetCamera(float duration, Callback cb);
    void FocusActor(Entity::BaseEntity* actor, float duration, float scale, float offsetY, Callback cb);
    void FocusActorEnd(float duration, Callback cb) { ResetCamera(duration, std::move(cb)); }

    void ShakeCamera(float duration, float strength, int vibrato, Callback cb);
    void ShakeMessage(float duration, float strength, int vibrato, Callback cb);
    // Goes on until it is ended or the next one starts; calls back when it has grown to its full strength.
    void ShakeCameraStart(float duration, float strength, Callback cb);
    void ShakeCameraEnd(float duration, Callback cb);

    // The backgrounds that are there now.
    void BGBlurOn() { Blur(true); }
    void BGBlurOff() { Blur(false); }

    void FadeIn(float duration, Callback callback);   // covers the stage
    void FadeOut(float duration, Callback callback);  // clears it

    void CallAllBack() { owed.CallAll(); }  // the pane is going

private:
    class ShakeCameraEffect;

    float Growth() const;
    engine::Sequence Moving(engine::Vec2 background, float duration);
    void Zoom(engine::Sequence& sequence, float scale, float duration);
    void Sway(float x);
    void Blur(bool blurred);
    void CallAfter(const engine::Tween& tween, Callback cb);

    std::shared_ptr<ShakeCameraEffect> shakeCameraEffect;
    Callback fadeEnded;
    OwedCallbacks owed;
};

}  // namespace pemmit::Scenario::Effect
