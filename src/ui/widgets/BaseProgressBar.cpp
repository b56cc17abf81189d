/*
 * Animates a value counted in bars by cutting the way to it into steps within one bar. Progress
 * gets the steps from StepsBetween, stores the target in value at once and lets Draw chain them
 * into one sequence, which reaches the subclass through Show. Draw and SetValue first kill the
 * running sequence and its sound, so that two never overlap.
 */
#include "ui/widgets/BaseProgressBar.h"

#include <cmath>

#include "assets/Conductor.h"
#include "assets/SEList.h"
#include "engine/base/Log.h"
#include "engine/scene/Node.h"

namespace N7::View {
namespace {

using Sound::Conductor;
using Sound::SEList;

constexpr float pause = 0.01f;  // on both sides of a step
constexpr size_t mostWholeBars = 4;

float RestOf(float bars) {
    return std::fmod(bars, 1.0f);
}

// Bars that are just full end a step full, not empty.
float EndOf(float bars) {
    // 2 gives 1, 2.3 gives 0.3, and 0 stays 0.
    return bars > 0 && RestOf(bars) <= 0 ? 1 : RestOf(bars);
}

}  // namespace

COMPONENT(FillProgressBar)
COMPONENT(ScaleProgressBar)

std::optional<BaseProgressBar::Steps> BaseProgressBar::StepsBetween(float from, float to,
                                                                    bool skipExtraAnimation, int limit) {
    Steps steps;
    const bool rises = to > from;
    for (int i = 0; i < limit; ++i) {
        // From 0.5 to 2.3 the borders are 1, 2 and 3, and the steps 0.5 to 1, 0 to 1 and 0 to 0.3.
        // From 2 down to 0.5 the start counts as a full bar, which gives 1 to 0 and then 1 to 0.5.
        const float start = rises ? RestOf(from) : EndOf(from);
        const float border = from - start + (rises ? 1 : 0);
        if (rises ? to <= border : to >= border) {
            steps.push_back({start, EndOf(to)});
            return steps;
        }
        // Only the first four steps to a border are kept: 0 to 10.5 gives five steps instead of
        // eleven. Bars left out still count towards the limit.
        if (!skipExtraAnimation || steps.size() < mostWholeBars)
            steps.push_back({start, rises ? 1.0f : 0.0f});
        from = border;
    }
    return std::nullopt;
}

void BaseProgressBar::SetValue(float wanted) {
    value = wanted;
    running.Kill();
    StopSound();
    Show(ShareOf(value));
}

void BaseProgressBar::Progress(float min, float max, float current, float duration) {
    // An empty or reversed range gives 0 and avoids a division by zero. 150 between 100 and 300
    // gives 0.25.
    Progress(max > min ? (std::clamp(current, min, max) - min) / (max - min) : 0, duration, false, false);
}

void BaseProgressBar::Progress(float wanted, float duration, bool skipExtraAnimation, bool playSE) {
    const auto steps = StepsBetween(value, wanted, skipExtraAnimation, stepLimit);
    if (!steps)
        return engine::LogError("Overflow");
    const bool rises = wanted > value;
    value = wanted;
    Draw(*steps, duration);
    // Started after Draw, whose StopSound would otherwise end it at once.
    if (playSE && rises) {
        Conductor::PlaySE(SEList::system_se_007, true, {});
        sounds = true;
    }
}

void BaseProgressBar::Draw(const Steps& steps, float duration) {
    running.Kill();
    StopSound();
    const int count = static_cast<int>(steps.size());
    engine::Sequence sequence(this);
    for (int i = 0; i < count; ++i) {
        const Step step = steps[static_cast<size_t>(i)];
        // Steps share the duration equally, whatever their length, and the pauses come on top:
        // three steps in 1.5 seconds take 0.5 each, plus 0.06 in all.
        sequence.Append([this, step] { Show(step.from); })
            .Interval(pause)
            .Append(engine::Animate(this, step.from, step.to, duration / static_cast<float>(count),
                                    [this](float share) { Show(share); })
                        .With(engine::Ease::OutQuart))
            .Append([this, i, count] {
                onFinishFillBar.Send({i, count});
            })
            .Interval(pause);
    }
    running = sequence.InRealTime().OnComplete([this] { StopSound(); });
}

void BaseProgressBar::StopAnimation() {
    running.Complete();
}

void BaseProgressBar::StopSound() {
    if (std::exchange(sounds, false))
        Conductor::StopSE(SEList::system_se_007);
}

float FillProgressBar::ShareOf(float bars) const {
    return RestOf(bars);
}

float ScaleProgressBar::ShareOf(float bars) const {
    constexpr float hardlyBegun = 0.05f;
    // 2.03 is shown as full and 2.1 as a tenth, while 0.03 stays as it is because no bar is full
    // yet.
    return bars >= 1 && RestOf(bars) <= hardlyBegun ? 1 : RestOf(bars);
}

}  // namespace N7::View
