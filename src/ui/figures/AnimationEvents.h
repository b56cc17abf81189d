#pragma once

#include <functional>

#include "engine/scene/Component.h"
#include "engine/scene/Streams.h"

// What the clips of an animation call, and who hears of it.

namespace N7::Animation {

// Base of those who play a short scene.
class AnimationController : public engine::Component {
public:
    MEMBERS(AnimationController, Component)
    ACTIONS(StartAnimation, Dissmiss)

    virtual void StartAnimation() {}
    void Dissmiss();  // the clip is over
};

class AnimationEventNotifier : public engine::Component {
public:
    MEMBERS(AnimationEventNotifier, Component)
    ACTIONS(OnBegin, OnEnd, OnProgress)

    engine::Subject<> onStart, onEnd;
    engine::Subject<int> onProgress;

    void OnBegin() { onStart.Send(); }
    void OnEnd() { onEnd.Send(); }
    void OnProgress(int processIndex) { onProgress.Send(processIndex); }
};

}  // namespace N7::Animation

// Something opens up on the screen; then it goes on.
class UnlockEffect : public engine::Component {
public:
    MEMBERS(UnlockEffect, Component)
    ACTIONS(UnlockEvent, NextEvent)

    std::function<void()> UnlockAction, NextAction;

    void UnlockEvent() { Call(UnlockAction); }
    void NextEvent() { Call(NextAction); }

private:
    // A copy: the action may destroy this effect.
    static void Call(std::function<void()> action) {
        if (action)
            action();
    }
};
