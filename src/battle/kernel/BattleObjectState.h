#pragma once

#include "battle/kernel/BattleObjectTelegram.h"
#include "battle/kernel/GameTime.h"

namespace Battle {

// One state of an actor of class T.
template <class T>
class BattleObjectState {
public:
    virtual ~BattleObjectState() = default;

    // Overrides call it when Elapsed() is to count from their entry.
    virtual void Enter(T&) { enteredTime = GameTime::BattleTime(); }
    virtual void Execute(T& entity) = 0;
    virtual void ExecuteInStopped(T&) {}
    virtual void Exit(T&) {}
    // True takes the telegram, so that the global state does not see it.
    virtual bool OnMessage(T&, const BattleObjectTelegram&) { return false; }

    float Elapsed() const { return GameTime::BattleTime() - enteredTime; }

protected:
    float enteredTime = 0;
};

}  // namespace Battle
