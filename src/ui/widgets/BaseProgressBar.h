#pragma once

#include <optional>
#include <tuple>
#include <vector>

#include "engine/draw/Image.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Node.h"
#include "engine/scene/Streams.h"

namespace N7::View {

// A bar that may be filled several times: 2.3 is the third bar at 30 percent. Changes run through every bar
// on the way. They take real time, since bars also stand in dialogs over a paused battle.
class BaseProgressBar : public engine::Component {
public:
    int stepLimit = 1000;
    MEMBERS(BaseProgressBar, Component, stepLimit)

    struct Step {
        float from, to;  // shares of one bar
        bool operator==(const Step&) const = default;
    };
    using Steps = std::vector<Step>;
    // Nothing when there are more than the limit. `skipExtraAnimation` leaves out whole bars in the middle.
    static std::optional<Steps> StepsBetween(float from, float to, bool skipExtraAnimation, int limit);

    float Value() const { return value; }
    void SetValue(float wanted);  // at once
    // To the place of `current` between the other two.
    void Progress(float min, float max, float current, float duration);
    void Progress(float wanted, float duration, bool skipExtraAnimation, bool playSE);
    // The index of each step that has ended, and the number of steps: a full bar is a new level.
    engine::Stream<std::tuple<int, int>> OnFinishFillBarAsObservable() const { return onFinishFillBar; }
    // Jumps to the end of what runs.
    void StopAnimation();

    void OnDestroy() override { StopSound(); }

protected:
    virtual void Show(float share) = 0;
    // What is shown of a value that does not move.
    virtual float ShareOf(float bars) const = 0;

private:
    void Draw(const Steps& steps, float duration);
    void StopSound();

    float value = 0;
    bool sounds = false;
    engine::Subject<std::tuple<int, int>> onFinishFillBar;
    engine::Tween running;
};

// Shows it by the fill of a picture. Full bars without a rest are an empty one.
class FillProgressBar : public BaseProgressBar {
public:
    engine::Ref<engine::Image> fill;
    MEMBERS(FillProgressBar, BaseProgressBar, fill)

protected:
    void Show(float share) override { fill->fill = share; }
    float ShareOf(float bars) const override;
};

// Shows it by the width of a rectangle. Full bars without a rest are a full one.
class ScaleProgressBar : public BaseProgressBar {
public:
    engine::Ref<engine::Node> fill;
    MEMBERS(ScaleProgressBar, BaseProgressBar, fill)

    void OnCreate() override { original = fill->Size(); }

protected:
    void Show(float share) override { fill->SetSize({original.x * share, original.y}); }
    float ShareOf(float bars) const override;

private:
    engine::Vec2 original;
};

}  // namespace N7::View
