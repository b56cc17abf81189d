#pragma once

#include <memory>
#include <utility>

#include "battle/kernel/BattleObjectState.h"

namespace Battle {

// What an actor is doing: one current state, and a global one that runs beside it.
//
//     BattleObjectStateMachine<Enemy> Fsm{*this};
//     Fsm.ChangeState(std::make_shared<EnemyDeadState>(), true);
//
// A state may be left in the middle of its own call, by itself or by a telegram; it lives until that call
// ends.
template <class T>
class BattleObjectStateMachine {
public:
    using State = std::shared_ptr<BattleObjectState<T>>;

    explicit BattleObjectStateMachine(T& entity) : Owner(entity) {}

    // Once in each frame. The global state rests while the clock stands still.
    void UpdateState() {
        if (GameTime::IsStopped()) {
            if (const State state = current)
                state->ExecuteInStopped(Owner);
            return;
        }
        if (const State state = current)
            state->Execute(Owner);
        if (const State state = GlobalState; state && Owner.IsAlive())
            state->Execute(Owner);
    }

    // A locked change is the last one: all later ones are ignored.
    void ChangeState(State newState, bool isChangeLock = false) {
        if (locked)
            return;
        locked = isChangeLock;
        if (const State left = current) {
            previous = left;
            left->Exit(Owner);
        }
        current = newState;
        newState->Enter(Owner);
    }

    // Enters the very state that was left last, with its fields as it left them.
    void RevertToPreviousState() {
        if (previous)
            ChangeState(previous);
    }

    bool HandleMessage(const BattleObjectTelegram& msg) {
        if (const State state = current; state && state->OnMessage(Owner, msg))
            return true;
        const State state = GlobalState;
        return state && state->OnMessage(Owner, msg);
    }

    const State& CurrentState() const { return current; }
    const State& PreviousState() const { return previous; }
    bool IsChangeLock() const { return locked; }
    // The current state if it is an S, else null.
    template <class S>
    S* CurrentAs() const {
        return dynamic_cast<S*>(current.get());
    }
    template <class S>
    bool IsIn() const {
        return CurrentAs<S>() != nullptr;
    }

    T& Owner;
    State GlobalState;  // set once by the owner

private:
    State current, previous;
    bool locked = false;
};

}  // namespace Battle
