#pragma once

#include <coroutine>
#include <cstdint>
#include <exception>
#include <functional>
#include <memory>
#include <vector>

#include "engine/scene/Ref.h"

namespace engine {

class Component;
class Routine;
struct RoutineState;

// A started routine. Awaiting one runs on in the frame in which it ends (also when it was stopped).
class RoutineRef {
public:
    RoutineRef() = default;
    explicit RoutineRef(std::shared_ptr<RoutineState> state) : state(std::move(state)) {}
    bool IsRunning() const;
    explicit operator bool() const { return IsRunning(); }

    std::shared_ptr<RoutineState> state;
};

// Resumes one suspended routine at most once, from the main thread; a routine that ended meanwhile stays
// ended.
class Resumer {
public:
    void operator()() const;
    // The routine as long as it waits for this; null once it runs on or has ended.
    std::shared_ptr<RoutineState> Waiting() const;
    // What it waits for will not come: the routine ends where it stands, with those that await it by value.
    void Abandon() const;
    Component* Host() const;  // of the waiting routine; null without one

private:
    friend struct RoutinePromise;
    std::weak_ptr<RoutineState> state;
    uint64_t wait = 0;
};

// Base of everything that a routine can wait for: Suspend keeps the resumer until the time has come.
template <class Wait>
struct Awaitable {
    bool await_ready() const { return false; }
    template <class Promise>
    void await_suspend(std::coroutine_handle<Promise> handle) {
        static_cast<Wait*>(this)->Suspend(handle.promise().MakeResumer(handle));
    }
    void await_resume() const {}
};

struct NextFrame : Awaitable<NextFrame> {
    void Suspend(Resumer resume);
};
struct EndOfFrame : Awaitable<EndOfFrame> {
    void Suspend(Resumer resume);
};
// Game time: stands still while Time::scale is 0. Never ends in the frame in which it began.
struct Seconds : Awaitable<Seconds> {
    explicit Seconds(double seconds) : seconds(seconds) {}
    void Suspend(Resumer resume);
    double seconds;
};
struct RealSeconds : Awaitable<RealSeconds> {
    explicit RealSeconds(double seconds) : seconds(seconds) {}
    void Suspend(Resumer resume);
    double seconds;
};
// Asked at once and then in every frame. An error of the question ends the routine.
struct Until : Awaitable<Until> {
    explicit Until(std::function<bool()> predicate) : predicate(std::move(predicate)) {}
    bool await_ready() const { return predicate(); }
    void Suspend(Resumer resume);
    void await_resume() const {
        if (error)
            std::rethrow_exception(error);
    }
    std::function<bool()> predicate;
    std::exception_ptr error;
};
// Something that ends by a callback: co_await Callback([&](auto done) { dialog.OnClose(done); });
struct Callback : Awaitable<Callback> {
    explicit Callback(std::function<void(Resumer)> begin) : begin(std::move(begin)) {}
    void Suspend(Resumer resume) { begin(std::move(resume)); }
    std::function<void(Resumer)> begin;
};

struct RoutinePromise {
    Routine get_return_object();
    std::suspend_always initial_suspend() noexcept { return {}; }
    auto final_suspend() noexcept {
        struct Final {
            bool await_ready() const noexcept { return false; }
            std::coroutine_handle<> await_suspend(
                std::coroutine_handle<RoutinePromise> handle) const noexcept {
                const auto caller = handle.promise().caller;
                return caller ? caller : std::noop_coroutine();
            }
            void await_resume() const noexcept {}
        };
        return Final{};
    }
    void return_void() {}
    void unhandled_exception() { error = std::current_exception(); }

    Resumer MakeResumer(std::coroutine_handle<> handle);

    RoutineState* state = nullptr;
    std::coroutine_handle<> caller;  // the routine that awaits this one by value
    std::exception_ptr error;
};

// What a coroutine returns: not begun until somebody starts or awaits it. Take parameters by value, and never
// write one as a lambda with captures: the captures die first.
class [[nodiscard]] Routine {
public:
    using promise_type = RoutinePromise;
    using Handle = std::coroutine_handle<RoutinePromise>;

    explicit Routine(Handle handle) : handle(handle) {}
    Routine(Routine&& other) noexcept : handle(std::exchange(other.handle, {})) {}
    Routine& operator=(Routine&& other) noexcept {
        std::swap(handle, other.handle);
        return *this;
    }
    ~Routine() {
        if (handle)
            handle.destroy();
    }

    // Awaited by value, a routine runs inside the awaiting one: it ends with it, and its errors go up.
    bool await_ready() const { return !handle; }
    std::coroutine_handle<> await_suspend(Handle caller) {
        handle.promise().state = caller.promise().state;
        handle.promise().caller = caller;
        return handle;
    }
    void await_resume() const {
        if (handle && handle.promise().error)
            std::rethrow_exception(handle.promise().error);
    }

    Handle Release() { return std::exchange(handle, {}); }

private:
    Handle handle;
};

inline Routine RoutinePromise::get_return_object() {
    return Routine(std::coroutine_handle<RoutinePromise>::from_promise(*this));
}

// Runs the first step at once. Without a host the routine lives until it ends or the program does; on a
// destroyed one it never begins.
RoutineRef Start(Routine routine, Component* host = nullptr);
// Works from inside the routine itself too: it then ends at its next wait.
void Stop(const RoutineRef& routine);

struct AwaitRoutine : Awaitable<AwaitRoutine> {
    explicit AwaitRoutine(RoutineRef routine) : routine(std::move(routine)) {}
    bool await_ready() const { return !routine.IsRunning(); }
    void Suspend(Resumer resume);
    RoutineRef routine;
};
inline AwaitRoutine operator co_await(RoutineRef routine) {
    return AwaitRoutine(std::move(routine));
}

// Side by side, until the last one has ended: co_await All(gauge->Fill(), heart->Fill()). They end with the
// routine that awaits them, and it ends with one that fails or is stopped.
Routine All(std::vector<Routine> routines);
template <class... More>
Routine All(Routine first, More... more) {
    std::vector<Routine> routines;
    routines.push_back(std::move(first));
    (routines.push_back(std::move(more)), ...);
    return All(std::move(routines));
}

}  // namespace engine
