#pragma once

#include "engine/scene/Streams.h"

// A value that also remembers what it held before its latest change, for screens that animate the way.
template <class T>
class ReactiveVariable : public engine::Value<T> {
public:
    ReactiveVariable() { Watch(); }
    ReactiveVariable(T initialVal) : engine::Value<T>(std::move(initialVal)) { Watch(); }
    ReactiveVariable(const ReactiveVariable& other) : engine::Value<T>(other) { Watch(); }
    ReactiveVariable& operator=(const ReactiveVariable& other) { return *this = *other; }
    ReactiveVariable& operator=(T value) {
        this->Set(std::move(value));
        return *this;
    }

    const T& OldValue() const { return history->old; }
    void SetOldValue(T value) { history->old = std::move(value); }

private:
    struct History {
        T old{}, latest{};
    };

    // The first subscription: whoever is told of a change later finds the old value there.
    void Watch() {
        this->Subscribe(nullptr, [history = history](const T& value) {
            history->old = std::exchange(history->latest, value);
        });
    }

    std::shared_ptr<History> history = std::make_shared<History>();
};
