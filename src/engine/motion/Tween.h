#pragma once

#include <functional>
#include <memory>
#include <string_view>

#include "engine/base/Math.h"
#include "engine/scene/Ref.h"
#include "engine/scene/Routine.h"

// Movements over time. What the functions below return runs already, from the next tween step on:
//
//     MoveTo(panel, {0, 120}, 0.3f).With(Ease::OutBack).OnComplete([this] { Open(); });
//     Sequence(node).Append(ScaleTo(node, 1.1f, 0.2f)).Append(ScaleTo(node, 1, 0.2f)).Looped();
//     co_await FadeTo(cover, 1, 0.5f);
//
// A tween belongs to a node or component and ends with it without a word; switching the node off does not
// stop it, and one made for an empty Ref does nothing. New tweens don't stop old ones: the last one that
// writes a value wins.

namespace engine {

class CanvasGroup;
class Graphic;
class Image;
class Node;

enum class Ease : uint8_t {
    Linear,
    InSine,
    OutSine,
    InOutSine,
    InQuad,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InOutCubic,
    InQuart,
    OutQuart,
    InOutQuart,
    InQuint,
    OutQuint,
    InOutQuint,
    InExpo,
    OutExpo,
    InOutExpo,
    InCirc,
    OutCirc,
    InOutCirc,
    InElastic,
    OutElastic,
    InOutElastic,
    InBack,
    OutBack,
    InOutBack,
    InBounce,
    OutBounce,
    InOutBounce
};
ENUM_NAMES(Ease, Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InCubic, OutCubic,
           InOutCubic, InQuart, OutQuart, InOutQuart, InQuint, OutQuint, InOutQuint, InExpo, OutExpo,
           InOutExpo, InCirc, OutCirc, InOutCirc, InElastic, OutElastic, InOutElastic, InBack, OutBack,
           InOutBack, InBounce, OutBounce, InOutBounce)

// How far the movement is at a part (0 to 1) of its time.
float Eased(Ease ease, float part);
// By name in any letter case; an unknown name is Linear.
Ease EaseOf(std::string_view name);

enum class Loop : uint8_t {
    Restart,
    PingPong,    // every second pass runs back
    Incremental  // each pass goes on from where the last one ended
};
ENUM_NAMES(Loop, Restart, PingPong, Incremental)

struct TweenState;

// A handle; copies mean the same tween. An empty one ignores every call.
class Tween {
public:
    Tween() = default;
    explicit Tween(std::shared_ptr<TweenState> state) : state(std::move(state)) {}

    Tween With(Ease ease) const;  // OutQuad when none is named, Linear for sequences
    Tween Delayed(float seconds) const;
    Tween Looped(int passes = -1, Loop way = Loop::Restart) const;  // -1: without end
    Tween InRealTime() const;                                       // also while the game stands still

    // Hooks add up. Those of a tween inside a sequence run with each pass, OnEnd with the sequence's own.
    Tween OnStart(std::function<void()> call) const;  // after the delay
    Tween OnPlay(std::function<void()> call) const;   // at the start and each time it goes on after a pause
    Tween OnPause(std::function<void()> call) const;
    Tween OnComplete(std::function<void()> call) const;  // has reached its end
    Tween OnEnd(std::function<void()> call) const;       // has ended for whatever reason, after OnComplete

    void Pause() const;
    void Play() const;
    void Restart() const;   // from the very beginning, delay included; also after the end
    void Rewind() const;    // back to the beginning, and paused there
    void Kill() const;      // leaves the value as it is
    void Complete() const;  // jumps to the end first

    bool IsActive() const;   // neither ended nor gone with its owner
    bool IsPlaying() const;  // active and not paused
    float Length() const;    // seconds of all passes with the delay; -1 when endless

