#pragma once

#include "app/time/DateTime.h"
#include "engine/scene/Component.h"
#include "engine/scene/Streams.h"

// Counts down on its node and tells the time that is left, in steps of one second unless told otherwise.
class ObservableCountdownTimer : public engine::Component {
public:
    engine::Stream<TimeSpan> AsObservable(double intervalInSeconds);
    engine::Stream<> TimerFinishAsObservable() const;

    // Tells the value on the next frame, then each step, and zero once at the end.
    void StarCountdown(double value);
    // Back to the value it started from.
    void Reset();

    void OnDestroy() override { updateObserver.Complete(); }

private:
    void Tick();

    engine::Subject<TimeSpan> updateObserver;
    std::vector<engine::Subscription> disposable;
    TimeSpan startVal, currentVal, intervalSpan{TimeSpan::PerSecond};
};

// The same for a node that may be absent and needs no timer yet.
engine::Stream<TimeSpan> OnCountdownAsObservable(engine::Node* target, double intervalInSeconds);
engine::Stream<> OnCountdownFinishAsObservable(engine::Node* target);
void StartCountdown(engine::Node* target, double startingTimeInSeconds);
