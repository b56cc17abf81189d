/*
 * Counts down on a node and sends the time left through one subject, which the finish stream
 * filters for zero. The free functions add the component where it is missing. A step other than
 * the default must be set through AsObservable before StarCountdown, which sets up the interval.
 */
#include "app/time/ObservableCountdownTimer.h"

#include "engine/scene/Node.h"

COMPONENT(ObservableCountdownTimer)

engine::Stream<TimeSpan> ObservableCountdownTimer::AsObservable(double intervalInSeconds) {
    intervalSpan = TimeSpan::FromSeconds(intervalInSeconds);
    return updateObserver;
}

engine::Stream<> ObservableCountdownTimer::TimerFinishAsObservable() const {
    return updateObserver.Where([](TimeSpan left) { return left == TimeSpan(); }).Map([] {
        return engine::Unit();
    });
}

void ObservableCountdownTimer::StarCountdown(double value) {
    // Otherwise a restart would leave the old ticks running beside the new ones.
    for (auto& subscription : disposable)
        subscription.End();
    startVal = currentVal = TimeSpan::FromSeconds(value);
    // From 2.5 seconds in steps of one, the ticks send 1.5, 0.5 and 0; then the interval ends.
    disposable = {engine::AfterFrames().Subscribe(this, [this] { updateObserver.Send(currentVal); }),
                  engine::Interval(intervalSpan.TotalSeconds())
                      .TakeWhile([this] { return currentVal > TimeSpan(); })
                      .Subscribe(this, [this] { Tick(); })};
}

void ObservableCountdownTimer::Tick() {
    // The last step has to land on exactly zero, as the finish stream compares for equality: 0.5
    // less 1 becomes 0.
    currentVal = std::max(currentVal - intervalSpan, TimeSpan());
    updateObserver.Send(currentVal);
}

void ObservableCountdownTimer::Reset() {
    currentVal = startVal;
    updateObserver.Send(currentVal);
}

engine::Stream<TimeSpan> OnCountdownAsObservable(engine::Node* target, double intervalInSeconds) {
    if (!target || intervalInSeconds <= 0)
        return engine::Stream<TimeSpan>::Empty();
    return target->GetOrAdd<ObservableCountdownTimer>().AsObservable(intervalInSeconds);
}

engine::Stream<> OnCountdownFinishAsObservable(engine::Node* target) {
    if (!target)
        return engine::Stream<>::Empty();
    return target->GetOrAdd<ObservableCountdownTimer>().TimerFinishAsObservable();
}

void StartCountdown(engine::Node* target, double startingTimeInSeconds) {
    if (target)
        target->GetOrAdd<ObservableCountdownTimer>().StarCountdown(startingTimeInSeconds);
}