    // In a routine: until it ends, however it does.
    struct Wait : Awaitable<Wait> {
        explicit Wait(std::shared_ptr<TweenState> state) : state(std::move(state)) {}
        bool await_ready() const;
        void Suspend(Resumer resume);
        std::shared_ptr<TweenState> state;
    };
    Wait operator co_await() const { return Wait(state); }

protected:
    friend class Sequence;
    std::shared_ptr<TweenState> state;
};

// Tweens and calls on one time line. What is added no longer runs by itself.
class Sequence : public Tween {
public:
    explicit Sequence(const Owner& owner);

    Sequence& Append(const Tween& tween);            // after all there is
    Sequence& Append(std::function<void()> call);    // when all before it has played
    Sequence& Join(const Tween& tween);              // together with what was added last
    Sequence& Insert(float at, const Tween& tween);  // at a time from the beginning
    Sequence& Insert(float at, std::function<void()> call);
    Sequence& Interval(float seconds);  // nothing happens for a while
};

// All that run now.
void PauseAllTweens();
// Those made for this node or component.
void KillTweens(const Owner& owner);

// Calls set with the eased part: 0 to 1, a little beyond it for Back and Elastic, on and on for Incremental.
Tween Animate(const Owner& owner, float seconds, std::function<void(float)> set);

// Any value. Whole numbers count up in whole steps.
template <class T, class Set>
Tween Animate(const Owner& owner, T from, T to, float seconds, Set set) {
    return Animate(owner, seconds, [=](float part) mutable {
        if constexpr (std::is_integral_v<T>)
            set(part == 1 ? to
                          : static_cast<T>(std::llround(from + (static_cast<double>(to) - from) * part)));
        else
            set(part == 1 ? to : Lerp(from, to, part));
    });
}

// Each reads where the node is when it starts, and writes only what it names.
Tween MoveTo(const Ref<Node>& node, Vec3 position, float seconds);
Tween MoveXTo(const Ref<Node>& node, float x, float seconds);
Tween MoveYTo(const Ref<Node>& node, float y, float seconds);
Tween MoveWorldTo(const Ref<Node>& node, Vec3 position, float seconds);
Tween SlideXTo(const Ref<Node>& node, float x, float seconds);  // the place from the anchor
Tween SlideYTo(const Ref<Node>& node, float y, float seconds);
Tween ScaleTo(const Ref<Node>& node, Vec3 factors, float seconds);
Tween ScaleTo(const Ref<Node>& node, float factor, float seconds);
Tween SizeTo(const Ref<Node>& node, Vec2 size, float seconds);
Tween RotateTo(const Ref<Node>& node, Vec3 degrees, float seconds);

// These add to what is there: several at a time add up, and full turns are turned.
Tween MoveBy(const Ref<Node>& node, Vec3 offset, float seconds);
Tween RotateBy(const Ref<Node>& node, Vec3 degrees, float seconds);
// Arcs of this height on the way.
Tween JumpTo(const Ref<Node>& node, Vec3 position, float height, int jumps, float seconds);
// Swings around zero that fade out: so many a second, the way back `elasticity` times as far.
Tween Punch(const Owner& owner, Vec3 strength, float seconds, float swings, float elasticity,
            std::function<void(Vec3)> set);
Tween PunchPosition(const Ref<Node>& node, Vec3 strength, float seconds, float swings = 10,
                    float elasticity = 1);
Tween PunchScale(const Ref<Node>& node, Vec3 strength, float seconds, float swings = 10,
                 float elasticity = 1);

// Colours. The last two take in every graphic at and below the node that is active when they start.
Tween ColorTo(const Ref<Graphic>& graphic, Color color, float seconds);
Tween FadeTo(const Ref<Graphic>& graphic, float alpha, float seconds);
Tween FadeTo(const Ref<CanvasGroup>& group, float alpha, float seconds);
Tween FillTo(const Ref<Image>& image, float fill, float seconds);
Tween ColorAllTo(const Ref<Node>& node, Color color, float seconds);
Tween FadeAllTo(const Ref<Node>& node, float alpha, float seconds);

}  // namespace engine
