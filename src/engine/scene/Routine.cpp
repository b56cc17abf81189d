/*
 * Runs coroutines as routines that may belong to a host component. Start lists a state with the
 * world and runs the first step; each wait then hands a Resumer to a world list or a callback, and
 * calling it leads back to Resume, until End destroys the coroutine and wakes the routines that
 * await it. The wait number ties a Resumer to one suspension. The running flag turns a stop or
 * resume from inside into a request that is met once control returns.
 */
#include "engine/scene/Routine.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/scene/WorldData.h"

namespace engine {

RoutineState::~RoutineState() {
    if (root)
        root.destroy();
}

// A wait that is over at once calls its Resumer while this still runs; that only sets `again`, and
// the loop goes on without recursion. `self` keeps the state alive when End drops it from the
// hosted list.
void RoutineState::Resume() {
    const auto self = shared_from_this();
    running = true;
    do {
        again = false;
        // Outdates earlier Resumers: one made at wait 4 no longer matches at 5, so calling it
        // twice does no harm.
        ++wait;
        leaf.resume();
    } while (again && !stopped && !root.done());
    running = false;
    if (root.done()) {
        if (root.promise().error)
            Guarded(host ? host->node : nullptr, "routine",
                    [&] { std::rethrow_exception(root.promise().error); });
        stopped = true;
    }
    if (stopped)
        End();
}

void RoutineState::End() {
    if (!root)
        return;
    stopped = true;
    ++wait;
    // Destructors of the routine's own objects may do anything, even stop it again.
    const auto self = shared_from_this();
    // Emptied before the destruction, so that a Stop from a destructor finds no root and returns.
    std::exchange(root, {}).destroy();
    if (World::Exists()) {
        auto& hosted = World::Current().Inner().hosted;
        const auto own = hosted.find(host);
        if (own != hosted.end() && std::erase(own->second, self) && own->second.empty())
            hosted.erase(own);
    }
    host = nullptr;
    for (const auto& resume : std::exchange(waiting, {}))
        resume();
}

// A predicate that throws counts as true; await_resume then throws the stored error inside the
// routine. After End, `until` is gone with the coroutine's frame.
bool RoutineState::Ask(Until& until) {
    const auto self = shared_from_this();
    bool holds = true;
    running = true;
    try {
        holds = until.predicate();
    } catch (...) {
        until.error = std::current_exception();
    }
    running = false;
    if (stopped)
        End();
    return holds;
}

void Resumer::operator()() const {
    const auto own = Waiting();
    if (own && own->running)
        own->again = true;
    else if (own)
        own->Resume();
}

std::shared_ptr<RoutineState> Resumer::Waiting() const {
    auto own = state.lock();
    return own && own->wait == wait && own->root ? own : nullptr;
}

void Resumer::Abandon() const {
    Stop(RoutineRef(Waiting()));
}

Component* Resumer::Host() const {
    const auto own = Waiting();
    return own ? own->host : nullptr;
}

Resumer RoutinePromise::MakeResumer(std::coroutine_handle<> handle) {
    // The innermost coroutine is the one to resume: if A awaits B by value and B waits, this is B,
    // whose end leads back to A.
    state->leaf = handle;
    Resumer resumer;
    resumer.state = state->weak_from_this();
    resumer.wait = state->wait;
    return resumer;
}

bool RoutineRef::IsRunning() const {
    return state && state->root && !state->stopped;
}

RoutineRef Start(Routine routine, Component* host) {
    if (host && NodeAccess::IsEnding(*host))
        return {};
    const auto state = std::make_shared<RoutineState>();
    state->root = routine.Release();
    state->root.promise().state = state.get();
    state->leaf = state->root;
    state->host = host;
    // Resumers hold the state weakly, so this list keeps it alive. It must be listed before
    // Resume, since the first step may already reach End, which removes the entry.
    World::Current().Inner().hosted[host].push_back(state);
    state->Resume();
    return RoutineRef(state);
}

void Stop(const RoutineRef& routine) {
    const auto state = routine.state;
    if (!state || !state->root)
        return;
    if (state->running)
        state->stopped = true;
    else
        state->End();
}

namespace {

struct Group {
    ~Group() {
        for (const auto& member : members)
            Stop(member);
    }
    std::vector<RoutineRef> members;
};

// A member may end the whole group and run on to its own end.
Routine CountOut(Routine routine, std::shared_ptr<size_t> left) {
    // A member that fails, or is stopped at a wait, skips the decrement: with three members and
    // one failure, `left` stays 1 and All abandons itself.
    co_await std::move(routine);
    --*left;
}

}  // namespace

Routine All(std::vector<Routine> routines) {
    Component* host = nullptr;
    co_await Callback([&host](const Resumer& own) {
        host = own.Host();
        own();
    });
    const auto left = std::make_shared<size_t>(routines.size());
    Group group;
    for (Routine& routine : routines)
        group.members.push_back(Start(CountOut(std::move(routine), left), host));
    for (const RoutineRef& member : group.members)
        co_await member;
    if (*left > 0)
        co_await Callback([](const Resumer& own) { own.Abandon(); });
}

void NextFrame::Suspend(Resumer resume) {
    World::Current().Inner().nextFrame.emplace_back(Time::frame, std::move(resume));
}

void EndOfFrame::Suspend(Resumer resume) {
    World::Current().Inner().endOfFrame.push_back(std::move(resume));
}

void Seconds::Suspend(Resumer resume) {
    auto& data = World::Current().Inner();
    data.AddDue(data.game, Time::now + seconds, std::move(resume));
}

void RealSeconds::Suspend(Resumer resume) {
    auto& data = World::Current().Inner();
    data.AddDue(data.real, Time::real + seconds, std::move(resume));
}

void Until::Suspend(Resumer resume) {
    // The pointer leads into the coroutine's frame, so it is valid only while `resume` still has a
    // waiting routine.
    World::Current().Inner().polled.emplace_back(this, std::move(resume));
}

void AwaitRoutine::Suspend(Resumer resume) {
    routine.state->waiting.push_back(std::move(resume));
}

}  // namespace engine
